/*
 * Checks what a row of an accumulation event shows: its gauge, its button or its stamp, then its
 * rewards and the crystal. The fixture puts the row from the Gallery template under the UI root,
 * and the test feeds it through UpdateSlot. The checks after the loop rely on what the last update
 * left in the row.
 */
#include "engine/ui/ui_root.h"
#include "features/events/money_accumulation_slot.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "records.h"
#include "screen_test.h"

namespace {
struct AccumulationSlotTest : ScreenTest {
    Ptr<MoneyAccumulationSlot> row =
        Instantiate(LoadTemplate("Gallery")->Named("AccumulationRow"), WidgetManager::Instance().GetUIRoot()->object)
            ->Get<MoneyAccumulationSlot>();
};

TEST_F(AccumulationSlotTest, AStepShowsItsGaugeItsButtonOrItsStamp) {
    auto event = New<Orvo::GoalItemEvent>();
    event->GoalItemEventAction = Blueprint::GoalItemEventAction::Fishing;
    auto step =
        MakeRecord<Orvo::GoalItemEventStep>("'GoalValue':10,'Heart':2,'Coin':5,'Ticket':[{'ItemRef':3000,'Count':1}]");
    // The button needs both canReward and a reached goal: 9 of 10 with canReward keeps the gauge,
    // and so does 12 of 10 without it.
    std::pair<MoneyAccumulationSlot::Progress, const char*> cases[] = {
        {{.value = 9, .canReward = true}, "Catch 10 fish, 9 / 10"},
        {{.value = 12}, "Catch 10 fish, 12 / 10"},
        {{.value = 10, .canReward = true}, "Catch 10 fish, button"},
        {{.value = 3, .completed = true}, ", done"},
    };
    int clicks = 0;
    for (auto [progress, expected] : cases) {
        row->UpdateSlot(*event, *step, [&] { ++clicks; }, progress);
        // Collects every part that is active, so two parts shown together fail the comparison too.
        std::string shown = TextOf(row->Find("Child/Text")) + ", ";
        if (row->Find("Child/Gage")->Active()) shown += TextOf(row->Find("Child/Gage/Rate"));
        if (row->Find("Child/Button")->Active()) shown += "button";
        if (row->Find("Child/Done")->Active()) shown += "done";
        EXPECT_EQ(shown, expected);
    }
    row->OnClickReward();
    // Each of the four updates passed a callback, but one click may reach only one of them.
    EXPECT_EQ(clicks, 1);
    // The order differs from the record's: tickets come first, then coins, then hearts.
    EXPECT_EQ(row->Find("Child/Grid")->Get<TItemGrid>()->items,
        (TItems{{TItemType::Ticket, 3000, 1}, TItem::Coins(5), TItem::Hearts(2)}));
    EXPECT_FALSE(row->Find("Child/Gage/Crystal")->ActiveSelf());
    row->UpdateSlot(*MakeRecord<Orvo::MoneyAchieveEventStep>("'GoalValue':10"), nullptr, {});
    EXPECT_TRUE(row->Find("Child/Gage/Crystal")->Active());
}
}
