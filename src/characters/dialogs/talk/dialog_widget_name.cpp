/*
 * Lets the player enter a name in the middle of a dialog and holds the text back until the server
 * accepts it. InputName opens the box; a touch that would continue the dialog goes to OnInputEnd
 * instead, which checks the name, has it confirmed and submits it. The continuation travels
 * through all these steps and runs only on success.
 */
#include "characters/dialogs/talk/dialog_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "engine/object/text_marks.h"
#include "engine/ui/ui_touches.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "requests/avatar/profile_requests.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"

void DialogWidget::InputName() {
    isInputMode = true;
    nameBox->SetActive(true);
    // While a request is pending, the page buttons disappear, so the dialog can't go on.
    // UpdateButton brings back the right ones.
    requests->Lock.Subscribe(this, [this](bool waits) { waits ? pageButtons->SetActive(false) : UpdateButton(); });
    nameCount->SetActive(false);
    nameInput->defaultText = StringUtil::GetUIString("Tutorial_ClickHere");
    nameInput->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMax);
    nameInput->selectsAllOnFocus = false;
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(nameInput->object);
    // Ignores taps at first, because the player may still be tapping to speed up the conversation.
    for (auto& part : std::initializer_list<Ptr<SceneObject>>{frame->object, anywhere, nextButton, endButton})
        UITouches->IgnoreClicksUntilCalm(part, /*pause=*/0.5);
}

void DialogWidget::OnInput() {
    nameCount->SetActive(true);
    // Counts UTF-16 units, like the minimum check in OnInputEnd, so an emoji outside the basic
    // plane counts as 2.
    nameCount->text = Format("{0}/{1}", StringUtil::GetUtf16Length(nameInput->value), nameInput->characterLimit);
    WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
}

void DialogWidget::OnInputEnd(Action<> goOn) {
    auto& widgets = WidgetManager::Instance();
    // The trimmed name is both checked and submitted; spaces at its ends neither count nor get
    // sent.
    std::string name(Trimmed(nameInput->value));
    int shortest = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMin);
    if (name.empty() || StringUtil::GetUtf16Length(name) < shortest)
        return widgets.AlertWithString(AlertMessageType::Prohibition, EngineUtil::GetNameLengthHint());
    if (name.find("  ") != name.npos) return widgets.Alert(AlertMessageType::Prohibition, "Alert_NickNamePattern");
    // A further touch must not open a second question over the first.
    if (!widgets.IsActive(QuestionWidget::Id)) AskToConfirmName(name, goOn);
}

void DialogWidget::AskToConfirmName(std::string name, Action<> goOn) {
    nameInput->RemoveFocus();
    auto question = WidgetManager::Instance().Show<QuestionWidget>();
    // Escaped so that brackets in the name appear as typed instead of acting as markup.
    question->questionText = StringUtil::GetUIString("Question_NameSubmit", EscapeMarkup(name));
    question->questionText2 = StringUtil::GetUIString("Question_NameSubmit2");
    question->textAlignment = TextLabel::Align::Left;
    question->resultCallback = [self = Ptr(this), name, goOn](QuestionResult result) {
        // The window may be gone when the answer comes. After any answer but yes, the box stays
        // open for another try.
        if (self && result == QuestionResult::Yes) self->SubmitName(name, goOn);
    };
}

void DialogWidget::SubmitName(std::string name, Action<> goOn) {
    if (!requests->TryLock()) return;
    NetworkHelper::SendAvatarNicknameChange(name)->Unlock(requests)->OnSuccess(object, [SELF, goOn] {
        // Must come before goOn, which calls OnClickNext or OnClickEnd again; in input mode, they
        // would ask for the name once more.
        EndInput();
        goOn();
    });
}

void DialogWidget::EndInput() {
    isInputMode = false;
    nameBox->SetActive(false);
    WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
}
