/*
 * Shows a message with one button or a yes/no pair, and counts repeats of the same message.
 * OnUpdateView resets the count and the clock, from which OnUpdateState measures both the buttons'
 * waiting time and the automatic closing.
 */
#include "ui/framework/widgets/system_message_widget.h"
#include "core/game/game_manager.h"
#include "engine/app/preferences.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "foundation/number_extensions.h"
#include "foundation/scene_helper.h"
#include "platform/publisher/zentro_adapter.h"
#include "ui/framework/components/t_wait_sprite.h"

COMPONENT(SystemMessageWidget, AnswerPopup, (), (OnClickQAButton, OnClickRepair, OnNavigateBack))

bool SystemMessageWidget::CanAcceptMessage(const std::string& message) const {
    // A popup that is closing can't take a repeat, because the player would no longer see the
    // count.
    return (State() == Expanded || State() == ExpandProgress) && text == message;
}

void SystemMessageWidget::SetRedundantMessage() {
    ++messageCount;
    ShowCount();
}

void SystemMessageWidget::ShowCount() {
    // The first showing counts as 1 and has no number, so the first number that the player sees is
    // #2.
    count->SetActive(messageCount > 1);
    count->text = "#" + ToNumberString(messageCount);
}

void SystemMessageWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    message->text = text;
    messageCount = 1;
    ShowCount();
    startTime = Time::now;
    help->SetActive(ZentroAdapter::IsHelpshiftAvailable());
    okay->SetActive(buttonType == ButtonType::Okay);
    yesNo->SetActive(buttonType == ButtonType::YesNo);
    waits = activateButtonInSec > 0;
    // OnUpdateState picks the sprite by the same condition. The two must agree, or the wrong one
    // would be stopped.
    if (waits) (buttonType == ButtonType::Okay ? okayWait : yesWait)->Play();
}

void SystemMessageWidget::OnUpdateState() {
    AnswerPopup::OnUpdateState();
    double shown = Time::now - startTime;
    if (waits && shown >= activateButtonInSec) {
        // Cleared so that Stop runs once and not on each later update.
        waits = false;
        (buttonType == ButtonType::Okay ? okayWait : yesWait)->Stop();
    }
    // With 0 or less, the popup stays until something else closes it.
    if (autoCloseInSec > 0 && shown >= autoCloseInSec) Hide();
}

void SystemMessageWidget::OnBeginShrink() {
    AnswerPopup::OnBeginShrink();
    ZentroAdapter::RequestUnreadMessagesCount();
}

void SystemMessageWidget::OnClickQAButton() {
    if (IsExpanded()) ZentroAdapter::OpenConversation();
}

// Settings on this device may be what is wrong: the game begins anew without them. Nobody is told what the player decided.
void SystemMessageWidget::OnClickRepair() {
    DestroyNow(object);
    Preferences::DeleteAll();
    GameManager->EntryMeta = nullptr;
    SceneHelper::BackToFrontendMenu();
}
