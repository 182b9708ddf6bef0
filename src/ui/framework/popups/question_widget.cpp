/*
 * Asks a question on behalf of a screen and passes on a Yes. Ask and AskToDestroy both go through
 * Open, which leaves the screen and the button color in the "next" fields. OnBeginExpand moves
 * them to the current question.
 */
#include "ui/framework/popups/question_widget.h"
#include "engine/object/component_type.h"
#include "foundation/go_action.h"
#include "ui/framework/widget_manager.h"

COMPONENT(QuestionWidget, AnswerPopup)

void QuestionWidget::Ask(Ptr<SceneObject> screen, std::string text, Action<> onYes) {
    Open(screen, std::move(text), std::move(onYes), /*destroys=*/false);
}

void QuestionWidget::AskToDestroy(Ptr<SceneObject> screen, std::string text, Action<> onYes) {
    Open(screen, std::move(text), std::move(onYes), /*destroys=*/true);
}

void QuestionWidget::Open(Ptr<SceneObject> screen, std::string text, Action<> onYes, bool destroys) {
    auto onAnswer = GOAction<QuestionResult>::New(screen)->OnLive([onYes](QuestionResult answer) {
        // Any other answer is dropped, so the caller hears nothing of a No.
        if (answer == QuestionResult::Yes) onYes();
    });
    WidgetManager::Instance().Show<QuestionWidget>([&](auto question) {
        question->questionText = text;
        question->resultCallback = onAnswer->ToAction();
        question->nextScreen = screen;
        question->nextDestroys = destroys;
    });
}

void QuestionWidget::OnSetupView() {
    AnswerPopup::OnSetupView();
    UseOverlayBackscreen();
}

void QuestionWidget::OnBeginExpand() {
    AnswerPopup::OnBeginExpand();
    // Taking the value also clears it, so a later question shown without Open isn't tied to this
    // screen.
    screen = std::exchange(nextScreen, nullptr);
    // Tells a question whose screen is gone from one that never had a screen; ShouldClose only
    // closes the first.
    belongsToScreen = bool(screen);
    yes->spriteName = std::exchange(nextDestroys, false) ? "BtRed" : "BtGreen";
}

static void Fill(Ptr<TextLabel> label, const std::string& text, TextLabel::Align align) {
    if (!label) return;
    label->text = text;
    label->align = align;
}

void QuestionWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    yes->object->SetActive(!oneButtonMode);
    no->SetActive(!oneButtonMode);
    okay->SetActive(oneButtonMode);
    Fill(text, questionText, textAlignment);
    Fill(text2, questionText2, textAlignment2);
}
