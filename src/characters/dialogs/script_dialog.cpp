/*
 * Runs a script step by step and turns the outcome of each step into a request for an event, a
 * call of a handler that subclasses can override, or the end of the dialog. OnStart makes the
 * context and sets isRunning; while that flag is cleared, OnUpdate leaves the script alone. A jump
 * to another node replaces the whole context but keeps the blackboard, so the script's variables
 * outlive it.
 */
#include "characters/dialogs/script_dialog.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/dialog_trigger_status.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "foundation/log/log_channels.h"
#include "protocol/text.h"
#include "scripting/dialog/dialog_nodes.h"
#include "state/tables/blueprint_storage.h"

// The context made here only carries the start node to OnStart, which replaces it. The handlers
// can't be set here, because a virtual call in a constructor wouldn't reach a subclass's
// SetNodeHandler.
ScriptDialog::ScriptDialog(Origin from, Ref<BehaviorTree::Node> startNode)
    : origin(std::move(from)), context(Zavivuvev::DialogExecutor::CreateContext(startNode)) {
    Priority = origin.triggerStatus->dialogPriority;
}

ScriptDialog::~ScriptDialog() = default;

std::string ScriptDialog::TextOfKey(const std::string& key) {
    auto row = Row<Blueprint::L10N::Dialog>(key);
    return row ? row->Text01 : key;
}

std::string ScriptDialog::TextOfLine(const std::string& line) const {
    auto& variables = *origin.blackboard;
    // References in the line are resolved first, because they can be part of the key. The text
    // found for it then gets its own pass.
    return variables.GetStringFromExpr(TextOfKey(variables.GetStringFromExpr(line)));
}

void ScriptDialog::OnStart() {
    StartAt(context->StartNode);
    Resume();
}

void ScriptDialog::StartAt(Ref<BehaviorTree::Node> node) {
    context = Zavivuvev::DialogExecutor::CreateContext(node);
    context->Blackboard = origin.blackboard;
    context->OnLog = [](auto&, auto&) { return true; };
    SetNodeHandler(*context);
}

void ScriptDialog::SetNodeHandler(Zavivuvev::DialogContext& started) {
    started.OnWait = [](auto&, Zavivuvev::WaitNode& node) {
        QCon::LogError("[Dialog] Not available (" + node.Place + ")");
        return true;
    };
    started.OnWaitForCharacterState = [](auto&, Zavivuvev::WaitForCharacterStateNode& node) {
        QCon::LogError("Implement here! (" + node.Place + ")");
        return true;
    };
    started.OnWaitForSignal = [](auto&, auto&) { return DialogManager::Instance().TestForSignal(); };
}

bool ScriptDialog::IsPlayerInState(Zavivuvev::DialogContext&, Zavivuvev::WaitForCharacterStateNode& node) {
    return Name(AvatarManager::Instance().GetPlayerCharacter()->GetCurrentCharacterState()) == node.State;
}

void ScriptDialog::Resume() {
    isRunning = true;
    resumedAt = Time::now;
}

void ScriptDialog::OnUpdate() {
    using BehaviorTree::FlowControl;
    if (!origin.talk) return Quit(); // the speaker has left
    if (!isRunning) return;
    switch (Zavivuvev::DialogExecutor::Run(context)) {
    case FlowControl::ReturnAndSuspend:
        // The script keeps running after such a request, so the next update continues it.
        if (auto event = As<Zavivuvev::EventNode>(context->ReturnedNode()))
            return DialogManager::RequestEvent(event->ID, event->Actor, event->Param);
        return OnSuspended(context->ReturnedNode());
    case FlowControl::Finish: return context->PendingNode ? OnFinished(context->PendingNode) : Quit();
    case FlowControl::Exception: return Fail(context->ReturnedNode(), context->Message());
    default: return OnYielded();
    }
}

void ScriptDialog::OnSuspended(Ref<BehaviorTree::Node> node) { Fail(node, "not allowed in this kind of dialog"); }

void ScriptDialog::OnFinished(Ref<BehaviorTree::Node> node) { Fail(node, "not allowed in this kind of dialog"); }

void ScriptDialog::OnYielded() {
    // Only Resume restarts this time; a jump to another node doesn't. A script resumed at 100 s
    // that still yields after 130 s fails.
    if (Time::now - resumedAt > MaxSecondsWithoutText) Fail(context->GetCurrentNodeState().node, "the wait never ends");
}

bool ScriptDialog::ContinueToRefID(const std::string& refID) {
    auto target = origin.blackboard->GetStringFromExpr(refID);
    if (target.empty()) return false;
    // Counting from 0, the 100th attempt still passes and the 101st fails. Unknown IDs count too.
    if (++continues > MaxContinues) {
        Fail(context->PendingNode, "the script never ends");
        return false;
    }
    // The search needs the old context's PendingNode, so it must come before StartAt.
    auto node = origin.talk->FindNode(context->PendingNode, target);
    if (node) StartAt(node);
    return bool(node);
}

// Needs the Talk to exist, which OnUpdate checks before it runs the script.
void ScriptDialog::Fail(Ref<BehaviorTree::Node> node, const std::string& message) {
    origin.talk->LogFault(" @" + node->ToString() + ": " + message, *node);
    isRunning = false;
    Quit();
}

int32_t ScriptDialog::SpeakerRefID(const std::string& expression) const {
    return origin.blackboard->GetIntFromExpr(expression).value_or(0);
}

Ptr<PhysicalObject> ScriptDialog::SpeakerOf(int32_t speakerRefID) const {
    if (speakerRefID == 0) return origin.talk->actor;
    return NPCManager::Instance().GetNPC(speakerRefID);
}
