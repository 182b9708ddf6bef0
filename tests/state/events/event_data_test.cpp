/*
 * Checks the objects that stand for the running events on the client. A static Get pairs the
 * event's data with the player's record and returns null if the event is over or unusable;
 * afterwards the object tells whether it is active, complete or marked as new. UpdateData brings
 * times and mark up to date, and RemoveDailyNew takes the mark away and stores that in the local
 * data. The periods follow the server's clock, but the daily mark follows the device's clock and
 * time zone. The last tests look at the list that holds all events and at the boosters.
 */
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "protocol/attendance.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/login.h"
#include "protocol/money.h"
#include "state/avatar/storage_data.h"
#include "state/events/achieve_event_data.h"
#include "state/events/attendance_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "state/events/multi_collect_data.h"
#include "state/player_test.h"
#include "state/session/player_local_data.h"
#include "time_zone.h"

namespace event_data_test {
using namespace Orvo;

// The strings are pieces of records that the tests join. `times` has no leading comma and comes
// first, while `levels` begins with one and is appended.
struct EventDataTest : PlayerTest {
    const TimeZone greenwich{0}; // so that a month ends at midnight by the server's clock
    const DateTime start = Moment("2025-03-01 05:00");
    const DateTime end = Moment("2025-03-20 05:00");
    const std::string times = "'StartAt':'2025-03-01 05:00:00','EndAt':'2025-03-20 05:00:00'";
    // Members are initialised in the order of their declaration, so this has to stay below
    // `times`, which it uses. Its steps are reached at 10 and 20.
    const std::string ladder = times + ",'StepList':[{'Step':1,'GoalValue':10},{'Step':2,'GoalValue':20}]";
    const std::string levels = ",'MinLevel':5,'MaxLevel':10";

