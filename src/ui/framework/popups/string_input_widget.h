#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/popups/answer_popup.h"

// Asks for a line of text that other players will read. OK doesn't close the popup if the text filter rejects the text.
// The callback gets the player's decision once, with the text at that moment.
//   WidgetManager::Instance().Show<StringInputWidget>([=](auto popup) {
//       popup->maxLength = 12;
//       popup->SetCallback([SELF](QuestionResult result, std::string text) { ... });
//   });
class StringInputWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "String Input Widget";
    using Result = QuestionResult;
    using OnResult = Action<Result, std::string>;

    std::string title, questionText, questionText2, defaultText; // empty: keeps the template's text
    int maxLength = 0;                                           // in UTF-16 code units

    void SetCallback(OnResult onResult);
    void OnSubmit(); // called when the text changes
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
