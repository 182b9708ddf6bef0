#pragma once
#include "core/resources/poolable_component.h"
#include "core/resources/resource_manager.h"

// Lets its object wait for its turn to load a model, showing a light proxy meanwhile. When the turn has come, the proxy
// is destroyed and the object's components are sent "OnLoadResource".
class TraitDelayLoading final : public PoolableComponent, public IResourceLoadable {
public:
    // Without an active proxy the turn comes at once. With a proxy and loadingDone, none is needed.
    void Begin(Ptr<SceneObject> proxyObject, bool loadingDone = false);
    void LoadImmediately(); // does nothing unless it waits

    void OnLoadScheduledResource(Ref<Obj> userData) override;
    void OnFreePool() override;

private:
    Ptr<SceneObject> proxy;
    bool scheduled = false;
};
