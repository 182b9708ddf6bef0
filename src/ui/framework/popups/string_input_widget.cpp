/*
 * Takes a line of text, shows its length and has it filtered before answering Yes. OnClickOkay
 * starts the filter, and its callback either finishes the popup or leaves it open for another try.
 */
#include "ui/framework/popups/string_input_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "platform/text/text_service.h"
#include "ui/framework/labels/t_widget_title.h"

COMPONENT(StringInputWidget, AnswerPopup, (), (OnSubmit, OnClickOkay))

void StringInputWidget::SetCallback(OnResult onResult) {
    // The field is read when the answer comes, not now. If the field is gone by then, the text is
    // empty.
    resultCallback = [onResult, field = Ptr<TextInput>(uiInput)](
                         Result decided) { Call(onResult, decided, field ? field->value : ""); };
}

void StringInputWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    uiInput->kind = TextInput::Kind::AutoCorrect;
    uiInput->characterLimit = maxLength;
    heading->Get<TWidgetTitle>()->Text = title;
    if (!questionText.empty()) question->text = questionText;
    if (!questionText2.empty()) question2->text = questionText2;
    if (!defaultText.empty()) uiInput->Set(defaultText);
    // Brings the counter up to date with the default text.
    OnSubmit();
}

void StringInputWidget::OnSubmit() {
    counter->text = Format("{0}/{1}", StringUtil::GetUtf16Length(uiInput->value), maxLength);
}

void StringInputWidget::OnClickOkay() {
    if (!IsExpanded()) return;
    // Empty text skips the filter and still counts as Yes.
    if (uiInput->value.empty()) return OnClickYes();
    auto onChecked = [SELF](int64_t code, std::string text) {
        // The popup may have begun to close while the filter was running.
        if (!IsExpanded() || StringUtil::AlertIfForbiddenWords(code)) return;
        uiInput->Set(text); // the player may have typed more since
        OnClickYes();
    };
    StartUnlessRunning(filtering, StringUtil::FilterText(uiInput->value, onChecked, /*isStop=*/true));
}
