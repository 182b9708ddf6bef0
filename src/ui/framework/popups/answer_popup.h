#pragma once
#include "engine/object/enum_type.h"
#include "ui/framework/popups/popup_base_type1.h"

NAMED_ENUM(QuestionResult, None, Yes, No, Cancel)
using QuestionResultCallback = Action<QuestionResult>;

// A popup that asks something, and tells its opener once what the player has decided: Cancel when it closes unanswered.
class AnswerPopup : public PopupBaseType1 {
public:
    QuestionResultCallback resultCallback; // taken over when the popup comes up
    QuestionResult result = QuestionResult::None;

    void Show() override { RequestExpansion(nullptr); } // its fields can still be set, also when it was open before
    void Hide() override;
    void OnClickYes() { Close(QuestionResult::Yes); }
    void OnClickNo() { Close(QuestionResult::No); }

protected:
    void Answer(QuestionResult decided); // only the first counts
    void OnBeginExpand() override;
    void OnEndShrink() override;
    virtual void Dismiss() { Hide(); } // after the answer of a button

private:
    void Close(QuestionResult decided);
    QuestionResultCallback opener; // waits for the answer to what is seen
};
