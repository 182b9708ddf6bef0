// Seven days of a grown town: each has something to do and to win, and nothing piles up, runs dry or gets in the way.
#include "features/guild/support/guild_support_view.h"
#include "features/shops/road_shop/sellby_npc_slot.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/attendance.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/guild_race.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/road_shop.h"
#include "protocol/table.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"
#include "state/orders/board_order_data.h"
#include "state/orders/raft_data.h"
#include "state/production/farm_data.h"
#include "state/town/town_data.h"
#include "time_zone.h"
#include "world/deliveries/order_board.h"

namespace {
// Plays a town through its screens day after day, with one day counter that the activities share.
// The test at the end runs the activities in a fixed order, each through Do, which closes the
// screens and waits for calm, or through Win, which also compares Wealth before and after. Days
// depend on each other: the seeds sown and the goods offered on one day are what the next day
// harvests and collects money for. NextMorning links them by moving the clock, refilling goods and
// logging in again.
class WeekPlay : public PlayTest {
protected:
    const TimeZone greenwich{0}; // elsewhere, the race is on other days, and the guild may win nothing
    using Kind = IdentifierType;

    // Does one of the day's activities and closes its screens.
    void Do(const std::string& what, Action<> play) {
        try {
            play();
            LeaveScreens();
            Play(2); // until everything has landed
            WaitUntilCalm();
        } catch (const Stuck& reason) {
            // The same activity runs on several days, so the bare reason wouldn't tell which run
            // got stuck.
            throw Stuck(Format("On day {0} {1} is blocked.\n", day, what) + reason.what());
        }
    }

    // Does an activity that must bring something: money, experience, tickets or goods.
    void Win(const std::string& what, Action<> play) {
        const int64_t before = Wealth();
        const double began = Time::unscaled;
        Do(what, play);
        EXPECT_GT(Wealth(), before) << what << " has brought nothing on day " << day;
        // Any value of the variable turns the trace on, even an empty one.
        if (std::getenv("WEEK_TRACE"))
            std::printf("day %d, %s: %+lld in %.0f s\n", day, what.c_str(), (long long)(Wealth() - before),
                Time::unscaled - began);
    }

    void Calendar() {
        int dayOfCalendar = 0; // a new month starts at day 1
        // The service's rules give the number, because the calendar's day and the test's day can
        // differ. The label below is built from it.
        service->ActAs(player, player, [&] { dayOfCalendar = Rules::Me().AvatarAttendanceBasic->CanAttendDayNo; });
        Choose("Main HUD Widget/LoginEvent");
        Choose(Beside(Labelled(Format("Day {0}", dayOfCalendar)), "Icon"));
    }

    // Expects ripe crops and leaves the plots sown, so each harvest after the first day relies on
    // the sowing of the day before.
    void Fields() {
        const Spot first = Plots().front();
        Tap(first);
        Drag(ActionButtonID::FarmHarvest, Plots());
        WaitFor(UIState::Normal);
        // The second tap must find the plots already empty, or it wouldn't offer the seeds.
        WaitUntilCalm();
        Tap(first);
        Drag("Crop Seed Widget/Grid/0", Plots());
        WaitFor(UIState::Normal);
    }

    void Orders() {
        auto order = BoardOrderData::Mine()->GetDeliverableOrder(Data().MyAvatar);
        // GiveUp must not return, since the order is dereferenced right after it.
        if (!order) GiveUp("Nothing on the board can be delivered");
        Choose(Thing(Kind::OrderBoard));
        Spot deliver = Format("Board Order Widget/{0}/Deliver", order->SlotNo).c_str();
        ScrollTo(deliver, "Board Order Widget");
        Tap(deliver);
        WaitFor(UIState::Normal);
        // The last step taps the balloon, so its flight has to be over first.
        WaitUntil("the balloon is back", [] { return !OrderBoard::OfTown()->IsBalloonFlying(); });
        Choose(Thing(Kind::HotAirBallon));
    }

