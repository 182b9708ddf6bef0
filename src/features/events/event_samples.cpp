/*
 * Registers samples that open the events screen, or the season's shop, on made-up data. A sample
 * builds protocol objects, wraps them as event data, adds them to the player's events with
 * AddEvent and then calls OpenEvents. The data has to be in place before the screen opens, because
 * the screen picks its first category and tab from the events it finds. Offers, owned crystals and
 * server answers are set up the same way, through shared state. Dates are relative to the server's
 * clock, so the events are running whenever a sample is started.
 */
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/events/attendance/login_event_widget.h"
#include "features/events/event_shop_widget.h"
#include "foundation/time/time_util.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/attendance.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/achieve_event_data.h"
#include "state/events/attendance_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

static void AddEvent(Ref<EventData> event, int category) {
    // LoginEventWidget finds events by this number, which counts its category buttons from 1.
    event->Category = int16_t(category);
    event->UpdateData();
    DataManager::Instance().MyAvatar->AvatarEventData->EventList.push_back(event);
}

static void OpenEvents() { UIManager::Instance().ChangeToGUIView<LoginEventWidget>(GUIViewOption::Default); }

static Ref<Orvo::RewardItem> SampleReward(int itemRef, int count) {
    auto reward = New<Orvo::RewardItem>();
    reward->ItemRef = itemRef;
    reward->Count = int16_t(count);
    return reward;
}

// The rewards alternate: coins, corn, hearts, crystals.
template<class Day> static List<Ref<Day>> SampleDays(int count) {
    auto days = New<List<Ref<Day>>>();
    for (int no = 1; no <= count; ++no) {
        auto day = New<Day>();
        day->DayNo = int16_t(no);
        // Day 1 gives 40 coins, day 2 gives 5 corn, day 3 gives 3 hearts and day 4 gives 1
        // crystal. Day 5 starts over with 200 coins, because the coins grow with the day's number.
        if (no % 4 == 1) day->Coin = 40 * no;
        if (no % 4 == 2) day->Stuff = SampleReward(SampleThings::Corn, 5);
        if (no % 4 == 3) day->Heart = 3;
        if (no % 4 == 0) day->Crystal = 1;
        days.push_back(day);
    }
    return days;
}

static void AddSampleMonth(int collected, int open) {
    auto month = New<Orvo::AttendanceBasic>();
    // Takes the current month from the server's clock, while the list below has 31 days in every
    // month.
    month->Month = int16_t(Calendar::Of(ServerClock->Now()).month);
    month->DayList = SampleDays<Orvo::AttendanceBasicDay>(31);
    auto mine = New<Orvo::AvatarAttendanceBasic>();
    // The two numbers set the state of the calendar: 2 and 3 leave one day to collect, and 0 and 0
    // leave none.
    mine->LastAttendDayNo = int16_t(collected);
    mine->CanAttendDayNo = int16_t(open);
    mine->CanExtraAttendDayNo = 31;
    mine->RemainExtraCount = 2;
    AddEvent(AttendanceBasicData::Get(month, mine), 1);
}

SAMPLE("Login Event Widget") {
    // The month and the feast both go into category 1, so they share a button and differ by tab.
    AddSampleMonth(/*collected=*/2, /*open=*/3);
    auto feast = New<Orvo::AttendanceEvent>();
    feast->AttendanceEventRef = 1;
    feast->EndAt = ServerClock->Now() + Days(5);
    feast->DayList = SampleDays<Orvo::AttendanceEventDay>(7);
    feast->Crystal = 5;
    auto mine = New<Orvo::AvatarAttendanceEvent>();
    // Three of the seven days are collected and the fourth is open.
    mine->LastAttendDayNo = 3;
    mine->CanAttendDayNo = 4;
    AddEvent(AttendanceEventData::Get(feast, mine), 1);
    OpenEvents();
}

SAMPLE("Login Event Widget: days were missed") {
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    // With nothing collected and no day open, only the extra attendance that AddSampleMonth grants
    // is left.
    AddSampleMonth(/*collected=*/0, /*open=*/0);
    OpenEvents();
}

// ---- events with steps, and banners

template<class Event, class Step> static Ref<Event> SampleLadder() {
    // Works for event types that share these field names, so one function serves the three kinds
    // of ladders below.
    auto event = New<Event>();
    event->StartAt = ServerClock->Now() - Days(1);
    event->EndAt = ServerClock->Now() + Days(2);
    event->StepList = New<List<Ref<Step>>>();
    for (int no = 1; no <= 5; ++no) {
        auto step = New<Step>();
        step->Step = int16_t(no);
        // The goals are 10, 40, 90, 160 and 250.
        step->GoalValue = no * no * 10;
        // Steps 1, 3 and 5 give 100, 300 and 500 coins; steps 2 and 4 give 2 and 4 tickets, so
        // both kinds of reward appear.
        if (no % 2)
            step->Coin = no * 100;
        else
            step->Ticket = {SampleReward(SampleThings::GachaTicket, no)};
        event->StepList.push_back(step);
    }
    return event;
}

