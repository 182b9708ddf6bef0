#include "world/production/help_cue.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/floating_pictures.h"

COMPONENT(HelpCue, Component)

Ptr<HelpCue> HelpCue::Create(const std::string& templateName, Ptr<SceneObject> parent, Vec3 position) {
    auto cue = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, templateName, parent);
    cue->position = position;
    return cue->Get<HelpCue>();
}

void HelpCue::Start() {
    UIManager::Instance().State.Subscribe(this, [this](UIState) { UpdateVisibility(); });
}

void HelpCue::SetWanted(bool isWanted) {
    if (std::exchange(wanted, isWanted) != isWanted) UpdateVisibility();
}

void HelpCue::SetFrozen(bool isFrozen) {
    frozen = isFrozen;
    UpdateVisibility();
}

void HelpCue::UpdateVisibility() {
    if (frozen) return;
    const UIState now = UIManager::Instance().State;
    bool isInTheWay = now == UIState::BirdsEyeView || now == UIState::ScreenShot;
    Get<UIPropTweenShowHide>()->UpdateVisibility(wanted && !isInTheWay);
}
