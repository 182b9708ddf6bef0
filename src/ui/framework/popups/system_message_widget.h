#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/t_wait_sprite.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/popups/answer_popup.h"

class SystemResult;
enum class MessageType;

// A message that the player must confirm. WidgetManager::SysMessagePopup shows it.
class SystemMessageWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "System Message Widget";
    NESTED_ENUM(ButtonType, Okay, YesNo)
    using MessageType = ::MessageType;
    using Result = QuestionResult;

    std::string text;
    ButtonType buttonType = ButtonType::Okay;
    float autoCloseInSec = 0;       // 0: never
    Ref<SystemResult> systemResult; // the result that the message reports; null: none

    // `updateView` fills the view, using the next two functions.
    void SetCallback(Action<Ptr<SystemMessageWidget>> updateView, Action<Result> onResult);
    // Shows the message. `messageType` has no effect, because all types look alike.
    void SetMessageViewOnUpdateView(MessageType messageType, const std::string& message);
    // Shows these buttons. "OK" or "Yes" can only be pressed after `activateButtonInSec` seconds.
    void SetButtonTypeOnUpdateView(ButtonType buttons, float activateButtonInSec);
    void SetOkayCaption(const std::string& id); // replaces "OK" with one of the application's own strings

    // Returns true if the widget is showing the same text. In that case, just call SetRedundantMessage, which counts
    // the repetitions.
    bool CanAcceptMessage(const std::string& message) const;
    void SetRedundantMessage();
    void FinishExpansion() { OnExpanded(); } // ends the opening animation immediately
    void OnClickQAButton();
    void OnClickRepair();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ShowMessageCount();

    Child<TextLabel> label{"Child/Message"}, count{"Child/Count"};
    Child<SceneObject> okay{"Child/B1"}, yesNo{"Child/B2"}, help{"Child/QA"};
    Child<TWaitSprite> okayWait{"Child/B1/Yes"}, yesWait{"Child/B2/Yes"};
    Child<TLocalizedString> okayCaption{"Child/B1/Yes/Label"};
    Action<Ptr<SystemMessageWidget>> updateViewCallack;
    int messageCount = 1;
};
