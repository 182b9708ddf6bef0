/*
 * Finds the actions for a tapped object, shows them as a menu and runs the chosen one.
 * QueryAvailableActions moves the matching actions to AvailableActions and refills their slots;
 * OnSelect opens the menu and aims the camera, OnClick closes the menu and runs the action, and
 * OnDeselect releases the camera and closes the menu. A long press takes another path: the
 * object's type selects indoors or outdoors, and the UI state registered for that side is entered.
 */
#include "ui/states/target_actions/target_action_controller.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "ui/framework/overlays/backscreen_empty.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/identity.h"
#include "world/objects/physical_object.h"
#include "world/production/ranches/livestock_species.h"
#include "world/traits/trait_touchable.h"
#include <array>

ActionState TargetActionController::QueryAvailableActions(Ray inputRay, Vec3 inputScreenPos, Ptr<SceneObject>& target) {
    auto touchable = target->Get<TraitTouchable>();
    // Returns before the list is cleared, so AvailableActions still holds the result of the
    // previous query.
    if (!touchable || !touchable->IsTouchable()) return ActionState::Unavailable;
    AvailableActions.clear();
    for (auto& action : Actions) {
        // A slot is empty once its action has been used and its NewInstance returned null, which
        // is the default of ITargetAction.
        if (!action) continue;
        // Declared outside the guarded part, so that an action that fails before returning a state
        // counts as unavailable.
        auto state = ActionState::Unavailable;
        Guard("target action", [&] { // if one action fails, the others still work
            // Looked up again for each action, because an earlier one may have replaced the
            // target.
            auto identity = target->Get<Identity>();
            action->FilterTarget(target, identity);
            state = action->UpdateTarget({inputRay, inputScreenPos, target, identity});
        });
        bool runs = state == ActionState::RunAsDefault;
        // A default action is skipped once there is a button. Active, RunAsDefault, Active gives a
        // menu of the first and third, while RunAsDefault, Active runs the first and never asks
        // the second.
        if (state == ActionState::Unavailable || (runs && !AvailableActions.empty())) continue;
        // The used instance keeps the context of this tap for its button. The next query works on
        // the new instance and so can't overwrite it.
        AvailableActions.push_back(std::exchange(action, action->NewInstance()));
        if (runs) return ActionState::RunAsDefault;
    }
    return AvailableActions.empty() ? ActionState::Unavailable : ActionState::Active;
}

// Searches the instances that wait for the next tap, not those in the menu. The result may have no
// context yet, so update it for a target before running it, as RunAction does.
Ref<ITargetAction> TargetActionController::GetAction(ActionButtonID id) const {
    for (auto& action : Actions)
        if (action && action->ButtonID() == id) return action;
    return nullptr;
}

// ---- the menu

static void PlayTargetActionSound(Ptr<SceneObject> target) {
    auto play = [&](std::string_view sound, float volume) {
        SoundManager::Instance().PlayOnTarget(-1, std::string(sound), volume, /*loop=*/false, target);
    };
    auto& data = DataManager::Instance();
    InstanceID id = InputTarget::Of(target).ID();
    if (id.Type == IdentifierType::Factory) {
        play("3D-Factory-Select", 1);
    } else if (id.Type == IdentifierType::Ranch) {
        auto ranch = At(data.Ranches, id.No);
        // A ranch without an animal stays silent.
        if (auto animal = ranch ? ranch->AnimalRef() : nullptr) play(LivestockSpecies::Of(*animal).voice, 0.7f);
    } else if (id.Type == IdentifierType::Farm) {
        if (auto farm = At(data.Farms, id.No); farm && farm->HasCrop()) play("3D-Crop-Select", 0.5f);
    }
}

void TargetActionController::ShowActionMenuWidget(Ptr<SceneObject> target) {
    auto& widgets = WidgetManager::Instance();
    PlayTargetActionSound(target);
    for (auto* panel : {"Chat Widget", "Emotion Widget"}) widgets.Hide(panel); // otherwise they would cover the menu
    widgets.Show<TargetActionWidget>(target);
    // The backscreen counts how often it is opened, and a menu that is already open has opened it once.
    widgets.Hide(BackscreenEmpty::Id);
    widgets.Show<BackscreenEmpty>();
}

