/*
 * Spawns a mark under a parent from an effect template and, on each update while it isn't frozen,
 * passes the wanted flag to the tween that shows or hides it.
 */
#include "world/production/help_cue.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/effects/floating_pictures.h"

COMPONENT(HelpCue, Component)

Ptr<HelpCue> HelpCue::Create(const std::string& templateName, Ptr<SceneObject> parent, Vec3 position) {
    auto cue = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, templateName, parent);
    cue->position = position;
    return cue->Get<HelpCue>();
}

void HelpCue::Update() {
    if (!frozen) Get<UIPropTweenShowHide>()->UpdateVisibilityByPlace(/*outdoor=*/true, wanted);
}
