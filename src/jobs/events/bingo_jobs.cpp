/*
 * Applies bingo changes in list order to the player's card and tells the bingo screen about each
 * one. A change replaces the whole card or updates one box or one line, and tellScreen then sets
 * the card's update time before it calls the screen. A box or line number that isn't on the card
 * changes nothing there, yet the screen is still updated.
 */
#include "jobs/events/bingo_jobs.h"
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "engine/time/local_clock.h"
#include "features/bingo/bingo_slots.h"
#include "features/bingo/bingo_widget.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/event.h"
#include "protocol/list_search.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/bingo_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

static void LogCompletion(const BingoBox& box) {
    if (box.BoxState == BingoBoxState::Closed) Analytics::OnBingoBoxCompleted(box.BoxNo, box.Action, box.GoalValue);
}

static void ChangeBox(BingoData& card, const BingoChangeBoxState& change) {
    auto box = FindBy(card.Boxes, &BingoBox::BoxNo, change.BoxNo);
    if (!box) return;
    box->Value = change.Value;
    box->BoxState = change.BoxState;
    // Must follow the assignments, because LogCompletion checks the box's new state.
    LogCompletion(*box);
}

Routine ApplyBingoChange(List<Ref<BingoChangeBase>> changes) {
    auto card = DataManager::Instance().MyAvatar->Bingo;
    auto tellScreen = [&](Action<Ptr<BingoWidget>> news) {
        card->UpdatedAt.SetAndNotify(LocalClock::Now());
        WidgetManager::Instance().TryWith<BingoWidget>(news);
    };
    for (auto& change : changes) {
        if (auto add = change->BingoChangeAdd) {
            card->SetData(add->NewBingo);
            // Boxes that are already Closed when the new card arrives are logged too.
            for (auto& box : card->Boxes) LogCompletion(*box);
            JobHelper::Push(NetworkHelper::SendMail); // the previous card's uncollected rewards arrive by mail
            WidgetManager::Instance().Hide(BingoTooltipWidget::Id); // it shows a box of the previous card
            tellScreen([](auto screen) { screen->UpdateView(); });
        } else if (auto box = change->BingoChangeBoxState) {
            ChangeBox(*card, *box);
            tellScreen([](auto screen) { screen->UpdateView(); });
        } else if (auto state = change->BingoChangeLineState) {
            if (auto line = FindBy(card->Lines, &BingoLine::LineNo, state->LineNo)) line->LineState = state->LineState;
            // The lambda holds its own copy of the line number. CheckCompleteLine comes last, so
            // it runs on a screen that has already been updated.
            tellScreen([no = state->LineNo](auto screen) {
                screen->UpdateView();
                screen->CheckCompleteLine(no);
            });
        }
    }
    co_return;
}
CHANGE_JOB(BingoChangeBase, ApplyBingoChange)
}
