#pragma once
#include "engine/object/component.h"

// Base of the components that set themselves up on every use of a pooled scene object, not only on the first.
// After creation or from the pool: OnEnablePool, then OnLoadPool at the end of the frame. Back to the pool or destroyed:
// OnFreePool, which may come twice. Whoever overrides Start, OnEnable or OnDestroy calls the one of this class first.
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
    Routine LoadAtEndOfFrame();
    bool applicationQuitting = false;
    bool waitForLoadPool = false;
};
