#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/t_wait_sprite.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/popups/answer_popup.h"

class SystemResult;
enum class MessageType;

// A message that waits for the player. WidgetManager::SysMessagePopup shows it.
class SystemMessageWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "System Message Widget";
    NESTED_ENUM(ButtonType, Okay, YesNo)
    using MessageType = ::MessageType;
    using Result = QuestionResult;

    std::string text;
    ButtonType buttonType = ButtonType::Okay;
    float autoCloseInSec = 0;       // 0: never
    Ref<SystemResult> systemResult; // that it tells of; null: of none

    // `updateView` fills the view, with the two operations that follow.
    void SetCallback(Action<Ptr<SystemMessageWidget>> updateView, Action<Result> onResult);
    void SetMessageViewOnUpdateView(MessageType messageType, const std::string& message); // all types look alike
    void SetButtonTypeOnUpdateView(ButtonType buttons, float activateButtonInSec);        // 0: at once
    void SetOkayCaption(const std::string& id); // of the application's own texts, in place of "OK"

    bool CanAcceptMessage(const std::string& message) const; // it shows this one already
    void SetRedundantMessage();                              // the same message has come again: counts it
    void FinishExpansion() { OnExpanded(); }                 // at once
    void OnClickQAButton();
    void OnClickRepair();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ShowCount();

    Child<TextLabel> label{"Child/Message"}, count{"Child/Count"};
    Child<SceneObject> okay{"Child/B1"}, yesNo{"Child/B2"}, help{"Child/QA"};
    Child<TWaitSprite> okayWait{"Child/B1/Yes"}, yesWait{"Child/B2/Yes"};
    Child<TLocalizedString> okayCaption{"Child/B1/Yes/Label"};
    Action<Ptr<SystemMessageWidget>> updateViewCallack;
    int messageCount = 1;
};
