/*
 * Answers what the player and the UI may do at the moment, such as moving the camera, walking,
 * zooming or fishing. The answers combine the current UI state with cinematic mode, tutorial mode
 * and whether the town is active. Several checks build on others, so a change to IsCinematicMode
 * or IsBasicState reaches many of them. Apart from clearing the tutorial whitelist, the methods
 * are const and only read.
 */
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "ui/states/working/work_state_base.h"

// ---- modes

bool UIManager::IsCinematicMode() const {
    using enum E_CHARACTER_STATE;
    // The flag alone is enough. Without it, the mode follows from what the player's character is
    // doing, and a missing character means no cinematic mode.
    if (isUserCinematicMode) return true;
    auto player = StateSteps::PlayersCharacter();
    if (!player) return false;
    auto doing = player->GetCurrentCharacterState();
    return doing == GIVE || doing == RECEIVE || doing == TRAIN_GET_ON || doing == TRAIN_RUN;
}

bool UIManager::IsTutorialMode() const { return CutsceneManager::Instance().IsPlaying(); }

bool UIManager::HasTutorial() const {
    return GameConfig::Build->UseTutorial && GameManager->IsTownScene() && CutsceneManager::Instance().HasTutorial();
}

Orvo::TutorialState UIManager::GetTutorialState() const {
    auto me = DataManager::Instance().MyAvatar;
    // Undefined is also the answer outside the town scene and as long as the avatar or its
    // tutorial data is missing.
    return GameManager->IsTownScene() && me && me->Tutorial ? me->Tutorial->State : Orvo::TutorialState::Undefined;
}

void UIManager::ClearTutorialWhitelist() {
    whitelist.widgetID.clear();
    whitelist.context.clear();
    whitelist.refID = 0;
}

// ---- states

bool UIManager::IsBasicState() const { return IsInState({UIState::Normal, UIState::Tutorial, UIState::Cinematic}); }

bool UIManager::IsMultiTargetSelectionMode() const {
    auto work = As<WorkStateBase>(GetUIStateBase());
    return work && work->HasDraggedTool();
}

bool UIManager::IsFreeUIState() const {
    using enum UIState;
    // Idle counts as free here although IsBasicState leaves it out, and Cinematic is basic but not
    // free.
    if (!GameManager->IsTownActive() || IsCinematicMode() || !IsInState({Idle, Normal, Tutorial})) return false;
    auto& widgets = WidgetManager::Instance();
    bool isAsked = widgets.IsActive(MessageWidget::Id) || widgets.IsActive(StateSteps::DialogScreen);
    // A dragged item, an open question or a character's speech bubble each keep the UI busy, even
    // in a state that passed the check above.
    return !isItemDragging && !isAsked && !As<BubbleTalkDialog>(DialogManager::Instance().Current);
}

// ---- permissions

bool UIManager::IsAllowCameraMove() const {
    using enum UIState;
    return GameManager->IsTownActive() && !IsCinematicMode() &&
           IsInState({Normal, BirdsEyeView, ScreenShot, LemurGameReady, LemurGame});
}

bool UIManager::IsAllowAvatarMove() const {
    using enum UIState;
    // Stricter than the camera check: a tutorial, an active action button or an emotion also keeps
    // the avatar in place.
    if (!GameManager->IsTownActive() || IsCinematicMode() || IsTutorialMode()) return false;
    if (!IsInState({Normal, BirdsEyeView, LemurGameReady, LemurGame}) || ActionCtrl->IsButtonActive()) return false;
    auto player = StateSteps::PlayersCharacter();
    // E_EMOTION_STATE() is the zero value, and any other emotion blocks walking. Without a
    // character there's no emotion to wait for, so the answer is yes.
    return !player || player->GetEmotionState() == E_EMOTION_STATE();
}

bool UIManager::IsAllowNetMoveSync() const {
    using enum UIState;
    // Only the UI state counts here. Movement can therefore be synced in Cinematic and Tutorial,
    // where IsAllowAvatarMove doesn't let the player walk.
    return IsInState({Normal, Cinematic, Tutorial, TownLeave, BirdsEyeView, SelectMultiTarget, BeautyShop, PondFishing,
        LemurGameReady, LemurGame});
}

bool UIManager::IsAllowFishing() const {
    using enum UIState;
    return DataManager::Instance().IsInMyTown() && !IsInState({BirdsEyeView, LemurGameReady, LemurGame});
}

bool UIManager::IsAllowZoom() const {
    // Like IsAllowFishing, this lists the states that refuse, so a new UIState allows both until
    // it's added. The camera, avatar and sync checks list the states that allow, so there a new
    // one is refused at first.
    return !IsCinematicMode() && !IsTutorialMode() && !IsInState({UIState::GUIView, UIState::DisplayFurnitre});
}

bool UIManager::IsAllowSelectedFX(Ptr<SceneObject> target) const { return target && !target->Get<CharacterBase>(); }

bool UIManager::CanGiveUp() const {
    using enum UIState;
    // In a tutorial, the player can give up only in these two states.
    if (IsTutorialMode()) return IsInState({BirdsEyeView, FocusTargetAndMoveTo});
    return !IsBasicState() && !IsInState({Idle});
}

bool UIManager::IsAllowModelessPopup() const { return !IsTutorialMode() && IsFreeUIState(); }

bool UIManager::IsObjectTangible(Ptr<SceneObject> target) const {
    // An exclusive target overrides the rest: it's tangible even in cinematic mode, and everything
    // else isn't, whatever the state says.
    if (exclusiveTouchTarget) return target == exclusiveTouchTarget;
    return !IsCinematicMode() && GetUIStateBase()->IsTargetActionAllowed();
}

bool UIManager::IsPlayerActionable() const {
    auto player = StateSteps::PlayersCharacter();
    return player && CharacterHelper::IsWalkableState(player->GetCurrentCharacterState());
}
