// Calendars, missions, bingo, achievements, ladders, the season's tent and the world event.
#include "engine/render/flat/sprite_atlas.h"
#include "protocol/achievement.h"
#include "protocol/attendance.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/farm.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "services/rules/calendar.h"
#include "time_zone.h"
#include <chrono>
#include <set>

namespace Rules {
// Plays through days and weeks of a simulated service to check when rewards can be collected, how
// often, and what arrives by mail if nobody collects them. The fixture creates a service whose
// clock starts at a chosen noon. Tests then move the clock, send requests through Try, CollectOnce
// or Ask, and read or change the player's record with Mine and AtHome. The way of moving the clock
// matters: SleepUntilTomorrow logs in afterwards, but a bare Skip doesn't, and several rules
// concern just this difference. Other tests check the tables themselves, such as that events of
// one kind don't overlap.
class EventsRules : public RuleTest {
protected:
    // As a member with an initializer, the zone is set before the constructor's body calls
    // BeginOn.
    const TimeZone greenwich{0}; // so that days begin at midnight by the service's clock

    // Starts at noon on 2 January 2026. On this day, the challenge and the world event are about harvests.
    EventsRules() { BeginOn(std::chrono::year(2026) / 1 / 2); }
    // Replaces the service, so whatever happened in the old one is gone, including the player.
    // `settle` must therefore create a player before Enter logs in. Tests that need another date
    // or a beginner call this again at their start.
    void BeginOn(std::chrono::year_month_day date, Action<> settle = CreateGrownPlayer) {
        service = std::make_unique<GameService>(GameService::Options{.now = NoonOf(date)});
        AtHome(settle);
        Enter();
    }

