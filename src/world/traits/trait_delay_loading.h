#pragma once
#include "core/resources/poolable_component.h"
#include "core/resources/resource_manager.h"

// Lets its object wait for its turn to load a model and shows a simple proxy until then. When it is the object's turn,
// the proxy is destroyed and the object's components are sent "OnLoadResource".
class TraitDelayLoading final : public PoolableComponent, public IResourceLoadable {
public:
    // Starts to wait. Without an active proxy, it is the object's turn immediately. With a proxy and `loadingDone`,
    // only destroys the proxy.
    void Begin(Ptr<SceneObject> proxyObject, bool loadingDone = false);
    void LoadImmediately(); // does nothing if the object isn't waiting

    void OnLoadScheduledResource(Ref<Obj> userData) override;
    void OnFreePool() override;

private:
    Ptr<SceneObject> proxy;
    bool scheduled = false;
};