SAMPLE("Login Event Widget: a ladder") {
    auto goal = SampleLadder<Orvo::GoalAchieveEvent, Orvo::GoalAchieveEventStep>();
    goal->GoalAchieveEventAction = Blueprint::GoalAchieveEventAction::FarmCropCollect;
    goal->Message = "The fields are golden.";
    goal->MaxLevel = 99;
    auto mine = New<Orvo::AvatarGoalAchieveEvent>();
    // 55 lies between the goals of step 2 (40) and step 3 (90). As only step 1 is rewarded, step 2
    // is reached but not collected, and step 3 is partly done.
    mine->ActionValue = 55;
    mine->RewardStep = 1;
    AddEvent(GoalAchieveEventData::Get(goal, mine), 2);
    // The second ladder has a new progress record, so the category shows one ladder in progress
    // and one just begun.
    AddEvent(MoneyAchieveEventData::Get(SampleLadder<Orvo::MoneyAchieveEvent, Orvo::MoneyAchieveEventStep>(),
                 New<Orvo::AvatarMoneyAchieveEvent>()),
        2);
    OpenEvents();
}

SAMPLE("Login Event Widget: a ladder for sale") {
    auto ladder = SampleLadder<Orvo::GoalItemEvent, Orvo::GoalItemEventStep>();
    ladder->SaleItemRef = 401;
    ladder->Message = "Rewards for five new levels within three weeks.";
    ladder->ImageTitle = "Growing Up";
    ladder->MaxLevel = 99;
    auto offer = New<Orvo::SaleItem>();
    // Taken from the ladder, so that the reference and the offer's ID can't differ.
    offer->ID = ladder->SaleItemRef;
    offer->Category = Blueprint::SaleItemCategory::GoalItemEvent;
    offer->CostCrystal = 40;
    // Replaces the whole list, so this offer is the only one.
    DataManager::Instance().MyAvatar->SaleItems = {offer};
    // Enough for the price of 40.
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    // Null stands for a player who has no record of this ladder yet.
    AddEvent(GoalItemEventData::Get(ladder, nullptr), 2);
    OpenEvents();
}

SAMPLE("Login Event Widget: a banner") {
    auto banner = New<Orvo::BannerEvent>();
    banner->EndAt = ServerClock->Now() + Days(2);
    banner->LinkUrl = "https://news.example";
    AddEvent(BannerEventData::Get(banner), 3);
    OpenEvents();
}

SAMPLE("Login Event Widget: the messenger's bot") {
    // The bot's address comes from the entry data and not from the event, so this sample has to
    // provide both. It replaces the entry data as a whole.
    GameManager->EntryMeta = New<EntryMetaInfo>();
    GameManager->EntryMeta->MessengerBotUrl = "https://bot.example";
    auto banner = New<Orvo::BannerEvent>();
    banner->EndAt = ServerClock->Now() + Days(2);
    // Makes BannerEventView show its messenger part and hide the link button.
    banner->BannerEventAction = Blueprint::BannerEventAction::FacebookMessengerBot;
    AddEvent(BannerEventData::Get(banner), 3);
    OpenEvents();
}

// ---- offers

// Adds an offer that costs `crystals` or, if that is 0, real money.
static Ref<Orvo::SaleItem> Offer(int id, Blueprint::SaleItemCategory category, int crystals) {
    auto offer = New<Orvo::SaleItem>();
    offer->ID = id;
    offer->Category = category;
    offer->CostCrystal = crystals;
    // Uses the first row's key as the payment, so the table must not be empty.
    if (!crystals) offer->Payment = Table<Blueprint::Payment>().begin()->first;
    // Appends, so callers that want only their own offers must start a new list first.
    DataManager::Instance().MyAvatar->SaleItems.push_back(offer);
    return offer;
}

static void ListPackages(Blueprint::SpecialItemEventType type, int count) {
    auto event = New<Orvo::SpecialItemEvent>();
    event->EventType = type;
    event->EndAt = ServerClock->Now() + Days(2);
    event->Message = "All that a farm needs.";
    event->SlotList = New<List<Ref<Orvo::SpecialItemEventSlot>>>();
    // Must come before the loop, in which Offer adds to this list.
    DataManager::Instance().MyAvatar->SaleItems = New<List<Ref<Orvo::SaleItem>>>();
    for (int no = 1; no <= count; ++no) {
        auto package = New<Orvo::SpecialItemEventSlot>();
        package->SaleItemRef = Offer(no, Blueprint::SaleItemCategory::SpecialItemEventSlot, 15 * no)->ID;
        package->Slot = int16_t(no);
        package->PurchaseCount = 3;
        package->Coin = 500 * no;
        package->Stuff = {SampleReward(SampleThings::Plank, no), SampleReward(SampleThings::Corn, 10)};
        event->SlotList.push_back(package);
    }
    // Four packages cost 15, 30, 45 and 60 crystals, so the player can pay for any of the first
    // three but not for the fourth.
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    AddEvent(SpecialItemEventData::Get(event, nullptr), 3);
    OpenEvents();
}

