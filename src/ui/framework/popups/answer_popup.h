#pragma once
#include "engine/object/enum_type.h"
#include "ui/framework/popups/popup_base_type1.h"

NAMED_ENUM(QuestionResult, None, Yes, No, Cancel)
using QuestionResultCallback = Action<QuestionResult>;

// A popup that asks the player a question, and reports the answer once to the code that opened it. If it closes
// unanswered, the answer is Cancel.
class AnswerPopup : public PopupBaseType1 {
public:
    QuestionResultCallback resultCallback; // when the popup expands, it moves this to `currentCallback`
    QuestionResult result = QuestionResult::None;

    // Fields can still be set after Show, even if the popup was already open.
    void Show() override { RequestExpansion(nullptr); }
    void Hide() override;
    void OnClickYes() { Close(QuestionResult::Yes); }
    void OnClickNo() { Close(QuestionResult::No); }

protected:
    void Answer(QuestionResult decided); // only the first answer counts
    void OnBeginExpand() override;
    void OnEndShrink() override;
    virtual void Dismiss() { Hide(); } // closes the popup after a button's answer

private:
    void Close(QuestionResult decided);
    QuestionResultCallback currentCallback; // gets the answer to the question on the screen
};
