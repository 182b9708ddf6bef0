/*
 * Sets up the screen when a basic state is entered: each Enter runs the base class's part first,
 * then shows or hides widgets through WidgetManager and StateSteps. Normal play adds quests and
 * event banners at home, the tutorial starts from a shrunken HUD and brings back what its script
 * allows, and the cinematic state hides the HUD.
 */
#include "ui/states/views/basic_states.h"
#include "core/game/game_manager.h"
#include "features/avatar/emotion_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "features/tutorials/cutscene_manager.h"
#include "features/tutorials/tutorial_base.h"
#include "state/data_manager.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/hud_tips.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

void UIStateNormal::Enter() {
    UIStateBase::Enter();
    auto& widgets = WidgetManager::Instance();
    bool isAtHome = DataManager::Instance().IsInMyTown();
    widgets.Show<MainHUDWidget>();
    StateSteps::ShowHud();
    if (!emotionView) widgets.Hide(EmotionWidget::Id);
    // Away from home, only the banner is hidden here; the quest screen stays as the steps above
    // left it.
    if (isAtHome) {
        widgets.Show(StateSteps::QuestScreen);
        widgets.Show(StateSteps::EventBannerScreen);
    } else
        widgets.Hide(StateSteps::EventBannerScreen);
    UIManager::Instance().ShowEventPopUp();
}

void UIStateNormal::Leave() {
    UIStateBase::Leave();
    Screens::HideHudTips();
}

InputResult UIStateNormal::OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) {
    GameManager->Scene->CameraController->StopCamera();
    // Unlike OverrideAndReturn, this doesn't consume the touch, so it can still reach the object
    // under the finger.
    return InputResult::Fallback;
}

void UIStateTutorial::Enter() {
    UIStateBase::Enter();
    auto hud = WidgetManager::Instance().Show<MainHUDWidget>();
    // Has to come before the Show calls below, or it would shrink those buttons again. Without a
    // current script, everything stays shrunk.
    hud->ShrinkAll();
    auto script = CutsceneManager::Instance().GetCurrentTutorial();
    if (script && script->showHudShopButton) hud->ShowShopButton();
    if (script && script->showHudSocialButton) hud->ShowSocialButton();
    if (script && script->showHudBackMyTownButton) hud->ShowBackMyTownButton();
    bool showsQuests = script && script->showHudQuest;
    StateSteps::HideSideWidgets(showsQuests, /*chatView=*/false);
    if (showsQuests) WidgetManager::Instance().Show(StateSteps::QuestScreen);
    StateSteps::ResetRangeEvents();
}

// Shows the level gauge while stars are flying to it. Doesn't show it while the tutorial allows taps everywhere,
// because a tap on the gauge would lead the player out of the tutorial.
Routine UIStateTutorial::Run() {
    // Looks the HUD up at each use, because the coroutine keeps running across frames.
    auto hud = [] { return WidgetManager::Instance().Get<MainHUDWidget>(); };
    // Checked again after each wait, so the gauge also closes if the tutorial starts to allow all
    // taps while stars are still flying.
    auto awaitsStars = [] { return Magnet::IsAnyFlying<MagnetExp>() && !CutsceneUITrigger::AllowsAllWidgets(); };
    for (;;) {
        while (!awaitsStars()) YIELD();
        hud()->ExpandLTHoriz();
        while (awaitsStars()) YIELD();
        hud()->ShrinkLTHoriz(/*noTween=*/false);
    }
}

void UIStateCinematic::Enter() {
    UIStateBase::Enter();
    StateSteps::HideHudAndDialog();
    StateSteps::HideLineNotices();
    HideMarksUntilLeft();
}
