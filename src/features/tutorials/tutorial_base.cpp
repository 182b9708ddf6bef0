/*
 * Keeps the registry that turns class names into scripts, and gives those scripts their default
 * phases and shared tools. TUTORIAL objects fill the registry, and NewTutorialScript reads it.
 * During a play, the showHud flags record which parts of the HUD the script has revealed, and
 * animRoutine holds the finger's animation. Finally then clears up after the play: it stops the
 * awaited step and the animation, and turns a hidden exit back on.
 */
#include "features/tutorials/tutorial_base.h"
#include "characters/base/character_base.h"
#include "characters/movies/movie_controller.h"
#include "core/game/game_manager.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/tutorials/cutscene_manager.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/overlays/tutorial_guide_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/scene/warp.h"
#include <map>

// The map is created on the first call, so registrations in other source files can use it whatever
// order their static objects are initialized in.
static std::map<std::string, RegisteredTutorial::Maker>& ScriptsByName() {
    static std::map<std::string, RegisteredTutorial::Maker> scripts; // filled before main
    return scripts;
}

// The name is the class name as TUTORIAL spells it, for example "TT_CraftShop". A second
// registration under the same name replaces the first.
RegisteredTutorial::RegisteredTutorial(const char* className, Maker make) { ScriptsByName()[className] = make; }

Ref<TutorialBase> NewTutorialScript(const std::string& className) {
    auto make = At(ScriptsByName(), className);
    return make ? make() : nullptr;
}

// Returns the exit even if it is inactive. Returns null outdoors.
static Ptr<Warp> ExitOfRoom() {
    if (DataManager::Instance().IsOutdoor()) return nullptr;
    // The exit is the first warp whose floor is 0. Warps with another floor number are passed
    // over.
    for (auto& warp : GameManager->Scene->InteriorGroup->GetAllInChildren<Warp>())
        if (warp->floor == 0) return warp;
    return nullptr;
}

// ---- phases of a tutorial

std::optional<Pose> TutorialBase::GetPlayerSpawnPointOnGameStart() const { return std::nullopt; }

// The order of the tests matters: Town is only dereferenced once the avatar exists and the player
// is in their own town.
bool TutorialBase::IsInOwnMainArea() {
    auto& data = DataManager::Instance();
    return data.MyAvatar && data.IsInMyTown() && data.Town->IsMainArea();
}

bool TutorialBase::IsCanPlay() const { return GameManager->IsTownActive() && IsInOwnMainArea(); }

Routine TutorialBase::Prepare() {
    auto& data = DataManager::Instance();
    if (data.IsOutdoor()) co_return;
    // Being outdoors isn't enough to go on, because the UI may still be in its transition. The
    // loop waits until both are settled.
    if (auto exit = ExitOfRoom()) exit->OnWarp();
    while (!data.IsOutdoor() || UIManager::Instance().GetCurrentState() == UIState::Transition) YIELD();
}

Routine TutorialBase::Play() { co_return; }

void TutorialBase::Finally() {
    if (awaited) awaited->Stop();
    StopAnim();
    if (UIManager::Instance().GetCurrentState() != UIState::Dialog) StateSteps::HideDialog();
    WidgetManager::Instance().Hide(TutorialGuideWidget::Id);
    // This finds the exit even after HideIndoorWarp has made it inactive. Outdoors there is
    // nothing to restore.
    if (auto exit = ExitOfRoom()) exit->SetActive(true);
}

Ref<Blueprint::Tutorial> TutorialBase::OwnRow() const {
    return CutsceneManager::Instance().GetTutorialRef(Ref(const_cast<TutorialBase*>(this)));
}

// ---- the HUD

void TutorialBase::ShowShopButton() {
    showHudShopButton = true;
    WidgetManager::Instance().Get<MainHUDWidget>()->ShowShopButton();
}

