/*
 * Plays scripts in the dialog window and turns the player's clicks into script steps. A script
 * runs until it pauses at a Say or ends at a Choose; both fill the window and clear isRunning, and
 * then OnMessage waits for the click that resumes the script or jumps to the chosen option's
 * target. A jump to a BubbleTalk hands over to a BubbleTalkDialog and ends this dialog.
 * MainTalkDialog also lives only as long as the UI's dialog state, and ModelessTalkDialog can end
 * after a set time. Their OnStart, OnUpdate and OnStop build on the base versions.
 */
#include "characters/dialogs/talk/window_dialogs.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/dialog_trigger_status.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/dialogs/variables/character_variables.h"
#include "characters/npcs/npc_manager.h"
#include "core/events/world_event_manager.h"
#include "foundation/log/log_channels.h"
#include "scripting/dialog/dialog_nodes.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/people_states.h"
#include "world/objects/identity.h"

// A Seq with an ID is passed over even if it comes first: of the children Seq "a", Seq "" and Seq
// "", the second is returned. Without such a child, the script starts at the dialog node itself.
static Ref<BehaviorTree::Node> BeginningOf(Ref<Zavivuvev::DialogNode> dialog) {
    for (auto& child : dialog->Children())
        if (auto seq = As<Zavivuvev::SeqNode>(child); seq && seq->ID.empty()) return seq;
    return dialog;
}

WindowDialog::WindowDialog(Origin origin, Ref<Zavivuvev::DialogNode> node)
    : ScriptDialog(std::move(origin), BeginningOf(node)), dialogNode(node) {}

WindowDialog::~WindowDialog() = default;

// Looks the window up at each call instead of keeping a pointer, so that OnUpdate notices when it
// has been closed.
Ptr<DialogWidget> WindowDialog::Window() const { return WidgetManager::Instance().Get<DialogWidget>(); }

Ptr<WidgetBase> WindowDialog::GetWidget() const { return Window(); }

// Subclasses call this first in their own OnStart, because they need speakerRefID there.
void WindowDialog::OnStart() {
    ScriptDialog::OnStart();
    speakerRefID = SpeakerRefID(dialogNode->Speaker);
}

void WindowDialog::OnUpdate() {
    if (Window())
        ScriptDialog::OnUpdate();
    else
        Quit(); // something else has closed the window
}

void WindowDialog::OnStop() {
    // The Talk may have gone before the dialog stops.
    if (origin.talk) origin.talk->LastTalkTime = Time::now;
}

// Only a Say is handled here. It needs an open window, and it leaves the script paused until
// NPC_DIALOG_NEXT arrives.
void WindowDialog::OnSuspended(Ref<BehaviorTree::Node> node) {
    auto say = As<Zavivuvev::SayNode>(node);
    if (!say) return ScriptDialog::OnSuspended(node);
    Window()->SetEmptyView();
    Window()->SetText(TextOfLine(say->Text), /*isFinal=*/false);
    isRunning = false;
}

// A script that ends at a Choose or a Continue hasn't ended the dialog yet: the first waits for
// the player, the second jumps at once. The base class handles the other endings.
void WindowDialog::OnFinished(Ref<BehaviorTree::Node> pendingNode) {
    if (auto choice = As<Zavivuvev::ChooseNode>(pendingNode)) return ShowChoices(*choice);
    if (auto jump = As<Zavivuvev::ContinueNode>(pendingNode)) return ContinueOrQuit(jump->RefID);
    ScriptDialog::OnFinished(pendingNode);
}

bool WindowDialog::IsDisabled(const std::string& disableIf, const Zavivuvev::ChooseNode& choice) const {
    if (disableIf.empty()) return false;
    auto isDisabled = origin.blackboard->GetBoolFromExpr(disableIf);
    if (!isDisabled)
        QCon::LogError("Expr cannot be casted to bool type: Expr=" + disableIf + " (" + choice.Place + ")");
    // An expression that gives no bool counts as true, so the option is withheld and the error is
    // in the log.
    return isDisabled.value_or(true);
}

void WindowDialog::ShowChoices(const Zavivuvev::ChooseNode& choice) {
    std::vector<DialogWidget::Choice> offered;
    for (int i = 0; i < int(choice.Options.size()); ++i) {
        auto& option = choice.Options[size_t(i)];
        // Passes on the index in choice.Options, not the position in the window. If the second of
        // three options is disabled, the window gets the indices 0 and 2, and ContinueAfterChoose
        // can use them directly.
        if (!IsDisabled(option.disableIf, choice)) offered.push_back({TextOfLine(option.label), i});
    }
    Window()->SetChooseMode(offered, choice.Shuffle);
    Window()->SetText(TextOfLine(choice.Text()), /*isFinal=*/false);
    isRunning = false;
}

