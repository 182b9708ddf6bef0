// Waiting functions for the routines of agents and tutorials.
#include "characters/agents/agent_manager.h"
#include "characters/agents/event_poll.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "protocol/table.h"
#include "protocol/text.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/views/people_states.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/identity.h"

namespace NTAgentHelper {
// ---- conditions

Ptr<Running> PlayAndWait(Routine routine) { return AgentManager::Instance().YieldRoutine(std::move(routine)); }

void StopRoutine(Ptr<Running> routine) { AgentManager::Instance().StopRoutine(routine); }

static Routine Routine_DoUntil(Action<> action, Condition condition) {
    // The condition is tested before the action, so if it is already true, the action doesn't run
    // at all and no frame passes. WaitUntil passes a null action, which is why the action goes
    // through Call.
    while (!condition()) {
        Call(action);
        YIELD();
    }
}

Ptr<Running> DoUntil(Action<> action, Condition condition) { return PlayAndWait(Routine_DoUntil(action, condition)); }

Ptr<Running> WaitUntil(Condition condition) { return DoUntil(nullptr, condition); }

Ptr<Running> WaitUntilBasicUIState() {
    return WaitUntil([] { return UIManager::Instance().IsBasicState(); });
}

Ptr<Running> WaitUntilArrive(Agent agent, bool tolerant) {
    // Reads agent->character anew on each test, so the wait notices when the character is removed.
    // The null test must come first.
    return WaitUntil([=] { return !agent->character || agent->character->IsArrived(tolerant); });
}

Ptr<Running> WaitUntilCharacterIdle(Ptr<CharacterBase> character) {
    using enum E_CHARACTER_STATE;
    return WaitUntil([=] { return !character || character->IsInState({IDLE, IDLE_LOOK_AT}); });
}

// ---- what the player does

Ptr<Running> WaitUntilActionButtonClick(Ptr<SceneObject> target, ActionButtonID buttonID) {
    // The poll listens from this call on, even before the routine first tests it, so an early
    // click isn't missed. The lambda below owns the poll, which therefore stops listening once the
    // routine is gone. A click counts only if both the button and the target match.
    auto pressed = EventPoll::For([=](const WidgetEvent& event) {
        if (event.Type() != E_WIDGET_EVENT::TARGET_ACTION_BUTTON_CLICKED) return false;
        auto action = event.GetParam<Ref<ITargetAction>>(0);
        return action && action->ButtonID() == buttonID && action->Context()->target() == target;
    });
    return WaitUntil([pressed] { return pressed->Caught(); });
}

static Routine Routine_ShowArrowBack(Ptr<SceneObject> target, Condition condition, float height, float waitTime) {
    static constexpr char arrowID[] = "Touch Arrow Back Widget";
    GameManager->Scene->CameraController->SetLookAtTarget(target);
    YIELD(WaitForSeconds(waitTime));
    // The object may have been destroyed during the wait. Leaving here is fine because touch
    // hasn't been restricted yet. The loop below tests the target too, so that the restriction is
    // lifted if the object disappears.
    if (!target) co_return;

    WidgetManager::Instance().Show<ArrowWidget>(arrowID)->SetTarget(target, height);
    UIManager::Instance().SetExclusiveTouchTarget(target);
    while (target && !condition()) YIELD();
    UIManager::Instance().ClearExclusiveTouchTarget();
    WidgetManager::Instance().Hide(arrowID);
}

Ptr<Running> ShowArrowBackAndWait(Ptr<SceneObject> target, Condition condition, float height, float waitTime) {
    return PlayAndWait(Routine_ShowArrowBack(target, condition, height, waitTime));
}

// ---- conversations

Ptr<Running> SpeakAndWait(Agent agent, std::string tag) {
    Speak(agent, tag);
    // The poll is created after Speak, so bubbles that closed earlier don't count. The event isn't
    // matched to the agent: any NPC's bubble that closes ends the wait.
    return WaitUntil([closed = EventPoll::For({E_WIDGET_EVENT::NPC_SPEAK_CLOSE})] { return closed->Caught(); });
}

// Returns false if the table has no text for this tag. `speakerRefID` is 0 if the speaker isn't an NPC.
static bool ShowWrittenTalk(Ptr<Talk> talk, int32_t speakerRefID, const std::string& tag, bool asUIState) {
    // A tag is first looked up as a key of the Dialog table. If there is no such row, nothing has
    // been shown yet, and the callers send a world event with the tag instead.
    auto row = Row<Blueprint::L10N::Dialog>(tag);
    if (!row) return false;
    auto& widgets = WidgetManager::Instance();
    auto identity = talk ? talk->Get<Identity>() : nullptr;
    if (asUIState) {
        UIManager::Instance().ChangeState(New<UIStateDialog>(talk, identity, speakerRefID));
    } else {
        auto window = widgets.Show<DialogWidget>();
        window->SetFrameStyleOnGui();
        window->speakerRefID = speakerRefID;
        if (speakerRefID == 0) window->talker = identity;
    }
    // Fetches the window again for both branches, so the dialog UI state must have opened it by
    // the time ChangeState returns.
    auto window = widgets.Get<DialogWidget>();
    window->SetEmptyView();
    window->SetText(row->Text01, /*isFinal=*/true);
    return true;
}

void TalkCallback(Agent agent, std::string tag, bool move) {
    auto talk = agent->character ? agent->character->Get<Talk>() : nullptr;
    if (!ShowWrittenTalk(talk, int32_t(agent->agentID.No), tag, move))
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_TALK, {agent->agentID, tag});
}