    void Raft() {
        Choose(Thing(Kind::SlotBuilding));
        // A line without this button is passed over. Each is looked up only at its turn, as the
        // choice before may have changed the screen.
        for (auto* line : {"Raft Widget/L1/Button-Now", "Raft Widget/L2/Button-Now", "Raft Widget/L3/Button-Now"})
            if (Spot(line).Object()) Choose(line);
        Tap("Raft Widget/Button");
        WaitUntilCalm();
        if (Spot("Raft Widget/Confirm/Send").Object()) Choose("Raft Widget/Confirm/Send");
    }

    void CollectFromStall() {
        Choose(Thing(Kind::RoadShop));
        Choose("RoadShop Widget/List/0/Buyer");
    }
    // Uses the same first slot as CollectFromStall, so the earlier sale has to be collected before
    // this runs.
    void OfferAtStall() {
        Choose(Thing(Kind::RoadShop));
        Choose("RoadShop Widget/List/0/Frame");
        Choose(Spot("the first goods", []() -> Ptr<SceneObject> {
            auto list = Spot("RoadShopSell Widget/List").Object();
            auto cell = list ? list->GetInChildren<SellbyNpcSlot>(/*activeOnly=*/true) : nullptr;
            return cell ? cell->Find("Child") : nullptr;
        }));
        Choose("RoadShopSell Widget/Ok");
    }

    // Both loops look for the next thing anew and stop when none is left, so each turn has to take
    // one off the street. With nothing there at all, Wealth stays the same and Win reports the
    // day.
    void Letters() {
        while (Thing(Kind::Letter).Object()) {
            Choose(Thing(Kind::Letter));
            Choose("Letter Widget/Delete");
            if (Spot yes = Labelled("Yes"); yes.Object()) Choose(yes);
        }
        while (Thing(Kind::DailyGift).Object()) {
            Choose(Thing(Kind::DailyGift)); // maybe a long way off
            Choose("Daily Gift Widget/Take");
        }
    }

    // Checks experience by itself, because Wealth also counts the goods given away: 3 goods given
    // for 2 experience would lower it by 1.
    void Guild() {
        const int64_t before = MyAvatar().Stat->FxExp;
        Choose(Thing(Kind::GuildHouse));
        Choose(Labelled("Support"));
        Choose(Spot("a wish for goods that the player has", []() -> Ptr<SceneObject> {
            auto screen = Spot("Guild Widget").Object();
            if (!screen) return nullptr;
            for (auto& wish : screen->GetAllInChildren<GuildSupportSlot>(/*activeOnly=*/true))
                if (wish->Find("MyCount")->Get<TextLabel>()->text != "You have 0") return wish->Find("Give");
            return nullptr;
        }));
        EXPECT_GT(MyAvatar().Stat->FxExp, before) << "for the goods given on day " << day;
    }

    // One day, an order brings the guild points. The next day, the race's prizes can be collected.
    void Race() {
        // These spots are only described here; whether they are on the screen is asked later,
        // after the port has been opened.
        const Spot chests = "Guild Race Reward Widget/Collect", prize = "Guild Race Widget/Result/Receive";
        Choose(Thing(Kind::GuildRaceLandingPort));
        Play(2);
        if (chests.Object()) Choose(chests);
        Play(3);
        // Three cases: prizes to collect, a pause between races, in which there is nothing to do,
        // or a race that is on and needs an order.
        if (prize.Object()) {
            Choose(prize);
            ++prizes;
        } else if (!IsTextShown("The next race begins in"))
            FulfilRaceOrder();
    }
    void FulfilRaceOrder() {
        if (Spot open = Labelled("Open the race"); open.Object()) Choose(open);
        // Read before the order is taken, as the wait at the end needs a higher score than this
        // one.
        const int score = MyAvatar().GuildRace->RaceData->Score;
        Choose("Guild Race Widget/Orders/Boxes/View/Grid/0");
        Choose(Labelled("Take it"));
        Choose(Labelled("Yes"));
        LeaveScreens();
        auto task = MyAvatar().AvatarGuildRaceOrder->GetActiveTaskOrder();
        if (!task) GiveUp("The order hasn't been taken");
        // The deed is announced to the rules with the order's own parameters instead of being
        // played, so whichever order comes first in the grid will do.
        service->ActAs(player, player, [order = Row<Blueprint::GuildRaceOrder>(task->OrderRef)] {
            Rules::AnnounceDeed(order->Action, order->ActionParam1, int(order->ActionParam2));
        });
        Play(1);
        Choose(Thing(Kind::GuildRaceLandingPort));
        WaitUntil("the guild has its points", [=] { return MyAvatar().GuildRace->RaceData->Score > score; });
    }

