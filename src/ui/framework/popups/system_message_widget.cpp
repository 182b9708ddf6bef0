/*
 * Shows a message with OK or with Yes and No, and counts repetitions of the same text. SetCallback
 * stores the function that fills the view; OnUpdateView calls it after its own setup.
 */
#include "ui/framework/popups/system_message_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "engine/app/preferences.h"
#include "engine/object/component_type.h"
#include "jobs/session/scene_helper.h"
#include "platform/publisher/zentro_adapter.h"
#include "ui/framework/effects/t_wait_sprite.h"

COMPONENT(SystemMessageWidget, AnswerPopup, (), (OnClickQAButton, OnClickRepair))

void SystemMessageWidget::SetCallback(Action<Ptr<SystemMessageWidget>> updateView, Action<Result> onResult) {
    updateViewCallack = std::move(updateView);
    resultCallback = std::move(onResult);
}

void SystemMessageWidget::SetMessageViewOnUpdateView(MessageType, const std::string& message) {
    // The copy in `text` is what CanAcceptMessage compares new messages with.
    label->text = text = message;
}

void SystemMessageWidget::SetButtonTypeOnUpdateView(ButtonType buttons, float activateButtonInSec) {
    buttonType = buttons;
    okay->SetActive(buttonType == ButtonType::Okay);
    yesNo->SetActive(buttonType == ButtonType::YesNo);
    if (activateButtonInSec <= 0) return;
    // Only the confirming button waits; this delay doesn't touch No.
    Ptr<TWaitSprite> button = buttonType == ButtonType::Okay ? okayWait : yesWait;
    button->Play();
    After(activateButtonInSec, [=] { button->Stop(); });
}

void SystemMessageWidget::SetOkayCaption(const std::string& id) {
    okayCaption->stringID = id;
    okayCaption->UpdateString();
}

bool SystemMessageWidget::CanAcceptMessage(const std::string& message) const {
    // A widget that is closing or closed refuses even the same text, since the player would miss
    // the repetition.
    return State() != ShrinkProgress && State() != Shrinked && text == message;
}

void SystemMessageWidget::SetRedundantMessage() {
    ++messageCount;
    ShowMessageCount();
}

void SystemMessageWidget::ShowMessageCount() {
    // The count starts at 1 and stays hidden; the first repetition makes it 2 and shows "#2".
    count->SetActive(messageCount > 1);
    count->text = "#" + ToNumberString(messageCount);
}

void SystemMessageWidget::OnSetupView() {
    AnswerPopup::OnSetupView();
    UseBackscreen();
}

void SystemMessageWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    ShowMessageCount();
    help->SetActive(ZentroAdapter::IsHelpshiftAvailable());
    HideAfter(autoCloseInSec);
    // Runs last, so the callback can override what was set above. A change of autoCloseInSec in it
    // comes too late for the HideAfter call above.
    Call(updateViewCallack, Ptr(this));
}

void SystemMessageWidget::OnBeginShrink() {
    AnswerPopup::OnBeginShrink();
    ZentroAdapter::RequestUnreadMessagesCount();
}

void SystemMessageWidget::OnClickQAButton() {
    if (IsExpanded()) ZentroAdapter::OpenConversation();
}

// Deletes the settings on this device, because they may have caused the problem, and goes back to the start of the
// game. Doesn't report an answer.
void SystemMessageWidget::OnClickRepair() {
    // The rest of this function uses no members, and must stay that way, because the widget's
    // object is already destroyed.
    DestroyNow(object);
    Preferences::DeleteAll();
    GameManager->EntryMeta = nullptr;
    SceneHelper::BackToFrontendMenu();
}