    // The mark is worked out by UpdateData, so after a clock or a record has changed, IsNew alone
    // would still give the old answer.
    static bool IsMarked(Ref<EventData> event) {
        event->UpdateData();
        return event->IsNew();
    }
};

TEST_F(EventDataTest, NoEventIsCreatedAfterItsEnd) {
    // At `end` itself the objects are still created, although several kinds stop being active a
    // tick earlier. Most of them accept a missing record of the player here.
    EXPECT_TRUE(HoldsUntil(end, [&] { return BannerEventData::Get(MakeRecord<BannerEvent>(times)); }));
    EXPECT_TRUE(
        HoldsUntil(end, [&] { return MoneyAchieveEventData::Get(MakeRecord<MoneyAchieveEvent>(ladder), nullptr); }));
    EXPECT_TRUE(
        HoldsUntil(end, [&] { return GoalAchieveEventData::Get(MakeRecord<GoalAchieveEvent>(ladder), nullptr); }));
    EXPECT_TRUE(HoldsUntil(end, [&] { return GoalItemEventData::Get(MakeRecord<GoalItemEvent>(ladder), nullptr); }));
    EXPECT_TRUE(HoldsUntil(end, [&] { return PeriodItemEventData::Get(MakeRecord<PeriodItemEvent>(times), nullptr); }));
    EXPECT_TRUE(
        HoldsUntil(end, [&] { return PaymentFirstEventData::Get(MakeRecord<PaymentFirstEvent>(times), nullptr); }));
    EXPECT_TRUE(
        HoldsUntil(end, [&] { return LimitedItemEventData::Get(MakeRecord<LimitedItemEvent>(times), nullptr); }));
    EXPECT_TRUE(HoldsUntil(end, [&] { return AttendanceEventData::Get(MakeRecord<AttendanceEvent>(times), nullptr); }));
    // An offer without any slot is refused at any time, so it gets an empty one to leave the
    // period as the only reason.
    auto offer = MakeRecord<SpecialItemEvent>(times + ",'SlotList':[{}]");
    EXPECT_TRUE(HoldsUntil(end, [&] { return SpecialItemEventData::Get(offer, nullptr); }));
    // The comeback calendar is the one kind here that is given a player's record, because it isn't
    // created without one.
    auto comeback = MakeRecord<AttendanceComebackEvent>(times);
    EXPECT_TRUE(HoldsUntil(
        end, [&] { return AttendanceCombackEventData::Get(comeback, New<AvatarAttendanceComebackEvent>()); }));
}

TEST_F(EventDataTest, NoEventIsCreatedFromUnusableData) {
    EXPECT_FALSE(SpecialItemEventData::Get(MakeRecord<SpecialItemEvent>(times), nullptr));
    EXPECT_FALSE(AttendanceCombackEventData::Get(MakeRecord<AttendanceComebackEvent>(times), nullptr));
    EXPECT_FALSE(GoalItemEventData::Get(MakeRecord<GoalItemEvent>(times + ",'SaleItemRef':7"), nullptr));
    EXPECT_EQ(TakeErrors(), Texts{"GoalItemEventData Step list is null 7"});

    auto bot = MakeRecord<BannerEvent>(times + ",'BannerEventAction':'FacebookMessengerBot'");
    // A banner for the bot is useful only if its address is known, and fresh meta info has none.
    GameManager->EntryMeta = New<EntryMetaInfo>();
    EXPECT_FALSE(BannerEventData::Get(bot));
    GameManager->EntryMeta->MessengerBotUrl = "https://bot.example";
    EXPECT_TRUE(BannerEventData::Get(bot));
}

TEST_F(EventDataTest, AFaultyEventDoesNotBlockOthers) {
    struct Faulty final : EventData {
        Faulty() : EventData(PayEventType::None) {}
        void UpdateData() override { throw std::runtime_error("faulty"); }
    };
    auto offer = MakeRecord<SpecialItemEvent>(times + ",'SlotList':[{}]");
    // The faulty event comes first, so its exception would keep the second one from being updated
    // if it ended the loop. The second has its mark removed and can only regain it through that
    // update on the next day. The exception itself ends up as one logged error.
    me->AvatarEventData->EventList = {New<Faulty>(), SpecialItemEventData::Get(offer, nullptr)};
    me->AvatarEventData->EventList[1]->RemoveDailyNew();
    SetDeviceClock(LocalClock::Now() + Days(1));
    AvatarEventData::UpdateData();
    EXPECT_TRUE(AvatarEventData::IsAnyNew());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(EventDataTest, AnEventIsNewOnEachDayInThePlayersTimeZone) {
    TimeZone shanghai(8);
    auto event = SpecialItemEventData::Get(
        MakeRecord<SpecialItemEvent>(times + ",'SpecialItemEventRef':12,'SlotList':[{}]"), nullptr);
    // Midnight in a zone eight hours ahead is 16:00 of the previous day by universal time. The
    // device's year is also far from that of the event, as the mark depends only on the device's
    // days.
    DateTime midnight = Moment("2019-03-05") - Hours(8);
    SetDeviceClock(midnight);
    EXPECT_TRUE(event->IsNew());
    event->RemoveDailyNew();
    EXPECT_FALSE(event->IsNew());
    EXPECT_EQ(DataManager::Instance().Local->GetEventConfirmTime("SpecialItemEvent12"), midnight);
    // A tick before the next midnight is still the same day. 31 days after the fifth of March is
    // the fifth of April, so comparing only the day of the month would miss it.
    for (auto [later, isNew] : {std::pair{Days(1) - tick, false}, {Days(1), true}, {Days(31), true}}) {
        SetDeviceClock(midnight + later);
        EXPECT_EQ(IsMarked(event), isNew) << later.Days();
    }
    auto march = [] { return AttendanceBasicData::Get(MakeRecord<AttendanceBasic>("'Month':3"), nullptr); };
    EXPECT_TRUE(HoldsUntil(Moment("2025-04-01") - Hours(8) - tick, march)) << "months end there, too";
}

TEST_F(EventDataTest, ALadderIsMarkedWhileAStepCanBeCollected) {
    auto event = MoneyAchieveEventData::Get(MakeRecord<MoneyAchieveEvent>(ladder), nullptr);
    // With the daily mark gone, only a step that can be collected is able to set it again.
    event->RemoveDailyNew();
    struct Case {
        const char* progress;
        bool marked, complete;
    };
    // A step can be collected when the value has reached its goal and RewardStep is still below
    // it. 19 lies between the goals, so nothing waits once step 1 is taken. After step 2 the
    // ladder is complete and therefore no longer active, even within its period.
    for (auto [progress, marked, complete] : {Case{"'ActionValue':9", false, false}, {"'ActionValue':10", true, false},
             {"'ActionValue':19,'RewardStep':1", false, false}, {"'ActionValue':20,'RewardStep':1", true, false},
             {"'ActionValue':99,'RewardStep':2", false, true}}) {
        event->AvatarData = MakeRecord<AvatarMoneyAchieveEvent>(progress);
        EXPECT_EQ(IsMarked(event), marked) << progress;
        EXPECT_EQ(event->IsComplete(), complete) << progress;
        EXPECT_EQ(event->IsActive(), !complete) << progress;
    }
    event->AvatarData = nullptr;
    EXPECT_TRUE(HoldsUntil(end, [&] { return event->IsActive(); }));
}

TEST_F(EventDataTest, ARepeatingLadderRestartsEachDayAndIsNewOnlyOnce) {
    auto mine = MakeRecord<AvatarGoalAchieveEvent>("'ActionValue':20,'RewardStep':2,'ExpireAt':'2025-03-11 05:00:00'");
    auto event = GoalAchieveEventData::Get(
        MakeRecord<GoalAchieveEvent>(ladder + ",'Repeat':true,'GoalAchieveEventRef':7"), mine);
    // Both steps are taken, but a ladder that repeats is never complete, because it starts again
    // at the record's ExpireAt.
    EXPECT_FALSE(event->IsComplete());
    EXPECT_EQ(event->RefreshAt(), mine->ExpireAt);
    ServerClock->Set(mine->ExpireAt - Hours(2));
    EXPECT_EQ(event->RefreshAt(), mine->ExpireAt) << "later today";
    // The reset happens inside UpdateData and writes into the player's record itself. It comes
    // only after ExpireAt has passed, and both fields have to be zero by then for the condition to
    // end.
    EXPECT_TRUE(HoldsUntil(mine->ExpireAt, [&] {
        event->UpdateData();
        return mine->ActionValue != 0 || mine->RewardStep != 0;
    }));

    event->RemoveDailyNew();
    // What is stored is the event's end and not the time of the view. The mark therefore stays off
    // on later days, until the end moves beyond the stored one, as it does when the event is
    // prolonged by a week.
    EXPECT_EQ(DataManager::Instance().Local->GetEventConfirmTime("GoalAchieveEventRepeat7"), end);
    SetDeviceClock(LocalClock::Now() + Days(2));
    EXPECT_FALSE(IsMarked(event));
    event->Data->EndAt += Days(7);
    EXPECT_TRUE(IsMarked(event));
}

TEST_F(EventDataTest, AStartedGoalCanBeFinishedBeyondItsTimeAndLevels) {
    auto goal = GoalAchieveEventData::Get(MakeRecord<GoalAchieveEvent>(ladder + levels), nullptr);
    auto item = GoalItemEventData::Get(
        MakeRecord<GoalItemEvent>(ladder + levels + ",'RewardExpireAt':'2025-04-01 00:00:00'"), nullptr);
    EXPECT_TRUE(HoldsDuring(start, end, [&] { return goal->IsActive(); }));
    EXPECT_TRUE(HoldsDuring(start + tick, end - tick, [&] { return item->IsActive(); }));
    // These are the first levels outside the range from 5 to 10 on either side.
    for (int level : {4, 11}) {
        me->Level = level;
        EXPECT_FALSE(goal->IsActive() || item->IsActive()) << level;
    }
    // The level is still 11 from the loop and the period is over too. The player's record alone
    // keeps the goal active.
    goal->AvatarData = New<AvatarGoalAchieveEvent>();
    ServerClock->Set(end + Days(1));
    EXPECT_TRUE(goal->IsActive());
    // Get normally refuses an event after its end. With a record it uses RewardExpireAt instead,
    // so that rewards already earned can still be fetched.
    item = GoalItemEventData::Get(item->Data, New<AvatarGoalItemEvent>()); // a login after the sale
    ASSERT_TRUE(item);
    EXPECT_EQ(item->ExpireAt, Moment("2025-04-01"));
    EXPECT_TRUE(HoldsUntil(item->ExpireAt - tick, [&] { return item->IsActive(); }));
}

TEST_F(EventDataTest, APeriodItemPaysOnceInEachTurn) {
    // A turn lasts 1440 minutes, which is a day, and there are three. The sale is over by noon of
    // the tenth, but that only stops buying, and what was bought keeps paying.
    auto data = MakeRecord<PeriodItemEvent>(times + ",'SaleEndAt':'2025-03-09 00:00:00','CoolTime':1440,'TurnQty':3");
    auto mine = MakeRecord<AvatarPeriodItemEvent>("'LastRewardTurn':1");
    // The first turn is due at the purchase, the second a day later. After 30 hours the second is
    // waiting, the third comes at two days, and the item ends at three. 42 of its 72 hours are
    // left, which counts as one whole day.
    DateTime bought = mine->TurnStartAt = noon - Hours(30);
    auto event = PeriodItemEventData::Get(data, mine);
    EXPECT_TRUE(event->IsNew()) << "a payment can be collected";
    EXPECT_EQ(event->GetNextItemGetAt(), bought + Days(2));
    EXPECT_EQ(event->GetPeriodItemExpireAt(), bought + Days(3));
    EXPECT_EQ(event->GetPeriodItemRemainDays(), 1);
    EXPECT_TRUE(HoldsUntil(bought + Days(1) - tick, [&] { return !event->CanCollect(); }));
    EXPECT_TRUE(HoldsUntil(bought + Days(3) - tick, [&] { return event->IsActive(); }));
    mine->LastRewardTurn = 0;
    EXPECT_TRUE(HoldsUntil(bought - tick, [&] { return !event->CanCollect(); }));

    // Buying again is possible only after the three days of the last purchase. Once the last turn
    // is collected, this wait falls away and the sale is open from the start.
    data->SaleEndAt = end - Days(1);
    EXPECT_TRUE(HoldsDuring(bought + Days(3), data->SaleEndAt, [&] { return event->CanBuyPeriodItem(); }));
    mine->LastRewardTurn = 3;
    EXPECT_TRUE(HoldsDuring(start, data->SaleEndAt, [&] { return event->CanBuyPeriodItem(); }));
    // Without a length of its turns, no turn can be worked out and nothing may be collected.
    data->CoolTime = 0;
    EXPECT_FALSE(event->CanCollect());
}

TEST_F(EventDataTest, OffersEndWhenTheyAreSoldOut) {
    auto special = SpecialItemEventData::Get(
        MakeRecord<SpecialItemEvent>(times + ",'SlotList':[{'Slot':1,'PurchaseCount':1},{'Slot':2,'PurchaseCount':2}]"),
        nullptr);
    EXPECT_TRUE(HoldsUntil(end - tick, [&] { return special->IsActive(); }));
    // The offer ends when each slot is bought as often as it allows. Buying slot 2 twice leaves
    // slot 1 open, and one purchase of slot 2 isn't enough. The last case names the slots in
    // reverse, so they have to be matched by number and not by position.
    for (auto [bought, active] :
        {std::pair{"{'Slot':2,'BuyCount':2}", true}, {"{'Slot':1,'BuyCount':1},{'Slot':2,'BuyCount':1}", true},
            {"{'Slot':2,'BuyCount':2},{'Slot':1,'BuyCount':1}", false}}) {
        special->AvatarData = MakeRecord<AvatarSpecialItemEvent>("'SlotList':[" + std::string(bought) + "]");
        EXPECT_EQ(special->IsActive(), active) << bought;
    }

    // Two limits apply, one for all players together and one for this player. With 99 of 100 sold
    // the item is still on offer. At 100 it is inactive but not complete, which it only becomes
    // when the player has bought their own 2.
    auto limited = LimitedItemEventData::Get(
        MakeRecord<LimitedItemEvent>(times + ",'SaleQty':2,'TotalSaleQty':100,'TotalBuyCount':99,'LevLimit':10"),
        nullptr);
    EXPECT_TRUE(HoldsDuring(start + tick, end - tick, [&] { return limited->IsActive(); }));
    limited->Data->TotalBuyCount = 100;
    EXPECT_FALSE(limited->IsActive() || limited->IsComplete());
    limited->AvatarData = MakeRecord<AvatarLimitedItemEvent>("'BuyCount':2");
    EXPECT_TRUE(limited->IsComplete());
}

TEST_F(EventDataTest, TheFirstPaymentIsNewOnceAndAgainWhenItsGiftIsReady) {
    auto event = PaymentFirstEventData::Get(MakeRecord<PaymentFirstEvent>(times), nullptr);
    EXPECT_TRUE(event->IsNew());
    // This mark is not daily: it stays away after two days. A payment brings it back because the
    // gift can now be collected, and once PaymentFirstEventRef is set as well, both the mark and
    // the event are gone.
    event->RemoveDailyNew();
    SetDeviceClock(LocalClock::Now() + Days(2));
    EXPECT_FALSE(IsMarked(event));
    event->AvatarData = MakeRecord<AvatarPaymentFirstEvent>("'PaymentRef':1");
    EXPECT_TRUE(IsMarked(event) && event->IsActive());
    event->AvatarData->PaymentFirstEventRef = 1;
    EXPECT_FALSE(IsMarked(event) || event->IsActive());
}

TEST_F(EventDataTest, TheMonthsCalendarEndsWithItsMonth) {
    auto calendarOf = [](int month) {
        return AttendanceBasicData::Get(MakeRecord<AttendanceBasic>("'Month':" + std::to_string(month)), nullptr);
    };
    EXPECT_EQ(calendarOf(3)->ExpireAt, Moment("2025-04-01"));
    // February is over, and 13 isn't a month.
    EXPECT_FALSE(calendarOf(2) || calendarOf(13));
    auto march = calendarOf(3);
    march->AvatarData = MakeRecord<AvatarAttendanceBasic>("'LastAttendDayNo':4,'CanExtraAttendDayNo':31");
    ServerClock->Set(Moment("2025-03-06 12:00"));
    EXPECT_EQ(march->BuyableMissedDays(), 2) << "the player was there on four of six days";
    auto december = calendarOf(12);
    // The year comes from the server's clock, and December has to end in the following one.
    EXPECT_TRUE(HoldsUntil(Moment("2026-01-01") - tick, [&] { return calendarOf(12); }));
    ServerClock->Set(Moment("2026-01-02"));
    EXPECT_FALSE(IsMarked(december)) << "without the player's record";
    // The end was fixed when the calendar was created. Worked out again in January, December would
    // end a year later.
    EXPECT_EQ(december->ExpireAt, Moment("2026-01-01"));
    december->AvatarData = MakeRecord<AvatarAttendanceBasic>("'CanAttendDayNo':1");
    EXPECT_TRUE(IsMarked(december));
}

TEST_F(EventDataTest, ACalendarIsMarkedWhileADayOrItsLastRewardWaits) {
    AddRow<Blueprint::AttendanceStarter>(4);
    // The day belongs to another calendar, so calendar 4 has no days and isn't created until the
    // loop below gives it two.
    AddRow<Blueprint::AttendanceStarterDay>(1, "'AttendanceStarter':5");
    const std::string starter = "'AttendanceStarterRef':4,'ExpireAt':'2025-03-20 05:00:00',";
    EXPECT_FALSE(AttendanceStarterEventData::Get(MakeRecord<AvatarAttendanceStarter>(starter + "'CanAttendDayNo':1")));
    for (int day : {2, 3}) AddRow<Blueprint::AttendanceStarterDay>(day, "'AttendanceStarter':4");
    const std::string twoDays = times + ",'DayList':[{},{}]";
    // With two days, a mark means one of two things: a day beyond the last attended one can be
    // taken, or both were attended and the final reward is still open. The three kinds of calendar
    // have to agree, so the same player's data is used for each.
    for (auto [days, marked] : {std::pair{"'LastAttendDayNo':1,'CanAttendDayNo':1", false},
             {"'LastAttendDayNo':1,'CanAttendDayNo':2", true}, {"'LastAttendDayNo':2,'CanAttendDayNo':2", true},
             {"'LastAttendDayNo':2,'CanAttendDayNo':2,'CompleteRewarded':true", false}}) {
        std::vector<Ref<EventData>> calendars = {
            AttendanceStarterEventData::Get(MakeRecord<AvatarAttendanceStarter>(starter + days)),
            AttendanceEventData::Get(MakeRecord<AttendanceEvent>(twoDays), MakeRecord<AvatarAttendanceEvent>(days)),
            AttendanceCombackEventData::Get(
                MakeRecord<AttendanceComebackEvent>(twoDays), MakeRecord<AvatarAttendanceComebackEvent>(days))};
        for (auto& calendar : calendars) {
            EXPECT_EQ(calendar->IsNew(), marked) << Name(calendar->EventType) << days;
            EXPECT_EQ(calendar->ExpireAt, end);
            EXPECT_TRUE(HoldsUntil(end - tick, [&] { return calendar->IsActive(); }));
        }
    }
}

TEST_F(EventDataTest, EachEventIsPairedWithThePlayersRecord) {
    auto bag = New<AvatarBag>();
    const std::string advert = times + ",'EventCategory':9,'SlotList':[{'PurchaseCount':1}],";
    // Only 1 and 3 are of the Luxury type. As 1 is sold out, 3 is the advert to be shown.
    bag->SpecialItemEventList = MakeRecords<SpecialItemEvent>({advert + "'SpecialItemEventRef':1,'EventType':'Luxury'",
        advert + "'SpecialItemEventRef':2", advert + "'SpecialItemEventRef':3,'EventType':'Luxury'"});
    // The first record fits no event, and two fit event 1. The earlier of these is used: its
    // single purchase sells the offer out, whereas the later one would leave it open.
    bag->AvatarSpecialItemEventList = MakeRecords<AvatarSpecialItemEvent>(
        {"'SpecialItemEventRef':9", "'SpecialItemEventRef':1,'SlotList':[{'BuyCount':1}]", "'SpecialItemEventRef':1"});
    bag->PeriodItemEventList = MakeRecords<PeriodItemEvent>({times + ",'PeriodItemEventRef':1"});
    // Here the player's record names its event by SaleItemRef, and it is matched with the
    // PeriodItemEventRef of the event.
    bag->AvatarPeriodItemEventList = MakeRecords<AvatarPeriodItemEvent>({"'SaleItemRef':1"});
    me->AvatarEventData->SetMyEventData(*bag);

    EXPECT_EQ(AvatarEventData::FindEvent<PeriodItemEventData>(1)->AvatarData, bag->AvatarPeriodItemEventList[0]);
    EXPECT_EQ(AvatarEventData::FindEvent<SpecialItemEventData>(1)->EventType, PayEventType::LuxuryItemEvent);
    EXPECT_FALSE(AvatarEventData::FindActiveEvent<SpecialItemEventData>(1)) << "sold out";
    EXPECT_EQ(AvatarEventData::FindActiveEvents<SpecialItemEventData>().size(), 2u);
    EXPECT_EQ(AvatarEventData::GetSpecialAdItem()->EventID, 3);
    EXPECT_FALSE(AvatarEventData::IsAnyNew()) << "adverts are not on the events screen";

    // The object shares the event's data, so a changed end reaches its ExpireAt with the next
    // update.
    bag->SpecialItemEventList[1]->EndAt = noon;
    AvatarEventData::UpdateData();
    EXPECT_EQ(AvatarEventData::FindEvent<EventData>(2)->ExpireAt, noon);
    DataManager::Instance().UnloadGame();
    EXPECT_FALSE(AvatarEventData::FindEvent<EventData>());
}

TEST_F(EventDataTest, ABoosterIsBoughtWithTheTicketsThatItsRowsName) {
    constexpr auto crops = Blueprint::MultiCollectType::FarmCrop;
    for (int ticket : {1, 2, 3}) AddRow<Blueprint::Ticket>(ticket, "'Type':'MultiCollect'");
    AddRow<Blueprint::Ticket>(4, "'Type':'Gacha'");
    AddRow<Blueprint::MultiCollect>(1, "'Type':'FarmCrop','Ticket':1");
    AddRow<Blueprint::MultiCollect>(2, "'Type':'FarmCrop','Ticket':2");
    AddRow<Blueprint::MultiCollect>(3, "'Type':'FactoryProduct','Ticket':3");
    AddRow<Blueprint::MultiCollect>(4, "'Type':'FarmCrop','Ticket':4");
    // Tickets 1 to 4 are held 2, 3, 4 and 5 times. For crops only the first two count, 2 + 3 = 5:
    // ticket 3 is named by a row for another type, and ticket 4 is named by a crop row but isn't a
    // ticket of the MultiCollect type.
    for (int ticket : {1, 2, 3, 4}) me->Ticket->SetCount(ticket, ticket + 1);
    EXPECT_EQ(me->MultiCollects->HasTicketCount(crops), 5);
    me->MultiCollects->Set(crops, start);
    me->MultiCollects->Set(crops, end);
    EXPECT_EQ(me->MultiCollects->Get(crops), end);
    EXPECT_EQ(me->MultiCollects->ChangedAt.Get(), LocalClock::Now());
}
}