bool WindowDialog::OnMessage(Ref<EventBase> msg) {
    auto event = As<WidgetEvent>(msg);
    if (!event || !origin.talk) return false;
    switch (event->Type()) {
    case E_WIDGET_EVENT::NPC_DIALOG_CHOOSE_OPTION_CLICKED: ContinueAfterChoose(event->GetParam<int>(0)); return true;
    case E_WIDGET_EVENT::NPC_DIALOG_NEXT:
        // Next resumes a script that is only paused at a Say. Once the script has finished, Next
        // must not close a window that still offers choices, because the player has to pick one.
        if (context->Flow() != BehaviorTree::FlowControl::Finish)
            Resume();
        else if (!Window() || !Window()->OffersChoices()) // all options of the question are disabled
            Quit();
        return true;
    default: return false;
    }
}

void WindowDialog::ContinueAfterChoose(int index) {
    auto choice = As<Zavivuvev::ChooseNode>(context->PendingNode);
    // The cast turns a negative index into a huge one, so this single comparison rejects both ends
    // of the range.
    if (!choice || size_t(index) >= choice->Options.size()) return Quit();
    auto& option = choice->Options[size_t(index)];
    if (!option.eventID.empty()) DialogManager::RequestEvent(option.eventID, /*actor=*/"", option.param);
    continues = 0;
    Resume();
    ContinueOrQuit(option.refID);
}

// After a successful jump, context->StartNode is the target. OnContinued runs before a bubble is
// opened, so that the variables it sets are ready for the bubble's script.
void WindowDialog::ContinueOrQuit(const std::string& refID) {
    if (!ContinueToRefID(refID)) return Quit();
    OnContinued();
    if (!As<Zavivuvev::BubbleTalkNode>(context->StartNode)) return;
    DialogManager::Instance().Open(New<BubbleTalkDialog>(origin, context->StartNode, BubbleSpeaker()));
    Quit();
}

// ---- conversations in the UI's dialog state

void MainTalkDialog::OnStart() {
    WindowDialog::OnStart();
    if (!origin.talk) return Quit(); // the speaker has left while this was queued
    auto npc = NPCManager::Instance().GetNPC(speakerRefID);
    // Falls back to the Talk's own identity when no NPC is found for speakerRefID.
    auto speaker = npc ? npc->identity() : origin.talk->identity;
    UIManager::Instance().ChangeState(New<UIStateDialog>(origin.talk, speaker, speakerRefID));
}

void MainTalkDialog::OnUpdate() {
    if (UIManager::Instance().GetCurrentState() == UIState::Dialog)
        WindowDialog::OnUpdate();
    else
        Quit();
}

void MainTalkDialog::OnStop() {
    WindowDialog::OnStop();
    auto& ui = UIManager::Instance();
    // If something else has already changed the UI state, that state must stay, so only the dialog
    // state is left here.
    if (ui.GetCurrentState() == UIState::Dialog) ui.ChangeToBasicState();
}

void MainTalkDialog::SetNodeHandler(Zavivuvev::DialogContext& started) {
    WindowDialog::SetNodeHandler(started);
    started.OnWaitForCharacterState = [](auto& run, auto& node) { return IsPlayerInState(run, node); };
}

// The bubble belongs to the body of the Talk's own character, whichever NPC the dialog node names
// as its speaker.
Ptr<PhysicalObject> MainTalkDialog::BubbleSpeaker() const { return origin.talk->actor; }

// ---- messages from the system talker

void ModelessTalkDialog::OnStart() {
    WindowDialog::OnStart();
    // The window must be open before the first OnUpdate, which quits when there is none.
    auto window = WidgetManager::Instance().Show<DialogWidget>();
    window->SetTalker(speakerRefID, origin.talk->identity, /*usePhone=*/false);
    window->SetFrameStyleOnGui();
    startTime = Time::now;
    hideOnStop = dialogNode->TouchHide;
    OnContinued();
}

// Runs at the start and again after each jump, so Speaker is renewed each time. It is null when no
// NPC is found.
void ModelessTalkDialog::OnContinued() {
    auto npc = NPCManager::Instance().GetNPC(speakerRefID);
    origin.blackboard->SetVar("Speaker", npc ? New<CharacterVariable>(npc) : nullptr);
}

void ModelessTalkDialog::OnUpdate() {
    // Zero or less means no time limit. With AutoHide 5 and a start at 100, the first update at
    // 105 or later ends the dialog and closes the window, even if TouchHide is false.
    if (dialogNode->AutoHide > 0 && Time::now - startTime >= dialogNode->AutoHide) {
        hideOnStop = true;
        Quit();
    }
    WindowDialog::OnUpdate();
}

void ModelessTalkDialog::OnStop() {
    WindowDialog::OnStop();
    // The window stays open for the player to read. NPC_SYS_DIALOG_CLOSE is sent only when this
    // method hides the window itself.
    if (!hideOnStop) {
        if (auto window = Window()) window->CloseOnNextTouch();
        return;
    }
    WidgetManager::Instance().Hide(DialogWidget::Id);
    WorldEventManager::Instance().SendEvent(E_WIDGET_EVENT::NPC_SYS_DIALOG_CLOSE, {origin.talk});
}

// The system talker has no body, so the bubble goes to the NPC that the dialog names.
Ptr<PhysicalObject> ModelessTalkDialog::BubbleSpeaker() const { return SpeakerOf(speakerRefID); }
