#include "core/resources/poolable_component.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"

COMPONENT(PoolableComponent, Component)

void PoolableComponent::Start() { SendResourceLoadEvent(); }

void PoolableComponent::OnEnable() {
    if (waitForLoadPool)
        StartRoutine(CallOnLoadPoolAtEndOfFrame()); // the component was disabled before it could load
    else
        OnEnablePool();
}

void PoolableComponent::OnDestroy() {
    if (!applicationQuitting && ResourceHelper::IsObjectPoolingActive()) OnFreePool();
}

void PoolableComponent::SendResourceLoadEvent() {
    waitForLoadPool = true;
    StartRoutine(CallOnLoadPoolAtEndOfFrame());
}

void PoolableComponent::SendResourceFreeEvent() {
    waitForLoadPool = false;
    OnFreePool();
}

Routine PoolableComponent::CallOnLoadPoolAtEndOfFrame() {
    YIELD(WaitForEndOfFrame());
    if (!waitForLoadPool) co_return; // the object is back in the pool, or already loaded
    waitForLoadPool = false;
    OnLoadPool();
}
