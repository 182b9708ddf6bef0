#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/popups/answer_popup.h"

// Asks for a line of text that others will read: OK closes it only when the text filter has let the text pass. Its opener
// hears once what was decided, with the text as it stood then.
//   WidgetManager::Instance().Show<StringInputWidget>([=](auto popup) {
//       popup->maxLength = 12;
//       popup->SetCallback([SELF](QuestionResult result, std::string text) { ... });
//   });
class StringInputWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "String Input Widget";
    using Result = QuestionResult;
    using OnResult = Action<Result, std::string>;

    std::string title, questionText, questionText2, defaultText; // an empty one leaves what the template has
    int maxLength = 0;                                           // in 16-bit units

    void SetCallback(OnResult onResult);
    void OnSubmit(); // the text has changed
    void OnClickOkay();
    void OnNavigateBack() override { OnClickNo(); }

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Ptr<Running> filtering;
    Child<SceneObject> heading{"Child/Title"};
    Child<TextLabel> question{"Child/InputView/Text"}, question2{"Child/InputView/Text2"};
    Child<TextInput> uiInput{"Child/InputView/Input/Field"};
    Child<TextLabel> counter{"Child/InputView/Input/Field/Count"};
};