void TutorialBase::ShowSocialButton() {
    showHudSocialButton = true;
    UIManager::Instance().SetTabIndex(UITabs::Social, 0);
    UIManager::Instance().SetPanelOffset(0, 0);
    WidgetManager::Instance().Get<MainHUDWidget>()->ShowSocialButton();
}

void TutorialBase::ShowHomeButton() {
    showHudBackMyTownButton = true;
    WidgetManager::Instance().Get<MainHUDWidget>()->ShowBackMyTownButton();
}

void TutorialBase::ShowQuestWidget() {
    showHudQuest = true;
    WidgetManager::Instance().Show(StateSteps::QuestScreen);
}

// The flags are cleared along with the widgets. Otherwise, UIStateTutorial would bring the widgets
// back the next time it is entered.
void TutorialBase::HideWidgets() {
    showHudShopButton = showHudSocialButton = showHudBackMyTownButton = showHudQuest = false;
    StateSteps::HideHudBottom(/*showOthers=*/false);
    StateSteps::HideSideWidgets(/*questView=*/true, /*chatView=*/false);
}

// ---- pointing

void TutorialBase::StartAnim(Routine routine) {
    // An empty optional means that no animation was started. An optional that holds a null pointer
    // means that one was started and has ended by itself, which counts as a failure.
    if (!animRoutine)
        animRoutine = CutsceneManager::Instance().StartRoutine(std::move(routine));
    else if (!*animRoutine)
        throw std::runtime_error("the animation that guides the player has ended");
}

void TutorialBase::StopAnim() {
    // Emptying the optional lets StartAnim start a new animation later. The cases "never started"
    // and "already ended" both become null here, so only a running routine is stopped.
    if (auto running = std::exchange(animRoutine, std::nullopt).value_or(nullptr)) running->Stop();
    WidgetManager::Instance().Hide(FingerWidget::Id);
    WidgetManager::Instance().Hide("Effect Widget");
}

// ---- the exit

Ptr<Warp> TutorialBase::HideIndoorWarp() {
    UIManager::Instance().SetExclusiveTouchTarget(StateSteps::PlayersCharacter()->object);
    auto exit = ExitOfRoom();
    if (exit) exit->SetActive(false);
    return exit;
}

void TutorialBase::ShowIndoorWarp(Ptr<Warp> warp) {
    auto& ui = UIManager::Instance();
    // Without an exit, it only lifts the touch restriction that HideIndoorWarp has set.
    if (!warp) return ui.ClearExclusiveTouchTarget();
    warp->SetActive(true);
    Vec3 door = warp->object->WorldPosition();
    // The marker lies on the ground below the door: a door at (3, 1.2, 5) puts it at (3, 0, 5).
    auto mark = ui.SetFishingTarget({door.x, 0, door.z});
    mark->Find("FishingSpot")->SetActive(false);
    mark->GetOrAdd<WarpFX>();
    ui.SetExclusiveTouchTarget(mark);
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown)->SetTarget(mark, /*offsetY=*/0);
    GameManager->Scene->CameraController->SetLookAtTarget(warp->object);
}

void TutorialBase::WarpFX::OnClick() {
    auto exit = ExitOfRoom();
    auto leave = GOAction<>::New(exit->object)->OnLive([exit] { exit->OnWarp(); });
    StateSteps::PlayersCharacter()->MoveTo(exit->object->WorldPosition(), 0, leave->ToAction(), nullptr);
}

// ---- movies

void TutorialBase::PlayMovie(const std::string& name, bool multiPlay, Action<> onFinish) {
    MovieController::PlayByName(name, multiPlay, std::move(onFinish));
}

Routine TutorialBase::StartMovie(std::string name) {
    // The pointer becomes null when the movie is over. For an unknown name it is null from the
    // start, so the loop ends without waiting a frame.
    for (auto movie = MovieController::PlayByName(name, /*multiPlay=*/true, nullptr); movie;) YIELD();
}
