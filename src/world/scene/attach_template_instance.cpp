/*
 * OnEnable or Start, whichever `when` selects, calls Spawn, which loads the template at once or in
 * the background. Both ways end in Attach, and only there does the component count as done.
 */
#include "world/scene/attach_template_instance.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/object/component_type.h"
#include "world/traits/prop_conditions.h"

COMPONENT(AttachTemplateInstance, Component,
    (bundleType, bundleNumber, templateName, reparentChildren, asyncLoading, when, attachIf))

void AttachTemplateInstance::OnEnable() {
    if (when == SpawnEvent::WhenEnabled && GameManager->IsTownScene()) Spawn();
}

void AttachTemplateInstance::Start() {
    if (when == SpawnEvent::WhenStarted) Spawn();
}

void AttachTemplateInstance::Spawn() {
    if (GameManager->IsMapToolMode() || isSpawned || !PropConditions::Holds(attachIf)) return;
    // isSpawned is still false during a load, so Spawn can get here again. Without this, both
    // loads would attach an instance.
    CancelLoading();
    if (asyncLoading && GameConfig::IsSupportedAsyncLoading())
        asyncOpID = ResourceHelper::SpawnTemplateAsync(
            bundleType, bundleNumber, templateName, object, [SELF](Ptr<SceneObject> instance) { Attach(instance); });
    else
        Attach(ResourceHelper::SpawnTemplate(bundleType, bundleNumber, templateName, object));
}

void AttachTemplateInstance::Attach(Ptr<SceneObject> instance) {
    asyncOpID = 0;
    // Set even for a null instance, so a failed load isn't tried again.
    isSpawned = true;
    if (!reparentChildren || !instance) return;
    while (!instance->Children().empty()) Ref(instance->Children().back())->SetParentInPlace(object);
    // By now, the root has no children left.
    Destroy(instance);
}

void AttachTemplateInstance::CancelLoading() {
    if (asyncOpID) ResourceManager::Instance().CancelAsyncOperation(asyncOpID);
}
