#pragma once
#include "engine/object/enum_type.h"
#include "ui/framework/popups/popup_base_type1.h"

NAMED_ENUM(QuestionResult, None, Yes, No, Cancel)
using QuestionResultCallback = Action<QuestionResult>;

// A popup that asks the player something, and reports the answer once to the code that opened it. If it closes
// unanswered, the answer is Cancel.
class AnswerPopup : public PopupBaseType1 {
public:
    QuestionResultCallback resultCallback; // taken over when the popup expands
    QuestionResult result = QuestionResult::None;

    void Show() override { RequestExpansion(nullptr); } // fields can still be set afterwards, even if it was open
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
    QuestionResultCallback opener; // gets the answer to the question on the screen
};
