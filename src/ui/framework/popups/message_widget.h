#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/answer_popup.h"

class TWidgetTitle;

// The usual message box: a notice with one button, or a question with two. The code that opens it gets one answer. The
// buttons answer Yes or No, and a single button answers Yes. If the back key, the next box or anything else closes the
// box, the answer is Cancel.
//   MessageWidget::Ask(title, text, [SELF](MessageWidget::Result answer) { ... });
class MessageWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "Message Widget";
    using Result = QuestionResult;
    using Filler = Action<Ptr<MessageWidget>>;
    enum class ButtonType { Okay, YesNo, RedYesNo };

    // Tell and Ask show the box in front of a backscreen. An empty title isn't shown.
    static void Tell(std::string title, std::string message, QuestionResultCallback onResult = nullptr);
    static void Ask(std::string title, std::string question, QuestionResultCallback onResult);
    // Like Ask, but "Yes" is red, because the player then loses something.
    static void AskToDestroy(std::string title, std::string question, QuestionResultCallback onResult);

    // Sets the function that fills the box. Use this instead of Tell or Ask, in the same frame as Show.
    void SetCallback(Filler updateViewCallack, QuestionResultCallback onResult);
    void SetUIStateMode() { uiStateMode = true; } // the box is the screen of a UI state: closing it leaves that state

    // `updateViewCallack` fills the box with these functions:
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

    Child<SceneObject> title{"DRT/Title"}, emblem{"DRT/Emblem"}, emblemWithoutTitle{"DRT/Middle"};
    Child<SceneObject> messageView{"DRT/V1"}, oneButton{"DRT/B1"}, twoButtons{"DRT/B2"};
    Child<TextLabel> text{"DRT/V1/Text"};
    Child<SpriteView> yes{"DRT/B2/Yes"};
    Filler updateViewCallack;
    bool showBackscreen = false;
    bool uiStateMode = false;
};
