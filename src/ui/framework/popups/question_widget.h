#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/answer_popup.h"

// A question with Yes and No, or a notice with only OK, in front of all screens:
//   WidgetManager::Instance().Show<QuestionWidget>([=](auto question) {
//       question->questionText = text;
//       question->resultCallback = [SELF](QuestionResult result) { ... };
//   });
class QuestionWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "Question Widget";

    // Calls `onYes` if the answer is Yes. The question closes if its screen is destroyed.
    static void Ask(Ptr<SceneObject> screen, std::string text, Action<> onYes);
    // Like Ask, but "Yes" is red, because the player then loses something.
    static void AskToDestroy(Ptr<SceneObject> screen, std::string text, Action<> onYes);

    std::string questionText, questionText2;
    TextLabel::Align textAlignment = TextLabel::Align::Center, textAlignment2 = TextLabel::Align::Center;
    bool oneButtonMode = false;
    bool applicationQuit = false; // asks whether to quit the game, so the back key works even in tutorials

    void OnNavigateBack() override { OnClickNo(); }

protected:
    void OnSetupView() override;
    void OnBeginExpand() override;
    void OnUpdateView() override;
    bool ShouldClose() const override { return belongsToScreen && !screen; }

private:
    static void Open(Ptr<SceneObject> screen, std::string text, Action<> onYes, bool destroys);

    Ptr<SceneObject> nextScreen, screen; // the screens of the next question and of the current one
    bool belongsToScreen = false;
    bool nextDestroys = false; // the next question gets a red "Yes"
    Child<SpriteView> yes{"Child/Buttons/Yes"};
    Child<SceneObject> no{"Child/Buttons/No"}, okay{"Child/Buttons/Okay"};
    Child<TextLabel> text{"Child/Text", optional}, text2{"Child/Text2", optional};
};
