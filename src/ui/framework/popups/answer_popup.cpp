#include "ui/framework/popups/answer_popup.h"
#include "engine/object/component_type.h"
#include "features/rewards/floating_message.h"

COMPONENT(AnswerPopup, PopupBaseType1, (), (OnClickYes, OnClickNo))

void AnswerPopup::Hide() {
    auto neverAsked = IsExpanded() ? nullptr : std::exchange(resultCallback, nullptr);
    PopupBaseType1::Hide();
    Call(neverAsked, QuestionResult::Cancel);
}

// When the popup is shown for a new question, the previous one may still be unanswered. In that case, its answer is
// Cancel.
void AnswerPopup::OnBeginExpand() {
    PopupBaseType1::OnBeginExpand();
    auto next = std::exchange(resultCallback, nullptr);
    Answer(QuestionResult::Cancel);
    currentCallback = next;
    result = QuestionResult::None;
    FloatingMessage::RemoveReadMessages();
}

void AnswerPopup::OnEndShrink() {
    PopupBaseType1::OnEndShrink();
    Answer(QuestionResult::Cancel);
}

void AnswerPopup::Answer(QuestionResult decided) {
    if (result != QuestionResult::None) return;
    result = decided;
    Guard("answer", [&] { Call(std::exchange(currentCallback, nullptr), decided); });
}

void AnswerPopup::Close(QuestionResult decided) {
    if (!IsExpanded()) return; // the popup is already closing
    Answer(decided);
    if (IsExpanded()) Dismiss(); // unless the answer has led to the next question
}