void TalkCallbackTalker(Ptr<Talk> talker, std::string tag, bool move) {
    // The talker may be null if the tag is a key of the Dialog table. Otherwise it is dereferenced
    // here and must exist.
    if (!ShowWrittenTalk(talker, /*speakerRefID=*/0, tag, move))
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_SPEAK, {talker->Get<CharacterBase>(), tag});
}

static Routine LetPlayerGetUp(Ptr<CharacterBase> player) {
    auto stop = [player] { player->StopPathMove(/*lookAtCamera=*/false); };
    // If a release has begun, waits until the player has left the prop, so that the walk or the
    // conversation doesn't start too early.
    if (player->ReleasePropAndDoAction({}, stop, ReleasePropOptions::MandatoryRelease))
        while (player->GetOccupyingProp()) YIELD();
}

static Routine WaitForEndOfTalk(bool untilWindowIsGone) {
    // Either event counts as the end. With untilWindowIsGone, the window must also be inactive: if
    // the close event arrives while DialogWidget is still active, the wait goes on until it isn't.
    // Without it, the event alone is enough.
    auto closed = EventPoll::For({E_WIDGET_EVENT::NPC_DIALOG_CLOSE, E_WIDGET_EVENT::NPC_SYS_DIALOG_CLOSE});
    while (!closed->Caught() || (untilWindowIsGone && WidgetManager::Instance().IsActive(DialogWidget::Id))) YIELD();
    // In a cutscene, touch stays restricted between the end of the conversation and the next step.
    if (CutsceneManager::Instance().IsPlaying()) CutsceneUITrigger::SetDummyExclusiveTouchTarget();
}

// During a conversation in a tutorial, only the dialog window can be touched. Otherwise, an early tap on something else
// could spoil the next step.
static void AllowOnlyTalk(bool hideArrow) {
    auto window = WidgetManager::Instance().Get<DialogWidget>();
    if (window && CutsceneManager::Instance().IsPlaying())
        CutsceneUITrigger::SetExclusiveTouchWindow(window->object, hideArrow);
    else
        CutsceneUITrigger::ClearTrigger(hideArrow);
}

static Routine Routine_TalkAndWait(Agent agent, std::string tag, bool move, bool hideArrow) {
    constexpr float talkingDistance = 1.5f;
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    YIELD(LetPlayerGetUp(player));
    // Without a character there is nowhere to walk to, but the conversation is still started
    // below.
    if (move && agent->character) {
        // Waits for the walk instead of passing a callback, which might run after the script has ended.
        player->MoveTo(agent->character->object->WorldPosition(), talkingDistance, nullptr, nullptr);
        while (player->IsOnItsWay()) YIELD();
    }
    // Must come before AllowOnlyTalk, which looks for the open dialog window. If it finds none, it
    // clears the touch restriction instead of setting one.
    TalkCallback(agent, tag, move);
    AllowOnlyTalk(hideArrow);
    YIELD(WaitForEndOfTalk(/*untilWindowIsGone=*/true));
}

Ptr<Running> TalkAndWait(Agent agent, std::string tag, bool move, bool hideArrow) {
    return PlayAndWait(Routine_TalkAndWait(agent, tag, move, hideArrow));
}

static Routine Routine_TalkAndWaitTalker(Ptr<Talk> talker, std::string tag, bool move, bool hideArrow) {
    YIELD(LetPlayerGetUp(AvatarManager::Instance().GetPlayerCharacter()));
    TalkCallbackTalker(talker, tag, move);
    AllowOnlyTalk(hideArrow);
    YIELD(WaitForEndOfTalk(/*untilWindowIsGone=*/true));
}

Ptr<Running> TalkAndWaitTalker(Ptr<Talk> talker, std::string tag, bool move, bool hideArrow) {
    return PlayAndWait(Routine_TalkAndWaitTalker(talker, tag, move, hideArrow));
}

Ptr<Running> PhoneAndWait(Agent agent, std::string tag) {
    constexpr int32_t byItsTag = 0; // instead of a call's ID, because the tag identifies the call
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_PHONE_ANSWERED, {byItsTag, agent->agentID, tag});
    // Lifts any touch restriction left by an earlier step, so that the player can operate the
    // call. The wait that follows ends with the close event and doesn't look at DialogWidget.
    CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true);
    return PlayAndWait(WaitForEndOfTalk(/*untilWindowIsGone=*/false));
}
}
