/*
 * Shows a message box whose content comes from a stored function. Tell, Ask and AskToDestroy
 * differ only in the buttons that they pass to Open, which shows the box and gives it the fill
 * function and the callback. OnUpdateView runs the fill function, while the base class takes over
 * the callback when the box expands and reports the answer.
 */
#include "ui/framework/popups/message_widget.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MessageWidget, AnswerPopup)

void MessageWidget::Tell(std::string title, std::string message, QuestionResultCallback onResult) {
    Open(std::move(title), std::move(message), ButtonType::Okay, std::move(onResult));
}

void MessageWidget::Ask(std::string title, std::string question, QuestionResultCallback onResult) {
    Open(std::move(title), std::move(question), ButtonType::YesNo, std::move(onResult));
}

void MessageWidget::AskToDestroy(std::string title, std::string question, QuestionResultCallback onResult) {
    Open(std::move(title), std::move(question), ButtonType::RedYesNo, std::move(onResult));
}

void MessageWidget::Open(std::string title, std::string message, ButtonType buttons, QuestionResultCallback onResult) {
    // Captures copies of the texts, because the box keeps this function and can run it after Open
    // has returned.
    auto fill = [=](Ptr<MessageWidget> box) {
        box->ShowBackscreen();
        if (!title.empty()) box->SetTitleOnUpdateView(title);
        box->SetMessageViewOnUpdateView(message);
        box->SetButtonTypeOnUpdateView(buttons);
    };
    if (auto box = WidgetManager::Instance().Show<MessageWidget>()) box->SetCallback(fill, std::move(onResult));
}

void MessageWidget::SetCallback(Filler fill, QuestionResultCallback onResult) {
    updateViewCallack = std::move(fill);
    // The new callback is stored before the old one is called, so the old one may itself open
    // another box. A question already on the screen isn't affected here: its callback has moved to
    // `currentCallback`, and gets Cancel in OnBeginExpand.
    Call(std::exchange(resultCallback, std::move(onResult)), Result::Cancel); // cancels a question that was never shown
}

void MessageWidget::SetTitleOnUpdateView(const std::string& heading) {
    title->SetActive(true);
    title->Get<TWidgetTitle>()->Text = heading;
}

void MessageWidget::SetMessageViewOnUpdateView(const std::string& message, TextLabel::Align alignment) {
    messageView->SetActive(true);
    text->align = alignment;
    text->text = message;
}

void MessageWidget::SetButtonTypeOnUpdateView(ButtonType buttonType) {
    // A value outside the enum leaves the buttons as they are.
    if (buttonType < ButtonType::Okay || buttonType > ButtonType::RedYesNo) return;
    oneButton->SetActive(buttonType == ButtonType::Okay);
    twoButtons->SetActive(buttonType != ButtonType::Okay);
    // Also set for YesNo, so that a box that was red before turns green again.
    yes->spriteName = buttonType == ButtonType::RedYesNo ? "BtRed" : "BtGreen";
}

void MessageWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    // Clears the title of the previous message; the fill function shows it again if there is one.
    title->SetActive(false);
    Call(updateViewCallack, Ptr(this));
    // Must follow the fill function, which decides whether there is a title. Exactly one of the
    // two emblems is active.
    emblem->SetActive(title->ActiveSelf());
    emblemWithoutTitle->SetActive(!title->ActiveSelf());
}

void MessageWidget::OnBeginExpand() {
    AnswerPopup::OnBeginExpand();
    if (showBackscreen) WidgetManager::Instance().ShowBackscreen(Get<LayerPanel>(), nullptr, /*dimBackground=*/true);
}

void MessageWidget::OnBeginShrink() {
    AnswerPopup::OnBeginShrink();
    // Once set, the flag stays set, so a backscreen shown in OnBeginExpand is also hidden here.
    if (showBackscreen) WidgetManager::Instance().HideBackscreen(Get<LayerPanel>());
}

// Runs after a button's answer, or directly from the back key. In the second case nothing has been
// answered yet, and the base class reports Cancel as the box closes.
void MessageWidget::Dismiss() {
    if (uiStateMode)
        UIManager::Instance().ChangeToBasicState();
    else
        Hide();
}
