/*
 * Leads the player through the countdown and the lemur game. The first state sends the player to
 * the clover. The second sets up the screens, the music and the camera, and watches the game's
 * state to turn the camera at the end. What they change outside themselves is mostly paired with
 * an UndoOnLeave right beside it, so that the town returns to normal whichever way the state ends.
 * GiveUp ends both states through LeaveTheGame.
 */
#include "ui/states/games/lemur_game_states.h"
#include "actions/games/lemur_game_actions.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "features/lemur_game/lemur_game_countdown_widget.h"
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "features/lemur_game/lemur_game_my_score_widget.h"
#include "features/lemur_game/lemur_game_rank_board_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/creatures/animal_manager.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_play_controller.h"
#include "world/pickups/shellfish_manager.h"

// Swaps the controller that all of the UI shares. The undo action holds the default controller
// meanwhile and puts it back. With an empty list, as in the countdown, tapped objects offer
// nothing.
void LemurGameUIState::OfferOnly(std::vector<Ref<ITargetAction>> actions) {
    auto& ui = UIManager::Instance();
    ui.DeselectObject();
    auto defaultActionCtrl = std::exchange(ui.ActionCtrl, New<TargetActionController>(std::move(actions)));
    UndoOnLeave([defaultActionCtrl] { UIManager::Instance().ActionCtrl = defaultActionCtrl; });
}

static LemurGameData& Game() { return *DataManager::Instance().Town->LemurGame; }

static void LeaveTheGame() {
    Game().HasGivenUp = true;
    // UIStateLemurGame doesn't tie this widget to its own lifetime, so a player who leaves early
    // must have it hidden here.
    WidgetManager::Instance().Hide(LemurGameHUDWidget::Id);
    auto player = StateSteps::PlayersCharacter();
    player->StopPathMove(/*lookAtCamera=*/false); // otherwise, the player would take the pickaxe again at the next gem
    CharacterHelper::UnequipTool(player, /*playAnim=*/false);
    UIManager::Instance().ChangeToBasicState();
}

void LemurGameUIState::GiveUp() {
    if (Game().State.Get() == LemurGameState::Finished) return LeaveTheGame();
    // The state can change while the question is still open, for example when the countdown ends.
    // Without this, the player could answer it in a later state.
    UndoOnLeave([] { WidgetManager::Instance().Hide(QuestionWidget::Id); });
    QuestionWidget::Ask(GetUIStateHostage(), StringUtil::GetUIString("lemurgame_question_leave"), LeaveTheGame);
}

void UIStateLemurGameReady::Enter() {
    LemurGameUIState::Enter();
    StateSteps::HideDialog();
    if (DataManager::Instance().IsInMyTown())
        StateSteps::HideHud();
    else if (auto hud = WidgetManager::Instance().Get<MainHUDWidget>())
        hud->ShrinkExceptBottomAll(/*expandOthers=*/true);
    StateSteps::HideSideWidgets();
    ShowUntilLeft(LemurGameCountdownWidget::Id);
    OfferOnly({});
    WalkToMeadow();
}

void UIStateLemurGameReady::WalkToMeadow() {
    constexpr float amongTheGems = 3; // distance from the clover
    GridPos clover = LemurGameData::CloverPos();
    // The grid's y is the world's z: a clover at (20, 35) lies at (20, 0, 35). Nothing waits for
    // the walk, so the countdown goes on even if the player doesn't arrive.
    StateSteps::PlayersCharacter()->MoveTo({float(clover.gridX), 0, float(clover.gridY)}, amongTheGems, nullptr,
        nullptr, ReleasePropOptions::None, MoveToOptions::FastMove);
}

void UIStateLemurGame::Enter() {
    LemurGameUIState::Enter();
    HideAnimalsUntilLeft();
    StateSteps::HideHudAndDialog();
    // Shown without ShowUntilLeft, unlike the two below, because it has to outlast this state.
    WidgetManager::Instance().Show<LemurGameHUDWidget>();
    ShowUntilLeft(LemurGameMyScoreWidget::Id);
    ShowUntilLeft(LemurGameRankBoardWidget::Id);
    SoundManager::Instance().PlayTheme(Ptr(this), "BGM-LemurGame", /*volume=*/0.8f);
    UndoOnLeave([self = Ptr(this)] { SoundManager::Instance().EndTheme(self); });
    // Replaces the usual actions, so that a tap during the game can only select a gem.
    OfferOnly({New<LemurGemActionSelect>()});
    SetUpCamera();
}

void UIStateLemurGame::HideAnimalsUntilLeft() {
    AnimalManager::Instance().HideAll();
    ShellfishManager::Instance().HideAll();
    UndoOnLeave([] {
        AnimalManager::Instance().UnhideAll();
        ShellfishManager::Instance().UnhideAll();
    });
    if (auto lemur = LemurGameManager::Instance().LemurPlay) lemur->DisableLemurCollider();
}

void UIStateLemurGame::SetUpCamera() {
    auto camera = GameManager->Scene->CameraController;
    // The capture reads the view now, before the game's camera state and target below can change
    // it.
    UndoOnLeave([camera, before = camera->ChosenOutdoorView()] {
        if (!camera) return; // the camera was destroyed with its town
        camera->SetZoomRate(before.zoomRate);
        camera->SetYaw(before.yaw);
    });
    StateSteps::ChangeCameraState(New<CameraStateLemurGame>());
    GridPos clover = LemurGameData::CloverPos();
    camera->SetLookAtTarget(Vec3{float(clover.gridX), 0, float(clover.gridY)});

    // The subscription has no owner that would end it, so the undo action below must dispose of
    // it. Otherwise, it would keep this state and still turn the camera after the player has left.
    auto watching = Game().State.Subscribe(nullptr, [self = Ptr(this)](LemurGameState state) {
        if (state == LemurGameState::Finished) self->TurnCameraToPlayer();
    });
    UndoOnLeave([watching] { watching->Dispose(); });
}

void UIStateLemurGame::TurnCameraToPlayer() {
    constexpr float zoomRate = 1.5f;
    auto camera = GameManager->Scene->CameraController;
    // From here on, HasCameraStateControl returns false.
    enableCameraControl = false;
    StateSteps::ChangeCameraState(New<CameraStateOutdoor>()); // this camera state has no zoom rate of its own
    // This zoom lasts only until the state is left. Then the undo action of SetUpCamera restores
    // the one from before the game.
    camera->SetZoomRate(zoomRate);
    camera->SetLookAtTarget(StateSteps::PlayersCharacter()->object);
}
