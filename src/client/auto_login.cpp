/*
 * Brings a login to its end frame by frame: each Update answers what blocks the way, looks for a
 * system message, and then checks for success or for too long a silence. Steps that end are
 * reported through the subscription made in the constructor, and each restarts the wait by setting
 * lastStepAt. Success takes two stages, first a visible town and then TownLoadFinished. Either
 * outcome sets isOver, and isLoggedIn decides the exit status.
 */
#include "client/auto_login.h"
#include "app/scenes/download_scene_main.h"
#include "app/startup/flow_step.h"
#include "core/game/game_manager.h"
#include "features/avatar/avatar_maker.h"
#include "features/download/download_screen.h"
#include "jobs/session/scene_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include <cstdio>

// The login counts as failed if no step ends within this time. It is longer than the timeout of a single download.
static constexpr double patienceInSec = 630;

AutoLogin::AutoLogin() {
    std::printf("%8s %8s  %s\n", "at", "took", "step");
    // The handler keeps a pointer to this object, so the subscription must not outlive it.
    EndedSteps().Subscribe(this, [this](const StepReport& step) {
        Print(step.failed ? step.name + " FAILED" : step.name, step.seconds);
        lastStep = step.name;
        // A failed step restarts the wait as well, because the login may still go on after it.
        lastStepAt = SecondsSinceStart();
    });
}

double AutoLogin::SecondsSinceStart() const {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - startedAt).count();
}

// The duration is given in seconds and printed in milliseconds: 1.25 becomes 1250 ms. The flush
// makes each line appear at once, even if the output goes to a file or a pipe.
void AutoLogin::Print(const std::string& step, double took) const {
    std::printf("%6.3f s %5.0f ms  %s\n", SecondsSinceStart(), took * 1000, step.c_str());
    std::fflush(stdout);
}

static bool IsCurtainUp() { return !SceneHelper::FindSceneTransition(); }

static void TapToContinue() {
    if (auto question = WidgetManager::Instance().Get<QuestionWidget>()) question->OnClickYes();
    // A question is answered even behind the curtain, but the buttons of a scene are pressed only
    // once the curtain is gone. This runs on every frame, so finding nothing to press is the
    // normal case.
    if (!GameManager->SceneMain || !IsCurtainUp()) return;
    auto scene = GameManager->SceneMain->object;
    if (auto maker = scene->GetInChildren<AvatarMaker>()) maker->OnClickGameStart();
    if (auto download = scene->Get<DownloadSceneMain>())
        if (download->downloadScreen->Find("MiniGame/FinishGame")->Active()) download->FinishDownload();
}

// Closes the monthly calendar, which opens when the player arrives in their town. The journey to another town can't
// start while it is open.
static void CloseMonthlyCalendar() {
    auto& ui = UIManager::Instance();
    if (ui.IsInState({UIState::GUIView}) && IsCurtainUp()) ui.ChangeToBasicState();
}

void AutoLogin::Update(bool travelsOn) {
    TapToContinue();
    if (travelsOn) CloseMonthlyCalendar();
    HandleSystemMessage();
    // While the journey to another town is still ahead, the town on the screen doesn't count as
    // the destination. Once it counts, lastStepAt is set again, so the rest of the loading gets
    // the full patience: visible at 40 s, it may take until 670 s.
    if (!isTownShown && !travelsOn && GameManager->IsTownActive() && IsCurtainUp()) {
        Print("the town is visible", SecondsSinceStart() - lastStepAt);
        isTownShown = true;
        lastStepAt = SecondsSinceStart();
    }
    if (isTownShown && DataManager::Instance().TownLoadFinished)
        Succeed();
    else if (SecondsSinceStart() - lastStepAt > patienceInSec)
        GiveUp("no step has ended since " + (lastStep.empty() ? "the start. Is there a network?" : lastStep));
}

void AutoLogin::HandleSystemMessage() {
    auto message = WidgetManager::Instance().lastSysMessage;
    // A message in any other state is left alone and looked at again on the next frame.
    if (!message || message->State() != SystemMessageWidget::Expanded) return;
    // A message with Yes and No asks whether to update the client. After No, the login continues.
    bool offersToGoOn = message->buttonType == SystemMessageWidget::ButtonType::YesNo;
    if (offersToGoOn) return message->OnClickNo();
    auto result = message->systemResult;
    // Any message without Yes and No ends the login. The result code is put before the text only
    // if the message carries a result.
    GiveUp(result ? Name(result->ResultCode) + ": " + message->text : message->text);
}

void AutoLogin::Succeed() {
    auto me = DataManager::Instance().MyAvatar;
    Print("the player has arrived, at first by train", SecondsSinceStart() - lastStepAt);
    std::printf("Logged in as %s (%s) on shard %s\n", me->Nickname.Get().c_str(),
        DataHelper::ChangeLongToBase32(me->ID).c_str(), GameManager->Connection->ShardName.c_str());
    isOver = isLoggedIn = true;
}

void AutoLogin::GiveUp(const std::string& reason) {
    std::fprintf(stderr, "The login failed: %s\n", reason.c_str());
    isOver = true;
}
