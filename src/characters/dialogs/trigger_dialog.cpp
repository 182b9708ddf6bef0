/*
 * Runs a trigger's script from start to end in one call and queues the dialog that it leads to.
 * RunToEnd drives the script; its Wait node takes the matching event from the store and sets
 * Trigger, Event and Target for the rest of the script. If the script ends with a Continue,
 * OnFinished creates the follow-up through NewDialog or NewBubbleTalk, which the system talker's
 * subclass replaces with its own kinds.
 */
#include "characters/dialogs/trigger_dialog.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/dialog_trigger_checker.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/dialogs/talk/window_dialogs.h"
#include "characters/dialogs/variables/event_variables.h"
#include "foundation/log/log_channels.h"
#include "scripting/dialog/dialog_nodes.h"
#include "world/objects/physical_object.h"

TriggerDialog::TriggerDialog(Ptr<Talk> talk, Ref<DialogTriggerStatus> status, DialogEventStorage& triggeredEvents)
    : ScriptDialog({talk, status, talk->Blackboard}, status->triggerNode), triggeredEvents(triggeredEvents) {}

void TriggerDialog::RunToEnd() {
    // The Talk's blackboard serves all runs of its triggers, so the locals of an earlier run must
    // go first.
    origin.blackboard->ClearLocals();
    OnStart();
    while (!CanQuit()) OnUpdate();
}

void TriggerDialog::SetNodeHandler(Zavivuvev::DialogContext& started) {
    started.OnWait = [self = Ptr(this)](auto&, auto& node) { return self->OnWaitNode(node); };
    started.OnWaitForCharacterState = [](auto& run, auto& node) { return IsPlayerInState(run, node); };
}

bool TriggerDialog::OnWaitNode(const Zavivuvev::WaitNode& node) {
    auto match = DialogTriggerChecker::TestWaitCondition(
        triggeredEvents, node.EventBitMask, *origin.triggerStatus, *origin.talk);
    // Without a match, the variables and the store stay as they are.
    if (!match) return false;
    origin.blackboard->SetVar("Trigger", New<TriggerVariable>(origin.triggerStatus));
    origin.blackboard->SetVar("Event", match->eventVar);
    origin.blackboard->SetVar("Target", match->targetVar);
    // Taken out so that the same event can't fire another trigger for this kind of event.
    triggeredEvents.RemoveEvent(node.EventBitMask, match->event);
    return true;
}

// A yield would have to wait for a later frame, but RunToEnd keeps looping within this one, so a
// yield is an error here.
void TriggerDialog::OnYielded() { Fail(context->GetCurrentNodeState().node, "[Dialog] Not allowed Yield return"); }

void TriggerDialog::OnFinished(Ref<BehaviorTree::Node> pendingNode) {
    Quit();
    auto jump = As<Zavivuvev::ContinueNode>(pendingNode);
    if (!jump || !ContinueToRefID(jump->RefID)) return;
    // The follow-up only waits in the queue for now. Its own copy keeps Trigger, Event and Target
    // intact when another trigger of this Talk runs in the meantime and sets them anew.
    Origin next{origin.talk, origin.triggerStatus, origin.blackboard->Clone()};
    auto& manager = DialogManager::Instance();
    if (auto dialog = As<Zavivuvev::DialogNode>(context->StartNode)) manager.Enqueue(NewDialog(dialog, next));
    if (auto bubble = As<Zavivuvev::BubbleTalkNode>(context->StartNode)) manager.Enqueue(NewBubbleTalk(bubble, next));
}

Ref<DialogBase> TriggerDialog::NewDialog(Ref<Zavivuvev::DialogNode> node, Origin next) {
    return New<MainTalkDialog>(next, node);
}

Ref<DialogBase> TriggerDialog::NewBubbleTalk(Ref<Zavivuvev::BubbleTalkNode> node, Origin next) {
    // Without this, the trigger could fire again and again while the player stays nearby. Tracking
    // begins when the bubble is queued, not when it is shown.
    if (HasAny(next.triggerStatus->EventBitMask, EventBits::PlayerInRange))
        next.talk->TrackPlayerInRange(next.triggerStatus);
    return New<BubbleTalkDialog>(next, node, next.talk->actor);
}

// ---- the system talker

Ref<DialogBase> SysTriggerDialog::NewDialog(Ref<Zavivuvev::DialogNode> node, Origin next) {
    return New<ModelessTalkDialog>(next, node);
}

Ref<DialogBase> SysTriggerDialog::NewBubbleTalk(Ref<Zavivuvev::BubbleTalkNode> node, Origin next) {
    return New<BubbleTalkDialog>(next, node, SpeakerOf(SpeakerRefID(node->Speaker)));
}

bool SysTriggerDialog::OnWaitNode(const Zavivuvev::WaitNode& node) {
    bool hasCome = TriggerDialog::OnWaitNode(node);
    if (!hasCome) QCon::LogWarning("False!");
    return hasCome;
}
