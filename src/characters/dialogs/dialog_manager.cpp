/*
 * Update drives everything once per frame: triggers react to the collected events first, then the
 * current dialog is updated, and one that has quit is stopped before the next is chosen, so its
 * successor can start in the same frame. Current holds the running dialog. The next one comes from
 * delayedCurrent, a single slot filled by Open, and after that from the back of pendingDialogs,
 * which works as a stack. Begin fills Current and Stop empties it, so a dialog's OnStart and
 * OnStop are called there.
 */
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/window_dialogs.h"
#include "characters/dialogs/trigger_manager.h"
#include "core/events/world_event_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

void DialogManager::Awake() {
    WorldEventManager::Instance().AddEventListener(this);
    Zavivuvev::Time::SetTimeGetter([] { return Time::now; });
}

void DialogManager::UnloadTown(bool) {
    Current = delayedCurrent = nullptr;
    pendingDialogs.clear();
    dialogTalkerID = InstanceID::InvalidID; // a dialog window that is destroyed doesn't reset it
    chatBubbleCount = 0;
}

void DialogManager::Update() {
    auto& ui = UIManager::Instance();
    if (ui.GetCurrentState() == UIState::Transition) return;
    ExecuteSystemTriggers();
    ExecuteNormalTriggers();

    UpdateCurrent();
    if (Current && Current->CanQuit()) Stop();
    if (Current || BeginNext()) return;

    auto& triggers = TriggerManager::Instance();
    // Remarks about the surroundings are gathered only while no dialog, chat bubble or unhandled
    // event competes with them. Passing null to CanExecuteDialog asks about the window and the
    // screen alone.
    bool isQuiet = chatBubbleCount == 0 && triggers.DialogEvents.GetCount() == 0;
    if (isQuiet && CanExecuteDialog(nullptr) && ui.IsPlayerRangePerceptive()) triggers.CollectPeripheralEvents();
}

// Starts the next dialog if the current screen allows it. Returns false if no dialog is waiting.
bool DialogManager::BeginNext() {
    if (delayedCurrent) {
        // The slot is emptied before Begin runs. If OnStart calls Open, the new dialog lands in
        // the slot and isn't wiped afterwards.
        if (CanExecuteDialog(delayedCurrent)) Begin(std::exchange(delayedCurrent, nullptr));
        // Also true while the screen forbids the delayed dialog, so the queue can't overtake it.
        return true;
    }
    if (pendingDialogs.empty()) return false;
    if (auto next = pendingDialogs.back(); CanExecuteDialog(next)) {
        pendingDialogs.pop_back();
        Begin(next);
    }
    return true;
}

void DialogManager::Begin(Ref<DialogBase> dialog) {
    Current = dialog;
    // A dialog that fails to start is marked as quit: UpdateCurrent then skips it, and the next
    // Update that gets that far stops it.
    if (!Guard("starting a dialog", [&] { dialog->OnStart(); })) dialog->Quit();
    UpdateCurrent();
}

void DialogManager::UpdateCurrent() {
    auto dialog = Current; // OnUpdate may change Current
    if (dialog && !dialog->CanQuit() && !Guard("a dialog", [&] { dialog->OnUpdate(); })) dialog->Quit();
}

bool DialogManager::CanExecuteDialog(Ref<DialogBase> dialog) const {
    if (As<ModelessTalkDialog>(dialog)) return true;
    if (WidgetManager::Instance().IsActive(DialogWidget::Id)) return false;
    auto state = UIManager::Instance().GetCurrentState();
    return state != UIState::GUIView && state != UIState::FullScreenView && state != UIState::BirdsEyeView &&
           state != UIState::WaterTank;
}

void DialogManager::Open(Ref<DialogBase> dialog) {
    delayedCurrent = Current ? dialog : nullptr;
    if (!Current) Begin(dialog);
}

void DialogManager::Enqueue(Ref<DialogBase> dialog) {
    while (!pendingDialogs.empty() && As<BubbleTalkDialog>(pendingDialogs.back())) pendingDialogs.pop_back();
    // With A and a bubble queued, adding B leaves A and B, and B starts first.
    pendingDialogs.push_back(dialog);
    if (pendingDialogs.size() > 1 || As<BubbleTalkDialog>(dialog)) return;
    StopBubbleTalk();
    if (As<BubbleTalkDialog>(delayedCurrent)) delayedCurrent = nullptr;
}

void DialogManager::Stop() {
    // Current is cleared before OnStop, so a dialog that OnStop opens begins at once instead of
    // being delayed behind the one that is ending.
    if (auto dialog = std::exchange(Current, nullptr)) dialog->OnStop();
}

void DialogManager::StopBubbleTalk() {
    if (As<BubbleTalkDialog>(Current)) Stop();
}

void DialogManager::Close() {
    TriggerManager::Instance().DialogEvents.Reset();
    WidgetManager::Instance().Hide(DialogWidget::Id);
    Stop();
}

void DialogManager::ResetRangeEvents() {
    TriggerManager::Instance().DialogEvents.ResetRangeEvents();
    StopBubbleTalk();
}

bool DialogManager::OnMessage(Ref<EventBase> msg) {
    if (auto event = As<WidgetEvent>(msg)) {
        if (event->Type() == E_WIDGET_EVENT::NPC_DIALOG_SIGNAL) eventSignal = true;
        if (event->Type() == E_WIDGET_EVENT::NPC_DIALOG_OPEN) dialogOpened = true;
        if (event->Type() == E_WIDGET_EVENT::NPC_DIALOG_CLOSE) dialogOpened = false;
    }
    // The local copy keeps the dialog alive if its handler changes Current. An event that the
    // dialog claims goes no further, so a claimed scene change doesn't close it.
    if (auto dialog = Current; dialog && dialog->OnMessage(msg)) return false;
    if (auto event = As<WorldEvent>(msg); event && event->Type() == E_WORLD_EVENT::SCENE_BEFORE_CHANGING) Close();
    return false;
}