void TargetActionController::OnSelect(Ptr<SceneObject> target) {
    ShowActionMenuWidget(target);
    auto thing = target->Get<PhysicalObject>();
    GameManager->Scene->CameraController->SetLookAtTarget(
        thing ? thing->GetTargetLookAtPosition() : target->WorldPosition());
}

void TargetActionController::OnDeselect() {
    if (auto camera = GameManager->Scene->CameraController) camera->ReleaseLookAtTarget();
    HideActionMenu();
}

void TargetActionController::HideActionMenu() {
    for (auto* id : {BackscreenEmpty::Id, TargetActionWidget::Id, "Crop Seed Widget", "Crop Info Widget",
             "Fishing Rod Widget", "LevelLock Widget", "Field Point Lock Widget", "UnderConstruction Widget"})
        WidgetManager::Instance().Hide(id);
}

bool TargetActionController::IsButtonActive() const {
    auto menu = WidgetManager::Instance().Get<TargetActionWidget>();
    return menu && menu->IsExpanded();
}

void TargetActionController::OnClick(Ref<ITargetAction> action) {
    // Must come before Run, because it also closes the small screens that an action may open, such
    // as the seed list.
    HideActionMenu();
    // Without a target there is nothing to act on, so the selection is dropped instead.
    if (!action->Context()->target()) return UIManager::Instance().DeselectObject();
    // A script can refuse the action here.
    if (ScriptManager::Check("CheckActionValid", true, {action})) action->Run();
}

void TargetActionController::RunAction(Ref<ITargetAction> action, Ptr<SceneObject> target) {
    // Changes the state and context of the given instance, and the action sees a zero ray and
    // position. If it needs level 5 and the player has level 3, it becomes Inactive and nothing
    // runs.
    auto state = action->UpdateTarget(InputTarget::Of(target));
    if (state == ActionState::Active || state == ActionState::RunAsDefault) action->Run();
}

// ---- the long press

static RegisteredLongPressState::Maker& LongPressMaker(RegisteredLongPressState::Side side) {
    // Holds one maker for each side, so a second registration for the same side replaces the
    // first.
    static std::array<RegisteredLongPressState::Maker, 2> makers; // filled before main
    return makers.at(side);
}

RegisteredLongPressState::RegisteredLongPressState(Side side, Maker make) { LongPressMaker(side) = make; }

// Returns nothing if such objects can't be moved.
static std::optional<RegisteredLongPressState::Side> SideOfMovable(IdentifierType type) {
    using enum IdentifierType;
    if (type == Furniture || type == Mannequin) return RegisteredLongPressState::Indoor;
    return PlaceableKind::Of(type) ? std::optional(RegisteredLongPressState::Outdoor) : std::nullopt;
}

bool TargetActionController::CanHandleLongPress(Ptr<SceneObject> target) const {
    InstanceID id = InputTarget::Of(target).ID();
    if (!DataManager::Instance().IsInMyTown() || !SideOfMovable(id.Type)) return false;
    auto kind = PlaceableKind::Of(id.Type);
    // Without a kind, only furniture and mannequins get this far, and they need no further check.
    return !kind || (kind->StandsOnLand() && kind->CanPickUp(id.No)); // pressing an animal doesn't pick up its ranch
}

// Checks only the type. Whether this is the player's own town and the object can be picked up is
// checked in CanHandleLongPress, so ask that first.
void TargetActionController::HandleLongPress(Ptr<SceneObject> target) {
    auto pressed = InputTarget::Of(target);
    auto side = SideOfMovable(pressed.idType());
    if (!side) return;
    // A maker must be registered for this side, as the pointer is called directly.
    UIManager::Instance().ChangeState(LongPressMaker(*side)(pressed.identity));
}
