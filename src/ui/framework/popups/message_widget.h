#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/answer_popup.h"

class TWidgetTitle;

// The common message box: a notice with one button, or a question with two. Its opener hears the answer once: Yes (also
// of the single button) or No at the press, or else Cancel when the box has closed, as by the back key or the next box.
//   MessageWidget::Ask(title, text, [SELF](MessageWidget::Result answer) { ... });
class MessageWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "Message Widget";
    using Result = QuestionResult;
    using Filler = Action<Ptr<MessageWidget>>;
    enum class ButtonType { Okay, YesNo };

    // Both over a backscreen. An empty title leaves it out.
    static void Tell(std::string title, std::string message, QuestionResultCallback onResult = nullptr);
    static void Ask(std::string title, std::string question, QuestionResultCallback onResult);

    // For openers that lay it out themselves, in the frame in which they show it.
    void SetCallback(Filler updateViewCallack, QuestionResultCallback onResult);
    void SetUIStateMode() { uiStateMode = true; } // it is the screen of a UI state: closing it leaves that state

    // For the filler.
    void ShowBackscreen() { showBackscreen = true; }
    void SetTitleOnUpdateView(const std::string& title);
    void SetMessageViewOnUpdateView(const std::string& message, TextLabel::Align alignment = TextLabel::Align::Center);
    void SetButtonTypeOnUpdateView(ButtonType buttonType);

    void OnNavigateBack() override { Dismiss(); }

protected:
    void OnUpdateView() override;
    void OnBeginExpand() override;
    void OnBeginShrink() override;
    void Dismiss() override;

private:
    static void Open(std::string title, std::string message, ButtonType buttons, QuestionResultCallback onResult);

    Child<SceneObject> title{"DRT/Title"}, messageView{"DRT/V1"}, oneButton{"DRT/B1"}, twoButtons{"DRT/B2"};
    Child<TextLabel> text{"DRT/V1/Text"};
    Filler updateViewCallack;
    bool showBackscreen = false;
    bool uiStateMode = false;
};
