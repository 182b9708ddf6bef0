#include "ui/framework/answer_popup.h"
#include "engine/object/component_type.h"

COMPONENT(AnswerPopup, PopupBaseType1, (), (OnClickYes, OnClickNo))

// Shown for the next opener while the last one still waits, it has two to answer: each gets what was asked for.
void AnswerPopup::OnBeginExpand() {
    PopupBaseType1::OnBeginExpand();
    opener = std::exchange(resultCallback, nullptr);
    result = QuestionResult::None;
}

void AnswerPopup::OnEndShrink() {
    PopupBaseType1::OnEndShrink();
    Answer(QuestionResult::Cancel);
}

void AnswerPopup::Answer(QuestionResult decided) {
    if (result != QuestionResult::None) return;
    result = decided;
    Call(std::exchange(opener ? opener : resultCallback, nullptr),
        decided); // closed before it came up, it has no opener yet
}

void AnswerPopup::Close(QuestionResult decided) {
    if (!IsExpanded()) return; // it is on its way out
    Answer(decided);
    Hide();
}
