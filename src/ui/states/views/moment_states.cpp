/*
 * Plays four short scenes: a slingshot shot, a look into an aquarium tank, a treasure box and a
 * building's upgrade. Each Enter sets up the screen and registers undo steps for changes that must
 * not outlast the state. The slingshot and the upgrade return to the basic state through their own
 * callbacks or routine, while the tank and the box wait for what they show on screen.
 */
#include "ui/states/views/moment_states.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/states/work/character_state_kick_wild_animal.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/resources/resource_helper.h"
#include "features/treasure_box/treasure_box.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/creatures/animal_controller.h"
#include "world/interiors/aquarium_interior_controller.h"
#include "world/interiors/indoor_aquarium.h"
#include "world/interiors/interior_manager.h"
#include "world/objects/go_helper.h"

// ---- the slingshot

UIStateKickAnimal::UIStateKickAnimal(Ref<AnimalController> wildAnimal)
    : UIStateBlockingTouches(UIState::KickAnimal), animalCtrl(std::move(wildAnimal)) {}

UIStateKickAnimal::~UIStateKickAnimal() = default;

Ptr<SceneObject> UIStateKickAnimal::GetViewTarget() const { return animalCtrl->GetSceneObject(); }

void UIStateKickAnimal::Enter() {
    UIStateBase::Enter();
    StateSteps::HideHudAndDialog();
    HideMarksUntilLeft();
    animalCtrl->UpdateIdleStateForce();
    JobHelper::Push(WhileCurrent([self = Ptr(this)] { self->WalkUpAndShoot(); }));
    StateSteps::ResetRangeEvents();
    UIManager::Instance().DeselectObject();
    auto camera = GameManager->Scene->CameraController;
    // The zoom rate is read here, before the new camera state is set below, so leaving restores
    // the rate from before the shot.
    UndoOnLeave([camera, currentZoomRate = camera->currentSetting.zoomRate.value] {
        if (camera) camera->SetZoomRate(currentZoomRate);
    });
    StateSteps::ChangeCameraState(New<CameraStateKickAnimal>(GetViewTarget()));
}

// Shoots from wherever the walk ends, even if the player didn't reach the animal.
void UIStateKickAnimal::WalkUpAndShoot() {
    constexpr float Range = 3;
    // The animal can have vanished since Enter, and then there is nothing to walk to.
    if (!GetViewTarget()) return UIManager::Instance().ChangeToBasicState();
    Action<> finish = WhileCurrent([] { UIManager::Instance().ChangeToBasicState(); });
    Action<> kick = WhileCurrent([animal = animalCtrl, finish] {
        CharacterHelper::PlayActionTryEquipTool(GameConfig::Contents::ItemRefID_Slingshot);
        StateSteps::PlayersCharacter()->ChangeState(
            New<CharacterStateKickWildAnimal>(animal, GameConfig::Contents::ItemRefID_Slingshot, finish),
            /*reset=*/true); // the player may still be aiming, if the last shot was cancelled
    });
    // The position is read once, so the player goes to where the animal stands now, even if it
    // moves on. Arrival and cancellation share one callback, so a cancelled walk also leads on to
    // finish.
    StateSteps::PlayersCharacter()->MoveTo(GetViewTarget()->WorldPosition(), Range, kick, kick);
}

// ---- the tank

void UIStateWaterTank::Enter() {
    using enum Blueprint::FishHabitat;
    UIStateBase::Enter();
    StateSteps::HideHudAndDialog();
    StateSteps::ResetRangeEvents(); // stops speech bubbles, because the speakers are out of view here
    auto room = InteriorManager::Instance().Find<AquariumInteriorController>();
    // The room or the effects group can be gone when the state is left, so each is checked
    // separately and the other is still restored.
    UndoOnLeave([room, effects = GameManager->Scene->FXGroup] {
        if (effects) effects->SetActive(true);
        if (!room || !room->GetSceneObject()) return;
        room->DeactiveCamera();
        for (auto tank : {River, Sea}) room->UpdateFeed(tank);
    });
    ShowUntilLeft("Exit Mode Button");
    room->ActiveCamera(habitat);
    GameManager->Scene->FXGroup->SetActive(false);
    // Both tanks lose their feed, not just the one in view. The undo step above calls UpdateFeed
    // for the same two.
    for (auto tank : {Sea, River}) room->GetIndoorAquarium()->CurrentTank(tank)->feedObj->SetActive(false);
}