    // Skips whole days, so the time of day stays the same, which is noon after BeginOn. The login
    // comes only at the end: with 14 days, the player has been away for 14 days, not there daily.
    void SleepUntilTomorrow(int days = 1) {
        service->Skip(Days(days));
        Enter();
    }
    // Returns the name of the result, so that a failed comparison shows which error came instead.
    template<class Request, class... Values> std::string Try(Values... values) {
        return ResultOf(Make<Request>(values...));
    }
    // Wraps the address of the record itself, so this is no copy. Loops over its lists first store
    // the Ref in a variable, which keeps it for the whole loop.
    Ref<AvatarBag> Mine() {
        Ref<AvatarBag> bag;
        AtHome([&] { bag = Ref<AvatarBag>(&Me()); });
        return bag;
    }
    size_t Mails() { return Mine()->AvatarMail->MailList.size(); }
    // Collects a reward and checks that this is possible only once, even after a new login.
    template<class Request, class... Values> void CollectOnce(Values... values) {
        EXPECT_EQ((Try<Request>(values...)), "Success");
        std::string after = State();
        EXPECT_NE((Try<Request>(values...)), "Success");
        EXPECT_EQ(State(), after) << "a rejected request changes nothing";
        // Callers must expect this login: what a login brings about, such as mail with overdue
        // rewards, has happened when CollectOnce returns. The state isn't compared afterwards,
        // since the login itself may change it.
        Enter();
        EXPECT_NE((Try<Request>(values...)), "Success");
    }
    // Clears the first plot, sows wheat, waits and collects. Returns the answer to the second
    // collection, which reports what this harvest counted for.
    Ref<FarmCropCollectAck> Harvest() { // one crop
        int plot = Enter()->TownBag->FarmList[0]->FarmNo;
        // Sowing takes one wheat from the stock, so one is added in case there is none.
        AtHome([] { Gain(wheat, 1); });
        auto collect = Make<FarmCropCollectReq>();
        auto sow = Make<FarmCropAddReq>();
        collect->FarmNoList.push_back(plot);
        sow->FarmNoList.push_back(plot);
        sow->CropRef = wheat;
        // The result is ignored, because the plot may be empty or not ripe.
        Ask(collect); // what already grows there
        EXPECT_EQ(ResultOf(sow), "Success");
        // Must be at least as long as wheat needs to grow, or the collection below fails.
        service->Skip(Minutes(10));
        return Ask<FarmCropCollectAck>(collect);
    }
    static constexpr int wheat = 20101;
    // Counts the action as if a harvest had done it, because it counts only if a response can report that.
    template<NamedEnum Action> void Do(Action action, int count, int64_t town = player) {
        // The player acts in `town`, so a neighbour's id turns the deed into help for others. The
        // deed is only announced: fields and stock stay as they are, and no requirements are
        // checked.
        service->ActAs(player, town, [=] {
            Turn::Current().response = New<FarmCropCollectAck>();
            AnnounceDeed(action, 0, count);
        });
    }
};

// ---- calendars

TEST_F(EventsRules, EachDayOfTheMonthIsCollectedOnce) {
    // The arguments are the month and the number of the reward. The number counts what this player
    // has collected, not the date: on 2 January, it is 1.
    CollectOnce<AttendanceBasicAttendReq>(1, 1);
    EXPECT_EQ(Try<AttendanceBasicAttendReq>(1, 2), "BadAttend") << "not before midnight";
    // From noon, this leads exactly to midnight. No login follows, so the new day must count for a
    // player who simply stays.
    service->Skip(Hours(12)); // without leaving the town
    CollectOnce<AttendanceBasicAttendReq>(1, 2);
    EXPECT_EQ(Try<AttendanceBasicAttendReq>(2, 3), "BadMonth");
}

TEST_F(EventsRules, TheCalendarOfAMonthLastsForThatMonth) {
    CollectOnce<AttendanceBasicAttendReq>(1, 1);
    AtHome([] { StoredMoment("LastSeenByCalendars") = {}; }); // older towns don't know when their owner was last there
    SleepUntilTomorrow();
    CollectOnce<AttendanceBasicAttendReq>(1, 2);
    // The erased moment must not look like a long absence, which would start the welcome for
    // returning players.
    EXPECT_FALSE(Mine()->AttendanceComebackEvent);
    // Leads from 3 January 2026 to 3 January 2027. The month has the same number as before, so the
    // calendar must also notice the year, or it would continue with day 3.
    SleepUntilTomorrow(365);
    CollectOnce<AttendanceBasicAttendReq>(1, 1);
}

TEST_F(EventsRules, ThreeMissedDaysOfAMonthCanBeBought) {
    // It is now 10 January and nothing has been collected, so there are enough missed days to buy.
    SleepUntilTomorrow(8);
    AtHome([] { Me().AvatarMoney->Crystal = 1000; });
    // Returns the crystals that the request cost. The reward itself may contain crystals, so the
    // result can be negative for a free day.
    auto buy = [&](int day) {
        int before = Mine()->AvatarMoney->Crystal;
        EXPECT_EQ(Try<AttendanceBasicExtraAttendReq>(1, day), "Success");
        return before - Mine()->AvatarMoney->Crystal;
    };
    EXPECT_LE(buy(1), 0) << "today's is free, even with this request";
    int first = buy(2), second = buy(3), third = buy(4);
    // Each further day costs at least as much as the one before, and the first isn't free.
    EXPECT_TRUE(0 < first && first <= second && second <= third);
    EXPECT_EQ(Try<AttendanceBasicExtraAttendReq>(1, 5), "UnderflowRemainExtraCount");
    SleepUntilTomorrow();
    // Days 1 to 4 were collected yesterday, so the free one of today is day 5.
    EXPECT_EQ(Try<AttendanceBasicAttendReq>(1, 5), "Success");
}

TEST_F(EventsRules, APlayerWhoStartsLateInAMonthHasMissedNothingBefore) {
    BeginOn(std::chrono::year(2026) / 1 / 20);
    AtHome([] { Me().AvatarMoney->Crystal = 1000; });
    // The gap between the last day that could have been collected and the last one that was. Only
    // these days can be bought.
    auto missedDays = [this] {
        auto mine = Mine()->AvatarAttendanceBasic;
        return mine->CanExtraAttendDayNo - mine->LastAttendDayNo;
    };
    CollectOnce<AttendanceBasicAttendReq>(1, 1);
    // The 19 days before the player's arrival don't count as missed.
    EXPECT_EQ(missedDays(), 0);
    EXPECT_EQ(Try<AttendanceBasicExtraAttendReq>(1, 2), "BadExtraAttend");
    SleepUntilTomorrow(3);
    CollectOnce<AttendanceBasicAttendReq>(1, 2);
    // It is the 23rd, and the 21st and 22nd were missed. Buying one of them leaves one, and the
    // free reward of the 24th doesn't change that, so the next check expects 1.
    EXPECT_EQ(missedDays(), 2);
    EXPECT_EQ(Try<AttendanceBasicExtraAttendReq>(1, 3), "Success");
    SleepUntilTomorrow();
    CollectOnce<AttendanceBasicAttendReq>(1, 4);
    EXPECT_EQ(missedDays(), 1);
    SleepUntilTomorrow(15); // the eighth of February
    CollectOnce<AttendanceBasicAttendReq>(2, 1);
    EXPECT_EQ(missedDays(), 7) << "from now on the month counts from its first day";
}

TEST_F(EventsRules, AFestivalRewardsEachDayAndTheWholeWeek) {
    BeginOn(std::chrono::year(2026) / 1 / 1);
    for (int day = 1; day <= 7; ++day, SleepUntilTomorrow()) {
        EXPECT_EQ(Try<AttendanceEventRewardReq>(1), "NotComplete");
        // The loop ends here before it claims the seventh day or sleeps. So the reward for the
        // week is refused once more on the last day, and is then unlocked by the claim below.
        if (day == 7) break;
        CollectOnce<AttendanceEventAttendReq>(1, day);
    }
    EXPECT_EQ(Try<AttendanceEventAttendReq>(1, 7), "Success");
    CollectOnce<AttendanceEventRewardReq>(1);
    SleepUntilTomorrow();
    EXPECT_EQ(Try<AttendanceEventAttendReq>(1, 1), "BadAttendanceEventRef") << "the next festival has begun";
    // Recognizes the mail by the crystals that the second festival gives for the whole week.
    auto hasMail = [&] {
        return bool(Find(Mine()->AvatarMail->MailList, &Mail::Crystal, Row<Blueprint::AttendanceEvent>(2)->Crystal));
    };
    // Each day is claimed, but the reward for the week isn't. No mail may come while the festival
    // still runs; the last step of the loop leads into the next festival.
    for (int day = 1; day <= 7; ++day, SleepUntilTomorrow()) {
        EXPECT_EQ(Try<AttendanceEventAttendReq>(2, day), "Success");
        EXPECT_FALSE(hasMail());
    }
    EXPECT_TRUE(hasMail()) << "a reward that wasn't collected arrives by mail";

    // The festivals follow each other in a circle, with ids from 1. With 5 rows, the one after 4
    // is 5, and the one after 5 is 1, because 5 % 5 + 1 = 1.
    auto after = [](int festival) { return festival % int(Table<Blueprint::AttendanceEvent>().size()) + 1; };
    // Uses Skip instead of a login, so the next festival's first claim has to deliver the overdue
    // reward. Its answer below must then tell the client about the mail.
    for (int day = 1; day <= 7; ++day, service->Skip(Days(1)))
        EXPECT_EQ(Try<AttendanceEventAttendReq>(after(2), day), "Success");
    auto changes = Ask<AttendanceEventAttendAck>(Make<AttendanceEventAttendReq>(after(after(2)), 1))->MailChangeList;
    ASSERT_EQ(changes.size(), 2u) << "the next reward is added to the unread mail, and the client is notified";
    // The client gets the change as a removal and an addition under the same number, in this
    // order. The mail is thus replaced, not doubled.
    EXPECT_EQ(changes[0]->MailChangeRemove->RemovedMailNoList[0], changes[1]->MailChangeAdd->NewMail->MailNo);
}

TEST_F(EventsRules, WhoeverComesDailyCompletesEachFestivalInAnyTimeZone) {
    for (int hoursEast : {-5, 8}) {
        const TimeZone there(hoursEast);
        BeginOn(std::chrono::year(2026) / 1 / 1);
        int festival = Mine()->AttendanceEvent->AttendanceEventRef, collected = 0;
        // A festival is checked when the next one has replaced it. The one that still runs after
        // the last day stays unchecked.
        for (int day = 0; day < 24; ++day) {
            auto me = Mine();
            if (std::exchange(festival, me->AttendanceEvent->AttendanceEventRef) != festival) {
                EXPECT_EQ(std::exchange(collected, 0), 7) << hoursEast << " hours east, day " << day;
            }
            // The comparison adds 1 for a success and 0 otherwise, so a refused claim is tried
            // again with the same number on the next visit.
            collected += Try<AttendanceEventAttendReq>(festival, collected + 1) == "Success";
            TimeSpan untilTomorrow;
            // The day's start depends on the time zone, so it is computed inside AtHome rather
            // than by adding 24 hours.
            AtHome([&] { untilTomorrow = StartOfDay(DayNo() + 1) - Now(); });
            // The visits are at 21:00 and 7:00 by turns, so 10 and 38 hours lie between them. A
            // rule that counted hours instead of calendar days would fail here.
            service->Skip(untilTomorrow + Hours(day % 2 ? 7 : 21)); // the player comes early and late by turns
            Enter();
        }
    }
}

TEST_F(EventsRules, ANewPlayerHasTenDaysForSevenRewards) {
    // A beginner is needed here, not the grown player whom BeginOn creates by default.
    BeginOn(std::chrono::year(2026) / 1 / 1, CreatePlayer);
    for (int day = 1; day <= 7; ++day, SleepUntilTomorrow()) CollectOnce<AttendanceStarterAttendReq>(1, day);
    CollectOnce<AttendanceStarterRewardReq>(1);
    // The loop ended on 8 January, so this is 11 January, ten days after the start, and the
    // calendar is gone.
    SleepUntilTomorrow(3);
    EXPECT_FALSE(Mine()->AvatarAttendanceStarter);
}

TEST_F(EventsRules, APlayerWhoReturnsAfterALongTimeIsWelcomed) {
    // An absence of 14 days is still normal, while the 15 days below count as long. The login
    // between them separates the two absences.
    SleepUntilTomorrow(14);
    EXPECT_FALSE(Mine()->AttendanceComebackEvent);
    EXPECT_EQ(Mine()->LoginFreq, LoginFreq::Normal);
    SleepUntilTomorrow(15);
    // A second login before the town has loaded, as after a lost connection, must not use up the
    // welcome.
    Enter();
    EXPECT_EQ(Mine()->LoginFreq, LoginFreq::Rarely) << "the player starts at home, even after a lost connection";
    Try<TownLoadFinishedReq>();
    EXPECT_EQ(Mine()->LoginFreq, LoginFreq::Normal) << "next time, the player starts in the last place";
    for (int day = 1; day <= 7; ++day, SleepUntilTomorrow()) CollectOnce<AttendanceComebackEventAttendReq>(1, day);
    CollectOnce<AttendanceComebackEventRewardReq>(1);
    // Twelve days after the return, the calendar for it has ended.
    SleepUntilTomorrow(5);
    EXPECT_FALSE(Mine()->AttendanceComebackEvent);
}

// Covers the ends of two years, one of them a leap year. Each row must be used.
TEST_F(EventsRules, OneEventOfEachKindRunsOnEachDay) {
    // The 400 days lead from 20 December 2027 to January 2029, through the whole leap year 2028.
    BeginOn(std::chrono::year(2027) / 12 / 20);
    std::set<int> festivals, challenges, crystalEvents, seasons, worldEvents;
    for (int i = 0; i < 400; ++i, SleepUntilTomorrow()) {
        auto me = Mine();
        // The end is exclusive, so at the moment when one event ends and the next begins, exactly
        // one runs. The lambda copies the present time and is therefore made anew for each day.
        auto runs = [now = service->Now()](auto& event) { return event.StartAt <= now && now < event.EndAt; };
        int day = me->AvatarAttendanceBasic->CanExtraAttendDayNo;
        ASSERT_TRUE(runs(*me->AttendanceEvent)) << i;
        ASSERT_TRUE(me->GoalAchieveEventList.size() == 1 && runs(*me->GoalAchieveEventList[0])) << i;
        ASSERT_TRUE(me->MoneyAchieveEventList.size() == 1 && runs(*me->MoneyAchieveEventList[0])) << i;
        // The list may contain seasons that don't run now, so the running ones are counted instead
        // of checking its size.
        ASSERT_EQ(std::ranges::count_if(me->SeasonShopEventList, [&](auto& season) { return runs(*season); }), 1) << i;
        // The world event is visible for longer than it runs: from its announcement until its
        // rewards expire. So `runs` doesn't fit here.
        ASSERT_TRUE(me->WorldActionEvent->ADStartAt <= service->Now()) << i;
        ASSERT_TRUE(service->Now() < me->WorldActionEvent->RewardExpireAt) << i;
        festivals.insert(me->AttendanceEvent->AttendanceEventRef);
        challenges.insert(me->GoalAchieveEventList[0]->GoalAchieveEventRef);
        crystalEvents.insert(me->MoneyAchieveEventList[0]->MoneyAchieveEventRef);
        seasons.insert(me->SeasonShopEventList[0]->SeasonShopEventRef);
        worldEvents.insert(me->WorldActionEvent->EventRef);
        // The number comes from the player's own record, so this also checks that what the service
        // offers can really be collected on each day.
        ASSERT_EQ(Try<AttendanceBasicAttendReq>(me->AttendanceBasic->Month, me->AvatarAttendanceBasic->CanAttendDayNo),
            "Success")
            << "day " << day << " of month " << me->AttendanceBasic->Month;
        // The loop starts on 20 December, so i = 12 is 1 January. After 31 days of January and 28
        // of February, i = 71 is 29 February 2028.
        bool isLeapDay = i == 12 + 31 + 28;
        ASSERT_TRUE(!isLeapDay || (me->AttendanceBasic->DayList.size() == 29 && day == 29));
    }
    // Equal sizes mean that each row had its turn at least once. A row that never runs would be
    // dead content.
    EXPECT_EQ(festivals.size(), Table<Blueprint::AttendanceEvent>().size());
    EXPECT_EQ(challenges.size(), Table<Blueprint::GoalAchieveEvent>().size());
    EXPECT_EQ(crystalEvents.size(), Table<Blueprint::MoneyAchieveEvent>().size());
    EXPECT_EQ(seasons.size(), Table<Blueprint::SeasonShopEvent>().size());
    EXPECT_EQ(worldEvents.size(), Table<Blueprint::WorldActionEvent>().size());
}

template<class Row> static void ExpectPosters() {
    // An empty table would pass the loop below without a single check.
    ASSERT_GT(Table<Row>().size(), 0u);
    for (auto [id, row] : Table<Row>()) {
        // The name of the picture belongs to the texts of a row rather than to the row itself, so
        // it may differ by language.
        const std::string poster = std::get<std::string>(GetField(*TextsOfRow(*row), "ImageUrl"));
        EXPECT_TRUE(gfx::Sprites->Find(poster)) << row->type().name << " " << id << " has no picture " << poster;
    }
}

TEST_F(EventsRules, EveryPosterThatAnnouncesAnEventExists) {
    AtHome([] {
        ExpectPosters<Blueprint::AttendanceEvent>();
        ExpectPosters<Blueprint::AttendanceComebackEvent>();
        ExpectPosters<Blueprint::AttendanceStarter>();
        ExpectPosters<Blueprint::MoneyAchieveEvent>();
        ExpectPosters<Blueprint::FlashItemEvent>();
    });
}

// Checks that no two rows run at the same time, because players would see only the first.
template<class Row>
static void ExpectTurns(DateTime Row::* startAt = &Row::StartAt, DateTime Row::* endAt = &Row::EndAt) {
    // Looks at each pair once: the comparison of the ids skips a row with itself and the same pair
    // in reverse. One row may begin at the very moment when the other ends.
    for (auto [id, row] : Table<Row>())
        for (auto [otherId, other] : Table<Row>())
            EXPECT_TRUE(otherId <= id || (*other).*startAt >= (*row).*endAt || (*row).*startAt >= (*other).*endAt)
                << row->type().name << " " << id << " and " << otherId << " overlap";
}

TEST_F(EventsRules, EventsOfOneKindTakeTurns) {
    ExpectTurns<Blueprint::AttendanceEvent>();
    ExpectTurns<Blueprint::GoalAchieveEvent>();
    ExpectTurns<Blueprint::GoalItemEvent>();
    ExpectTurns<Blueprint::MoneyAchieveEvent>();
    ExpectTurns<Blueprint::SeasonShopEvent>();
    // The whole span must be free, with the announcement before and the time for collecting after
    // the event, because the player's record holds one world event at a time.
    ExpectTurns(&Blueprint::WorldActionEvent::ADStartAt, &Blueprint::WorldActionEvent::RewardExpireAt);
}

template<class Row> static void ExpectOneRewardEach() {
    for (auto [id, row] : Table<Row>()) {
        // Each comparison adds 0 or 1, so it counts the kinds of reward, not their amounts: 500
        // coins are one reward, but 100 coins with 1 crystal are two.
        int rewards = (row->Coin > 0) + (row->Crystal > 0) + (row->Heart > 0);
        for (auto& item : {row->Stuff, row->Equipment, row->Furniture, row->Artifact, row->Ticket})
            rewards += bool(item);
        // Only some of the row types have this field. The check is made at compile time, so the
        // others compile without it.
        if constexpr (requires { row->HeadImageFrame; }) rewards += bool(row->HeadImageFrame);
        EXPECT_EQ(rewards, 1) << row->type().name << " " << id << ": the calendar shows one for each day";
    }
}

TEST_F(EventsRules, EachDayOfACalendarGivesOneReward) {
    ExpectOneRewardEach<Blueprint::AttendanceBasic>();
    ExpectOneRewardEach<Blueprint::AttendanceEvent>();
    ExpectOneRewardEach<Blueprint::AttendanceEventDay>();
    ExpectOneRewardEach<Blueprint::AttendanceComebackEvent>();
    ExpectOneRewardEach<Blueprint::AttendanceComebackEventDay>();
    ExpectOneRewardEach<Blueprint::AttendanceStarter>();
    ExpectOneRewardEach<Blueprint::AttendanceStarterDay>();
    // A festival also needs a row for each of its days. One that lasts 7 days needs the days 1 to
    // 7, or a player would find a day without a reward.
    for (auto [id, festival] : Table<Blueprint::AttendanceEvent>())
        for (int day = 1; day <= (festival->EndAt - festival->StartAt).Days(); ++day)
            EXPECT_TRUE(FindRow<Blueprint::AttendanceEventDay>([=, event = id](auto& row) {
                return row.Event == event && row.Day == day;
            })) << "festival "
                << id << " has no day " << day;
}

// ---- what players do

TEST_F(EventsRules, OneHarvestCountsForAllEventsThatNeedIt) {
    // The card and the missions must exist before the harvest, or it would have nothing to count
    // for.
    ASSERT_EQ(Try<BingoOpenReq>(), "Success");
    ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    // The card may have been drawn without a harvest, so its first box is set to one.
    AtHome([] { Me().Bingo->BoxList[0]->Action = Blueprint::BingoAction::FarmCropCollect; });
    auto ack = Harvest();
    EXPECT_EQ(ResultName(*ack), "Success");
    EXPECT_GT(ack->BingoChangeList.size(), 0u);
    EXPECT_GT(ack->AchievementChangeList.size(), 0u);
    EXPECT_GT(ack->DailyMissionChangeList.size(), 0u);
    EXPECT_GT(ack->GoalAchieveEventChangeList.size(), 0u);
    EXPECT_GT(ack->WorldActionEventChangeList.size(), 0u);
}

TEST_F(EventsRules, ABingoCardCanBePlayedToItsLastLine) {
    ASSERT_EQ(Try<BingoOpenReq>(), "Success");
    const std::string untouched = State();
    EXPECT_EQ(Try<BingoOpenReq>(), "Success");
    EXPECT_EQ(State(), untouched) << "another request changes nothing";
    EXPECT_EQ(Try<BingoBoxCollectReq>(1), "BadBoxState");
    // Completes a box directly, without its deed, so that this test doesn't depend on which
    // missions were drawn.
    auto close = [&](int no) {
        AtHome([no] { Find(Me().Bingo->BoxList, &BingoBox::BoxNo, no)->BoxState = BingoBoxState::Closed; });
    };
    for (int no = 1; no <= 9; ++no) close(no), CollectOnce<BingoBoxCollectReq>(no);
    // A card of nine boxes has eight lines: three rows, three columns and two diagonals.
    for (int no = 1; no <= 8; ++no) CollectOnce<BingoLineCollectReq>(no);
    service->Skip(Days(1));
    // Counted after the skip but before the new card, which is what triggers the mail for an old
    // one.
    size_t before = Mails();
    ASSERT_EQ(Try<BingoOpenReq>(), "Success");
    EXPECT_EQ(Mails(), before) << "everything had been collected";
    for (int no : {1, 2, 3}) close(no), CollectOnce<BingoBoxCollectReq>(no);
    CollectOnce<BingoLineCollectReq>(1);
    close(4);
    // Box 4 has index 3. The amount must be read now, because the next request replaces the card.
    const int coins = Mine()->Bingo->BoxList[3]->RewardCoin;
    service->Skip(Days(1));
    ASSERT_EQ(Try<BingoOpenReq>(), "Success");
    ASSERT_EQ(Mails(), before + 1);
    EXPECT_EQ(Mine()->AvatarMail->MailList.back()->Coin, coins) << "only what hadn't been collected";
}

TEST_F(EventsRules, ARunningCardReplacesMissionsThatTheTablesNoLongerHave) {
    ASSERT_EQ(Try<BingoOpenReq>(), "Success");
    // Puts an action on the card that the table of missions doesn't contain. The login that
    // follows must replace it.
    AtHome([] { Me().Bingo->BoxList[4]->Action = Blueprint::BingoAction::Roulette; });
    Enter();
    std::set<Blueprint::BingoAction> actions;
    for (auto me = Mine(); auto& box : me->Bingo->BoxList) actions.insert(box->Action);
    // Nine different actions on nine boxes show that the replacement doesn't repeat another box.
    EXPECT_EQ(actions.size(), 9u);
    EXPECT_FALSE(actions.contains(Blueprint::BingoAction::Roulette));
}

TEST_F(EventsRules, AnAdvertPaysAgainAfterAWhile) {
    EXPECT_EQ(Try<AdvertFailRewardCollectReq>(99), "BadAdvertRef");
    int coins = Mine()->AvatarMoney->Coin;
    EXPECT_EQ(Try<AdvertFailRewardCollectReq>(3), "Success");
    EXPECT_EQ(Mine()->AvatarMoney->Coin - coins, 50);
    // The waiting time belongs to the advert and not to the request: a reward after a failed
    // advert blocks the regular one, too.
    EXPECT_EQ(Try<AdvertRewardCollectReq>(3), "BadAdvertCoolTime");
    service->Skip(Hours(1));
    EXPECT_EQ(Try<AdvertAbandonReq>(3), "Success");
    // Giving up an advert succeeds but pays nothing, so the difference is still the first 50
    // coins.
    EXPECT_EQ(Mine()->AvatarMoney->Coin - coins, 50);
}

TEST_F(EventsRules, DailyMissionsPayOnceAndUncollectedRewardsArriveByMail) {
    ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    int points = 0;
    for (auto me = Mine(); auto& line : me->DailyMission->LineList) {
        auto row = Row<Blueprint::DailyMissionLine>(line->DailyMissionLineRef);
        // Does exactly as much as the mission needs, so a count that is one too low would be
        // noticed.
        Do(row->Action, row->GoalValue);
        CollectOnce<DailyMissionLineRewardCollectReq>(row->ID);
        points += row->Point;
    }
    EXPECT_EQ(Mine()->DailyMission->MissionPoint, points);
    for (auto [no, step] : Table<Blueprint::DailyMissionStep>()) CollectOnce<DailyMissionStepRewardCollectReq>(no);
    ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    EXPECT_EQ(Mine()->DailyMission->MissionPoint, points) << "another request changes nothing";
    const size_t before = Mails();
    // Leads from noon to midnight, when the missions of the next day begin.
    service->Skip(Hours(12));
    ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    EXPECT_EQ(Mine()->DailyMission->MissionPoint, 0);
    EXPECT_EQ(Mails(), before) << "everything had been collected";

    // Completes two missions but collects nothing. The login's own mission is complete without any
    // deed.
    Do(Blueprint::DailyMissionAction::FarmCropCollect, 1000);
    Do(Blueprint::DailyMissionAction::GachaPick, 1);
    BeOfLevel(7); // as if the tables now required a higher level
    service->Skip(Days(1));
    ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    ASSERT_EQ(Mails(), before + 1);
    // Each login mission brings 50, the harvest 100 and the capsules 50. The other 100 are for the
    // points.
    EXPECT_EQ(Mine()->AvatarMail->MailList.back()->Coin, 50 + 100 + 50 + 100)
        << "for the login, the harvest and the capsule machine, and the first reward for the points of all missions";
    const int number = Mine()->AvatarMail->MailList.back()->MailNo;
    for (int days = 1; days <= 20; ++days) {
        // On each of these 20 days, just the login's mission is completed and left uncollected.
        // This adds 20 * 50 = 1000 coins to the 300 in the same mail.
        service->Skip(Days(1));
        ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    }
    ASSERT_EQ(Mails(), before + 1) << "further uncollected rewards are added to the same mail";
    EXPECT_EQ(Mine()->AvatarMail->MailList.back()->Coin, 300 + 20 * 50);
    EXPECT_EQ(Try<MailReadReq>(number), "Success") << "the mail keeps its number, which the client knows";
    // In the first round, the previous mail has been read; in the second, it is 31 days old. Both
    // times, a new mail starts with the 50 coins of one login.
    for (int away : {1, 31}) {
        service->Skip(Days(away));
        ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
        EXPECT_EQ(Mine()->AvatarMail->MailList.back()->Coin, 50) << "nothing is added to an expired mail";
    }
}

TEST_F(EventsRules, HelpInOtherTownsCountsForTheNewMissionsAndTheNewBingoCard) {
    constexpr int waterForFriends = 5;
    ASSERT_EQ(Try<DailyMissionAddReq>(), "Success");
    ASSERT_EQ(Try<BingoOpenReq>(), "Success");
    // A new day without a login or a request for new missions. The deeds below must bring the new
    // missions and the new card before they are counted, or they would be lost with the old ones.
    service->Skip(Days(1));
    for (int plots : {1, 2}) {
        Do(Blueprint::DailyMissionAction::FarmCropWater, 1, Neighbours[0]);
        auto missions = Mine()->DailyMission->LineList;
        EXPECT_EQ(Find(missions, &DailyMissionLine::DailyMissionLineRef, waterForFriends)->LineValue, plots);
    }
    // Does each possible deed once, since the new card may ask for any of them. Then no box may
    // still be at 0.
    for (auto [no, mission] : Table<Blueprint::BingoMission>()) Do(mission->Action, 1, Neighbours[0]);
    for (auto me = Mine(); auto& box : me->Bingo->BoxList) EXPECT_GT(box->Value, 0) << Name(box->Action);
}

TEST_F(EventsRules, AnAchievementIsCollectedStepByStep) {
    auto me = Mine();
    for (auto& mine : me->AchievementList)
        EXPECT_EQ((Try<AchievementRewardCollectReq>(mine->GroupRef, mine->AchivementRef)), "BadState")
            << mine->GroupRef;
    for (auto& mine : me->AchievementList) {
        // One count that exceeds the targets completes the steps of the group. They must still be
        // collected one after the other, which is why the loop follows the table's order.
        Do(Row<Blueprint::Achievement>(mine->AchivementRef)->AchievementAction, 1000000);
        for (auto [id, step] : Table<Blueprint::Achievement>())
            if (step->GroupID == mine->GroupRef) CollectOnce<AchievementRewardCollectReq>(mine->GroupRef, id);
    }
}

TEST_F(EventsRules, AnUpdateThatLowersTheCountOfAnAchievementCompletesIt) {
    // Sets the count to the target without a deed, so that the state still says that the step is
    // incomplete. The login has to notice this.
    AtHome([] {
        auto& achievement = *Me().AchievementList[0];
        achievement.Value = Row<Blueprint::Achievement>(achievement.AchivementRef)->TargetCount;
    });
    EXPECT_EQ(Enter()->AvatarBag->AchievementList[0]->State, Orvo::AchievementState::Closed);
}

// ---- ladders

TEST_F(EventsRules, AChallengeIsCompletedStepByStep) {
    EXPECT_EQ(Try<GoalAchieveEventRewardCollectReq>(1, 1), "UnderflowGoalValue");
    Do(Blueprint::GoalAchieveEventAction::FarmCropCollect, 1000); // just enough for the fifth step
    EXPECT_EQ(Try<GoalAchieveEventRewardCollectReq>(1, 2), "BadStep");
    // Leaves out the fifth step, which has been reached, too.
    for (int step = 1; step <= 4; ++step) CollectOnce<GoalAchieveEventRewardCollectReq>(1, step);
    size_t before = Mails();
    SleepUntilTomorrow(2);
    EXPECT_EQ(Mails(), before + 1) << "the reward of the fifth step arrives by mail";
    // The old challenge has ended, so its number is refused even for the step that was reached.
    EXPECT_EQ(Try<GoalAchieveEventRewardCollectReq>(1, 5), "BadGoalAchieveEventRef");

    // Moves on to another challenge without a login, so the deed itself has to bring it up to
    // date.
    service->Skip(Days(4));
    auto next = Mine()->GoalAchieveEventList.front();
    Do(next->GoalAchieveEventAction, 1000);
    EXPECT_EQ(Try<GoalAchieveEventRewardCollectReq>(next->GoalAchieveEventRef, 1), "Success")
        << "it works without a new login";
}

TEST_F(EventsRules, CrystalsSpentComeBackAsRewards) {
    AtHome([] { Me().AvatarMoney->Crystal = 100; });
    EXPECT_EQ(Try<MoneyAchieveEventRewardCollectReq>(1, 1), "UnderflowGoalValue");
    // The purchase itself is the deed that counts. Its 40 crystals are enough for three steps but
    // not for the fourth.
    EXPECT_EQ(Try<GoalItemEventBuyReq>(401), "Success"); // costs 40
    for (int step = 1; step <= 3; ++step) CollectOnce<MoneyAchieveEventRewardCollectReq>(1, step);
    EXPECT_EQ(Try<MoneyAchieveEventRewardCollectReq>(1, 4), "UnderflowGoalValue");
}

TEST_F(EventsRules, ABoughtLadderStillPaysAfterItsSale) {
    // One crystal less than the price.
    AtHome([] { Me().AvatarMoney->Crystal = 39; });
    EXPECT_EQ(Try<GoalItemEventRewardCollectReq>(401, 1), "BadGoalItemEventObj");
    EXPECT_EQ(Try<GoalItemEventBuyReq>(401), "BadCostMoney");
    AtHome([] { Me().AvatarMoney->Crystal = 100; });
    CollectOnce<GoalItemEventBuyReq>(401);
    // CollectOnce has tried to buy three times, but only one purchase may be paid.
    EXPECT_EQ(Mine()->AvatarMoney->Crystal, 60);
    SleepUntilTomorrow(10);
    // Makes the rewards of the two highest levels collectable again. Collecting them is what the
    // bought ladder counts, so two steps are reached and the third isn't.
    AtHome([] { Me().AvatarLevel->RewardLevel -= 2; }); // two levels, whatever has brought them
    const int level = Mine()->AvatarLevel->Level;
    for (int reached : {level - 1, level}) CollectOnce<LevelRewardCollectReq>(reached);
    for (int step : {1, 2}) CollectOnce<GoalItemEventRewardCollectReq>(401, step);
    EXPECT_EQ(Try<GoalItemEventRewardCollectReq>(401, 3), "UnderflowGoalValue");
    // After a month, the bought ladder has run out, which makes room for a new sale.
    SleepUntilTomorrow(20);
    EXPECT_EQ(Mine()->AvatarGoalItemEventList.size(), 0u);
    EXPECT_EQ(Mine()->GoalItemEventList.size(), 1u) << "it is for sale again";
}

// ---- the season's tent, and the packages of the week

TEST_F(EventsRules, TicketsAreOfferedOnlyIfThePlayersLevelCanUseThem) {
    size_t offersBefore = 0;
    // The levels rise, and so must the number of offers. Otherwise a service that offers nothing
    // would also pass.
    for (int level : {6, 10, 30}) {
        AtHome([=] { Me().AvatarLevel->Level = int16_t(level); });
        // The level was changed by hand, so a login is needed to make the offers fit it.
        Enter();
        auto me = Mine();
        size_t offers = me->SeasonShopEventList[0]->SlotList.size();
        auto expectUsable = [=](auto& ticket) {
            EXPECT_LE(Row<Blueprint::Ticket>(ticket->ItemRef)->LevLimit, level) << Text(*ticket);
        };
        for (auto& offer : me->SeasonShopEventList[0]->SlotList)
            if (offer->Ticket) expectUsable(offer->Ticket);
        for (auto& event : me->SpecialItemEventList) {
            offers += event->SlotList.size();
            for (auto& package : event->SlotList)
                for (auto& ticket : package->Ticket) expectUsable(ticket);
        }
        EXPECT_GT(offers, offersBefore);
        offersBefore = offers;
    }
}

TEST_F(EventsRules, TheTentSellsForTicketsAndForCrystals) {
    AtHome([] {
        // Takes away both currencies of the tent, so that the first attempt for each slot must
        // fail for lack of means.
        constexpr int eventTicket = 5001;
        Me().AvatarMoney->Crystal = 0;
        Spend(Stock::Ticket, eventTicket, OwnedCount(Stock::Ticket, eventTicket));
    });
    for (auto me = Mine(); auto& slot : me->SeasonShopEventList[0]->SlotList) {
        std::string before = State();
        EXPECT_NE(Try<SeasonShopEventBuyReq>(slot->SeasonShopEventSlotRef), "Success");
        EXPECT_EQ(State(), before);
        // Gives exactly the price, in tickets or in crystals. The purchase uses it up, so the next
        // slot starts without means again.
        AtHome([&] {
            if (slot->CostTicket) Gain(slot->CostTicket, Stock::Ticket);
            Earn(Crystal, slot->CostCrystal);
        });
        EXPECT_EQ(Try<SeasonShopEventBuyReq>(slot->SeasonShopEventSlotRef), "Success");
    }
    service->Skip(Days(14));
    // A slot of a season that is over and a slot that doesn't exist are refused for different
    // reasons.
    EXPECT_EQ(Try<SeasonShopEventBuyReq>(1), "BadEventPeriod");
    EXPECT_EQ(Try<SeasonShopEventBuyReq>(-1), "BadSlotId");
}

// ---- the world event

class WorldEventRules : public EventsRules {
protected:
    // Asks for the event with number 1, so it fits only tests in which that event is announced,
    // runs or has just ended.
    Ref<WorldActionEventProgress> Progress() {
        return Ask<WorldActionEventProgressAck>(Make<WorldActionEventProgressReq>(1))->Progress;
    }
    // Counts only while the running event is about harvests.
    void Score(int points) { Do(Blueprint::WorldActionEventAction::FarmCropCollect, points); }
};

TEST_F(WorldEventRules, OnePlayerCanGetAllThreeRewards) {
    BeginOn(std::chrono::year(2025) / 12 / 31);
    // It is 1:00 on 1 January. Six hours later, at 7:00, the event runs.
    service->Skip(Hours(13));
    Enter(); // the event is only announced
    Score(1000);
    // The 1000 points came too early, so they count neither for the player nor for the world.
    EXPECT_EQ(Mine()->AvatarWorldActionEvent->MyScore, 0);
    EXPECT_EQ(Progress()->WorldScore, 0);
    service->Skip(Hours(6));
    EXPECT_EQ(Try<WorldActionEventStepRewardCollectReq>(1, 1), "BadMyScore");
    Score(300);
    for (int step = 1; step <= 2; ++step) CollectOnce<WorldActionEventStepRewardCollectReq>(1, step);
    EXPECT_GT(Progress()->MyRank, 0);
    // The rewards for the steps are open during the event, but the one for the common goal waits
    // for its end.
    EXPECT_EQ(Try<WorldActionEventGoalRewardCollectReq>(1), "BadEventPeriod");
    EXPECT_FALSE(Mine()->WorldActionEventGoalAchieved);
    service->Skip(Days(5));
    Enter();
    EXPECT_TRUE(Mine()->WorldActionEventGoalAchieved);
    // The player's score must stay at 300, and the record below must be the final one.
    Score(1000); // too late
    auto last = Progress();
    EXPECT_TRUE(last->FinalRecord);
    EXPECT_GE(last->WorldScore, Mine()->WorldActionEvent->GoalValue);
    EXPECT_EQ(Mine()->AvatarWorldActionEvent->MyScore, 300);
    // Ranks begin at 1 and the list at 0, so rank 1 is found at index 0.
    EXPECT_EQ(last->RecordList[size_t(last->MyRank - 1)]->AvatarId, player);
    // The world's score includes the player's, so a tiny score makes the goal fail. The original
    // score is restored below, before the rewards are collected.
    AtHome([] { Me().AvatarWorldActionEvent->MyScore = 1; }); // so low that the goal is missed
    EXPECT_EQ(Try<WorldActionEventGoalRewardCollectReq>(1), "AchieveFail");
    EXPECT_EQ(Try<WorldActionEventRankingRewardCollectReq>(1), "AchieveFail");
    AtHome([] { Me().AvatarWorldActionEvent->MyScore = 300; });
    CollectOnce<WorldActionEventGoalRewardCollectReq>(1);
    CollectOnce<WorldActionEventRankingRewardCollectReq>(1);
}

// Only the other player scores enough to reach the goal, which counts for both. That player also enters the next event
// first.
TEST_F(WorldEventRules, UncollectedRewardsArriveByMail) {
    constexpr int64_t other = 1000000000000020001;
    auto enterAs = [this](int64_t who) {
        service->ActAs(who, who, [] {
            CreateGrownPlayer();
            Arrive(*New<AvatarTownLoginVisitAck>(), /*isAnybodyThere=*/false);
        });
    };
    // Counts the mails with exactly these amounts, so a reward that is sent twice or split in two
    // is noticed.
    auto gifts = [this](int64_t who, int coins, int crystals) {
        int64_t count = 0;
        service->ActAs(who, who, [&] {
            count = std::ranges::count_if(Me().AvatarMail->MailList,
                [=](auto& mail) { return mail->Coin == coins && mail->Crystal == crystals; });
        });
        return count;
    };
    enterAs(other);
    // Does the same as Score, but for the other player; Do acts for the fixed player only.
    service->ActAs(other, other, [] {
        Turn::Current().response = New<FarmCropCollectAck>();
        AnnounceDeed(Blueprint::WorldActionEventAction::FarmCropCollect, 0, 500);
    });
    // One point makes the player a participant, but isn't enough for the first step.
    Score(1);
    service->Skip(Days(6));
    // Both enter twice. The second time must not send the rewards again, so each count below must
    // be 1.
    for (int64_t who : {other, player, other, player}) enterAs(who);
    const int forGoal = 5, forPlace = 1, coinsForPlace = 200, coinsForFirstStep = 100;
    const int coinsOfChallenge = 100 + 200; // for its first steps, which the harvest has also reached; in the same mail
    // The other player gets 200 + 100 + 300 = 600 coins and 5 + 1 = 6 crystals in one mail. The
    // player gets 200 coins for the place and the same crystals, as the goal counts for both.
    EXPECT_EQ(gifts(other, coinsForPlace + coinsForFirstStep + coinsOfChallenge, forGoal + forPlace), 1);
    EXPECT_EQ(gifts(player, coinsForPlace, forGoal + forPlace), 1);
    // Once the rewards are sent, no stored progress of the old event may remain.
    AtHome([] { EXPECT_TRUE(StoredNumbers<WorldActionEventProgress>().empty()); });
}

TEST_F(WorldEventRules, GoodsAreBroughtToTheStatue) {
    BeginOn(std::chrono::year(2026) / 1 / 9);
    // Gains the difference, so that there are exactly 5 wheat, whatever the new player starts
    // with.
    AtHome([] { Gain(wheat, 5 - OwnedCount(Stock::Stuff, wheat)); });
    EXPECT_EQ(Try<WorldActionEventStuffSupplyReq>(1, 1), "BadEventRef");
    EXPECT_EQ(Try<WorldActionEventStuffSupplyReq>(2, 0), "UnderflowValue");
    // One more than the stock is refused as a whole, with the same result as a gift of nothing.
    // The full stock is then accepted, and each wheat brings one point.
    EXPECT_EQ(Try<WorldActionEventStuffSupplyReq>(2, 6), "UnderflowValue");
    EXPECT_EQ(Try<WorldActionEventStuffSupplyReq>(2, 5), "Success");
    EXPECT_EQ(Mine()->AvatarWorldActionEvent->MyScore, 5);
}
}
