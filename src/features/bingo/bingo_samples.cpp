/*
 * Fills the player's bingo data with a made-up card and opens the bingo screen on it. One function
 * builds the card from the number of collected boxes, so two samples can show a card in progress
 * and a finished one. A third sample opens the tooltip alone, with a single box and no card behind
 * it.
 */
#include "core/game/server_clock.h"
#include "features/bingo/bingo_slots.h"
#include "features/bingo/bingo_widget.h"
#include "protocol/event.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/bingo_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

using Orvo::BingoBoxState;

// Opens a card with `done` collected boxes. The rewards of the next box and of all complete rows are ready to collect.
// If `done` is 9, everything has been collected.
static void ShowSampleCard(int done) {
    auto card = New<Orvo::Bingo>();
    card->ExpireAt = ServerClock->Now() + Hours(20);
    card->BoxList = New<List<Ref<Orvo::BingoBox>>>();
    card->LineList = New<List<Ref<Orvo::BingoLine>>>();
    for (int no = 1; no <= 9; ++no) {
        auto box = New<Orvo::BingoBox>();
        box->BoxNo = int16_t(no);
        box->Action = Blueprint::BingoAction(no);
        box->GoalValue = box->Value = 10;
        box->RewardCoin = 75;
        box->RewardExp = 12;
        // With `done` = 4, boxes 1 to 4 are Rewarded, box 5 is Closed and boxes 6 to 9 are Opened.
        // With 9, no box number equals 10, so none is Closed.
        box->BoxState = no <= done       ? BingoBoxState::Rewarded
                        : no == done + 1 ? BingoBoxState::Closed
                                         : BingoBoxState::Opened;
        // Boxes after the Closed one stay below the goal of 10: for `done` = 4, boxes 6 to 9 get
        // the values 4 to 7.
        if (no > done + 1) box->Value = no - 2;
        card->BoxList.push_back(box);
    }
    for (int no = 1; no <= 8; ++no) {
        auto line = New<Orvo::BingoLine>();
        line->LineNo = int16_t(no);
        line->RewardType = no == 8 ? Blueprint::BingoLineRewardType::Stuff : Blueprint::BingoLineRewardType(1 + no % 2);
        line->RewardCountOrID = no == 8 ? SampleThings::Plank : no % 2 ? 1 : 200;
        line->LineState = done == 9        ? BingoBoxState::Rewarded
                          : no * 3 <= done ? BingoBoxState::Closed
                                           : BingoBoxState::Opened;
        card->LineList.push_back(line);
    }
    // The data must be set before the screen opens, because BingoWidget reads its boxes and lines
    // from there.
    DataManager::Instance().MyAvatar->Bingo->SetData(card);
    UIManager::Instance().ChangeToGUIView<BingoWidget>(GUIViewOption::HUD);
}

SAMPLE("Bingo Widget") { ShowSampleCard(/*done=*/4); }
SAMPLE("Bingo Widget: all done") { ShowSampleCard(/*done=*/9); }

SAMPLE("Bingo Tooltip Widget") {
    auto box = New<Orvo::BingoBox>();
    box->Action = Blueprint::BingoAction::FarmCropCollect;
    box->Value = 7;
    box->GoalValue = 24;
    box->RewardCoin = 75;
    box->RewardExp = 12;
    WidgetManager::Instance().Show<BingoTooltipWidget>()->UpdateView(
        box, SampleThings::ShowSlot(TItem::Coins(1), {200, 60, 0}), nullptr);
}