    void Missions() {
        Choose("Main HUD Widget/MissionCenter");
        Choose(Beside(Labelled("Good morning!"), "Collect"));
    }

    // After the login, the player should see the town, not a series of screens to close.
    void NextMorning() {
        // The clock and the stock change before the login, so that the player comes back to both.
        SkipTime(Days(1));
        RunOnService(MakeWhatHasGone);
        LogInAgain();
        int screens = 0;
        for (; State() != UIState::Normal; ++screens) {
            Back();
            WaitUntilCalm();
        }
        EXPECT_LE(screens, 2) << "open by themselves on day " << day + 1;
    }

    void LookForHeaps() {
        constexpr size_t manyOnTheStreet = 8;
        // The three kinds share one limit: 3 letters, 3 packages and 2 gifts pass, one more of any
        // kind fails.
        EXPECT_LE(Data().Letters.size() + Data().Packages.size() + Data().FriendGifts.size(), manyOnTheStreet)
            << "day " << day;
        for (auto& store : {MyAvatar().Stuff, MyAvatar().Seed})
            EXPECT_LT(store->TotalCount(), store->Capacity()) << "a store is full on day " << day;
    }

    int day = 1, prizes = 0;

private:
    static std::vector<Spot> Plots() {
        std::vector<Spot> plots;
        for (int no : {1, 2, 3, 4}) plots.push_back(InstanceID{Kind::Farm, no});
        return plots;
    }

    // Refills the goods that orders ask for. Factories and animals have tests of their own.
    static void MakeWhatHasGone() {
        // Tops up and never takes away: with 3 in stock 5 are added, with 10 the difference of -2
        // becomes 0.
        constexpr int usualStock = 8;
        for (auto [id, goods] : Table<Blueprint::Stuff>())
            if (goods->BoardOrder || goods->RaftOrder)
                Rules::GainEvenIfFull(id, std::max(0, usualStock - Rules::OwnedCount(Rules::Stock::Stuff, id)));
    }

    // Adds unlike things one for one, so only the direction of a change means much. An order that
    // takes 5 goods and pays 40 coins and 6 experience counts as 41.
    static int64_t Wealth() {
        auto& me = MyAvatar();
        int64_t sum = me.Money->Coin() + me.Money->Crystal() + me.Money->Heart() + me.Stat->FxExp;
        for (auto& [ref, ticket] : me.Ticket->Items) sum += ticket->Count;
        return sum + me.Stuff->TotalCount() + me.Seed->TotalCount();
    }
};
}

TEST_F(WeekPlay, EachDayOfAGrownTownHasSomethingToDoAndToWin) {
    StartGrown();
    LeaveScreens();
    for (; day <= 7; ++day) {
        if (day > 1) NextMorning();
        Win("the calendar", [&] { Calendar(); });
        Win("the street", [&] { Letters(); });
        Win("the fields", [&] { Fields(); });
        Win("the board", [&] { Orders(); });
        Win("the raft", [&] { Raft(); });
        Do("the guild", [&] { Guild(); });
        // Nothing has been offered before the first day, so there is no sale to collect yet.
        if (day > 1) Win("the stall", [&] { CollectFromStall(); });
        Do("the stall", [&] { OfferAtStall(); });
        Do("the race", [&] { Race(); });
        Win("the missions", [&] { Missions(); });
        CheckScreen(Format("day {0}", day));
        LookForHeaps();
    }
    // If orders and prizes took turns from day 1, prizes would come on days 2, 4 and 6. Asking for
    // two leaves room for a pause between races.
    EXPECT_GE(prizes, 2) << "of the race";
}
