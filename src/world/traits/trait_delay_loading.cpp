/*
 * Queues an object at the ResourceManager while its proxy is shown. OnLoadScheduledResource ends
 * the wait, also when Begin finds no active proxy and calls it directly.
 */
#include "world/traits/trait_delay_loading.h"
#include "engine/object/component_type.h"
#include "world/traits/trait_visibility.h"

COMPONENT(TraitDelayLoading, PoolableComponent)

void TraitDelayLoading::Begin(Ptr<SceneObject> proxyObject, bool loadingDone) {
    if (loadingDone && proxyObject) return Destroy(proxyObject);
    proxy = proxyObject;
    if (!proxy || !proxy->ActiveSelf()) return OnLoadScheduledResource(nullptr);
    scheduled = true;
    ResourceManager::Instance().AddToScheduler(this, object, proxy->GetInChildren<TraitVisibility>());
}

void TraitDelayLoading::LoadImmediately() {
    if (scheduled) ResourceManager::Instance().LoadImmediately(this);
}

void TraitDelayLoading::OnLoadScheduledResource(Ref<Obj>) {
    // Cleared before the message is sent, so a component that calls LoadImmediately in response
    // doesn't load again.
    scheduled = false;
    Destroy(proxy);
    object->Send("OnLoadResource");
}

void TraitDelayLoading::OnFreePool() {
    if (std::exchange(scheduled, false)) ResourceManager::Instance().RemoveFromScheduler(this);
}
