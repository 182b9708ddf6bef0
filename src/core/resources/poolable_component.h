#pragma once
#include "engine/object/component.h"

// Base class of components that have to be set up whenever a pooled scene object is used, not only the first time. When
// the object is created or taken from the pool, OnEnablePool is called, and OnLoadPool at the end of the frame. When it
// is activated again, only OnEnablePool is called. When it returns to the pool or is destroyed, OnFreePool is called,
// sometimes twice. Overrides of Start, OnEnable and OnDestroy must call the function of this class first.
class PoolableComponent : public Component {
public:
    void Start() override;
    void OnEnable() override;
    virtual void OnLoadPool() {}
    virtual void OnFreePool() {}
    virtual void OnEnablePool() {}
    void OnDestroy() override;
    void OnApplicationQuit() override { applicationQuitting = true; }

    void SendResourceLoadEvent();
    void SendResourceFreeEvent();

private:
    Routine CallOnLoadPoolAtEndOfFrame();
    bool applicationQuitting = false;
    bool waitForLoadPool = false;
};
