/*
 * Checks a daily offer of seven turns on its last two days: the number of days left, and the hint
 * at a next reward, which must be gone on day 7. Each pass joins the offer with a fresh record of
 * the player's progress and hands the result to the same page.
 */
#include "core/game/server_clock.h"
#include "engine/ui/ui_root.h"
#include "features/events/sale_event_pages.h"
#include "protocol/event.h"
#include "records.h"
#include "screen_test.h"
#include "state/events/item_event_data.h"

namespace {
TEST_F(ScreenTest, TheLastDayOfADailyOfferAnnouncesNoFurtherOne) {
    auto events = Instantiate(LoadTemplate("Login Event Widget"), WidgetManager::Instance().GetUIRoot()->object);
    auto page = events->Find("Child/Pages/Period")->Get<PeriodItemEventView>();
    page->object->SetActive(true);
    auto offer = MakeRecord<Orvo::PeriodItemEvent>("'CoolTime':1440,'TurnQty':7,'Crystal':8");
    offer->EndAt = ServerClock->Now() + Days(30);
    for (int day : {6, 7}) {
        auto mine = MakeRecord<Orvo::AvatarPeriodItemEvent>("'LastRewardTurn':" + std::to_string(day));
        // For day 6 the turns began 5.5 days ago, so the present lies mid-day, clear of either
        // change of day.
        mine->TurnStartAt = ServerClock->Now() - Days(day - 0.5);
        page->UpdateView(PeriodItemEventData::Get(offer, mine));
        EXPECT_EQ(TextOf(page->object->Find("Reward/Remain")), "Days left: " + std::to_string(7 - day));
        EXPECT_EQ(page->object->Find("Reward/Next")->ActiveSelf(), day == 6);
    }
}
}