// ---- the treasure box

UIStateTreasureBox::UIStateTreasureBox(Ref<AssetArgs> found, int32_t treasureBoxRef)
    : UIStateBase(UIState::Cinematic), found(std::move(found)), treasureBoxRef(treasureBoxRef) {}

UIStateTreasureBox::~UIStateTreasureBox() = default;

void UIStateTreasureBox::Enter() {
    UIStateBase::Enter();
    ShowBackscreenUntilLeft(nullptr, /*dimBackground=*/true);
    StateSteps::HideSideWidgets();
    auto box = WidgetManager::Instance().Spawn(TreasureBox::Id);
    // The box lives no longer than the state, so whatever changes the state also removes it.
    DestroyOnLeave(box);
    box->Get<TreasureBox>()->SetRewards(found, treasureBoxRef);
}

// ---- the upgrade

void UIStateBuildingUpgradeFx::EnterWhenFree(Ptr<SceneObject> target, float height, bool gradeUp, Action<> nextFunc) {
    // The building and the place are checked inside the callback, because both can change during
    // the wait. The arguments are captured by copy, since this call can have returned by then. If
    // the check fails, nextFunc isn't run either.
    UIManager::Instance().OpenNowOrWhenFree([=] {
        if (target && DataManager::Instance().IsOutdoor())
            UIManager::Instance().ChangeState(New<UIStateBuildingUpgradeFx>(target, height, gradeUp, nextFunc));
    });
}

void UIStateBuildingUpgradeFx::Enter() {
    constexpr float FarOut = 2;
    UIStateBase::Enter();
    auto camera = GameManager->Scene->CameraController;
    UndoOnLeave([camera] {
        if (camera) camera->InitZoomRate();
    });
    camera->SetLookAtTarget(target);
    camera->SetZoomRate(FarOut);
    if (!gradeUp) BuildingFX();
}

void UIStateBuildingUpgradeFx::PlayEffect(const std::string& name, Vec3 position) {
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, name, GameManager->Scene->FXGroup);
    DestroyOnLeave(effect);
    effect->SetWorldPosition(position);
}

void UIStateBuildingUpgradeFx::BuildingFX() {
    auto label = WidgetManager::Instance().Spawn("Specialty Upgrade Floating");
    DestroyOnLeave(label);
    auto place = label->Get<TFollowObject>();
    place->Target = target;
    place->height += height; // over the roof
    // With a height of 4, the effect appears 4 units above the target's origin. With 0 the offset
    // vanishes, so the effect sits exactly on the marker, or on the target itself if it has no
    // such child.
    auto mark = height == 0 ? GOHelper::FindChild(target, "position_SocialClick01") : nullptr;
    PlayEffect("FX_Speciality_UpgradeA01", (mark ? mark : target)->WorldPosition() + Vec3{0, height, 0});
}

Routine UIStateBuildingUpgradeFx::Run() {
    constexpr float GradeUpDelay = 0.5f, Duration = 3;
    YIELD(WaitForSeconds(GradeUpDelay));
    if (gradeUp) PlayEffect("FX_UpgradePA01", target->WorldPosition());
    // Half a second has passed already, so 2.5 of the 3 seconds remain, with or without the
    // grade-up effect.
    YIELD(WaitForSeconds(Duration - GradeUpDelay));
    Call(nextFunc);
    // Changing to the basic state regardless would close a state that nextFunc has just opened.
    if (!Invalid) UIManager::Instance().ChangeToBasicState();
}
