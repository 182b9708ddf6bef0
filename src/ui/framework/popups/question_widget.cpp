#include "ui/framework/popups/question_widget.h"
#include "engine/object/component_type.h"

COMPONENT(QuestionWidget, AnswerPopup)

void QuestionWidget::OnSetupView() {
    AnswerPopup::OnSetupView();
    UseOverlayBackscreen();
}

static void Fill(Ptr<TextLabel> label, const std::string& text, TextLabel::Align align) {
    if (!label) return;
    label->text = text;
    label->align = align;
}

void QuestionWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    yes->SetActive(!oneButtonMode);
    no->SetActive(!oneButtonMode);
    okay->SetActive(oneButtonMode);
    Fill(text, questionText, textAlignment);
    Fill(text2, questionText2, textAlignment2);
}