SAMPLE("Login Event Widget: packages") { ListPackages(Blueprint::SpecialItemEventType::Basic, 4); }

SAMPLE("Login Event Widget: a treasure") { ListPackages(Blueprint::SpecialItemEventType::Luxury, 1); }

static void ListDailyItem(Ref<Orvo::AvatarPeriodItemEvent> mine) {
    auto event = New<Orvo::PeriodItemEvent>();
    event->PeriodItemEventRef = 7;
    event->StartAt = ServerClock->Now() - Days(3);
    // The sale ends long before the event does, which leaves time to collect the daily crystals
    // after buying.
    event->SaleEndAt = ServerClock->Now() + Days(2);
    event->EndAt = ServerClock->Now() + Days(30);
    // One day in minutes; each turn lasts that long.
    event->CoolTime = 24 * 60;
    event->TurnQty = 7;
    event->Crystal = 8;
    event->Message = "Crystals, day after day.";
    DataManager::Instance().MyAvatar->SaleItems = New<List<Ref<Orvo::SaleItem>>>();
    ZentroAdapter::InitIAB();
    // Registered before the screen opens, so the answer is ready when the player taps the button.
    Sample::RespondTo<Orvo::BeginPaymentReq>([](auto&) { // every payment fails, because a sample has no store
        auto ack = New<Orvo::BeginPaymentAck>();
        ack->Error = Orvo::PaymentErrors::PaymentFailed;
        return ack;
    });
    // A price of 0 crystals makes this an offer for real money. Its ID is the same 7 as the
    // event's PeriodItemEventRef; the sample sets no other link between the two.
    Offer(7, Blueprint::SaleItemCategory::PeriodItemEvent, 0);
    AddEvent(PeriodItemEventData::Get(event, mine), 3);
    OpenEvents();
}

SAMPLE("Login Event Widget: crystals every day") { ListDailyItem(nullptr); }

SAMPLE("Login Event Widget: today's crystals wait") {
    auto mine = New<Orvo::AvatarPeriodItemEvent>();
    // At one turn a day, two turns have passed in 2.5 days and the third is running. The last
    // reward was for turn 2, so the third still waits.
    mine->TurnStartAt = ServerClock->Now() - Days(2.5);
    mine->LastRewardTurn = 2;
    ListDailyItem(mine);
}

SAMPLE("Login Event Widget: a first payment") {
    auto event = New<Orvo::PaymentFirstEvent>();
    event->StartAt = ServerClock->Now() - Days(1);
    event->EndAt = ServerClock->Now() + Days(30);
    event->Crystal = 30;
    event->Stuff = {SampleReward(SampleThings::Plank, 5)};
    event->Message = "A gift for your first purchase.";
    // The new record stands for a player who hasn't paid yet.
    AddEvent(PaymentFirstEventData::Get(event, New<Orvo::AvatarPaymentFirstEvent>()), 3);
    OpenEvents();
}

// ---- the season's tent

SAMPLE("Event Shop Widget") {
    auto season = New<Orvo::SeasonShopEvent>();
    season->StartAt = ServerClock->Now() - Days(1);
    season->EndAt = ServerClock->Now() + Days(9);
    season->SlotList = New<List<Ref<Orvo::SeasonShopEventSlot>>>();
    for (int no = 1; no <= 6; ++no) {
        auto slot = New<Orvo::SeasonShopEventSlot>();
        slot->SeasonShopEventSlotRef = no;
        // Slots 3 and 6 cost 15 and 30 crystals. The others cost 8 tickets times their number: 8,
        // 16, 32 and 40.
        if (no % 3 == 0)
            slot->CostCrystal = 5 * no;
        else
            slot->CostTicket = SampleReward(SampleThings::GachaTicket, no * 8);
        slot->Stuff = SampleReward(SampleThings::Plank, no);
        season->SlotList.push_back(slot);
    }
    // A season isn't in the list of events, so it doesn't go through AddEvent. The shop looks it
    // up here.
    DataManager::Instance().MyAvatar->SeasonShopEvents = {season};
    // With 20 tickets, slots 1 and 2 can be paid for, while slots 4 and 5 have their buttons
    // disabled.
    SampleThings::SetOwnedCount({TItemType::Ticket, SampleThings::GachaTicket, 20});
    UIManager::Instance().ChangeToGUIView<EventShopWidget>(
        GUIViewOption::Default, [](auto screen) { screen->seasonEvent = true; });
}
