/*
 * Turns the bag of server data into the player's list of events and answers questions about that
 * list. SetMyEventData empties the lists and hands each definition, with its record if there is
 * one, to the Get of its class, which returns null for an event that shouldn't be listed. The
 * static functions reach the list through the avatar in DataManager and mostly go through
 * FindActiveEvent.
 */
#include "state/events/avatar_event_data.h"
#include "engine/object/guard.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/achieve_event_data.h"
#include "state/events/attendance_data.h"
#include "state/events/item_event_data.h"
#include "state/screen_calls.h"

// Creates an event from each definition, with the first of the player's records that has the definition's number.
template<class Event, class Listed, class Definition, class Progress>
static void ListEvents(std::vector<Ref<Listed>>& events, List<Ref<Definition>> definitions,
    int32_t Definition::* number, List<Ref<Progress>> records, int32_t Progress::* recordNumber) {
    for (auto& definition : OrEmpty(definitions)) {
        // Definitions without a matching record are passed on too, since many events can be listed
        // before the player has taken part.
        auto mine = FindFirst(records, [&](auto& record) { return record.*recordNumber == (*definition).*number; });
        if (auto event = Event::Get(definition, mine)) events.push_back(event);
    }
}

void AvatarEventData::SetMyEventData(const Orvo::AvatarBag& bag) {
    using namespace Orvo;
    EventList.clear();
    LimitedItemEventList.clear();

    // The bag has at most one event of each of these first kinds, next to its record, so nothing
    // has to be matched by number.
    AddIf(AttendanceBasicData::Get(bag.AttendanceBasic, bag.AvatarAttendanceBasic));
    AddIf(AttendanceEventData::Get(bag.AttendanceEvent, bag.AvatarAttendanceEvent));
    AddIf(AttendanceCombackEventData::Get(bag.AttendanceComebackEvent, bag.AvatarAttendanceComebackEvent));
    AddIf(AttendanceStarterEventData::Get(bag.AvatarAttendanceStarter));
    AddIf(PaymentFirstEventData::Get(bag.PaymentFirstEvent, bag.AvatarPaymentFirstEvent));
    ListEvents<SpecialItemEventData>(EventList, bag.SpecialItemEventList, &SpecialItemEvent::SpecialItemEventRef,
        bag.AvatarSpecialItemEventList, &AvatarSpecialItemEvent::SpecialItemEventRef);
    ListEvents<MoneyAchieveEventData>(EventList, bag.MoneyAchieveEventList, &MoneyAchieveEvent::MoneyAchieveEventRef,
        bag.AvatarMoneyAchieveEventList, &AvatarMoneyAchieveEvent::MoneyAchieveEventRef);
    for (auto& banner : OrEmpty(bag.BannerEventList)) AddIf(BannerEventData::Get(banner));
    ListEvents<GoalItemEventData>(EventList, bag.GoalItemEventList, &GoalItemEvent::SaleItemRef,
        bag.AvatarGoalItemEventList, &AvatarGoalItemEvent::SaleItemRef);
    ListEvents<GoalAchieveEventData>(EventList, bag.GoalAchieveEventList, &GoalAchieveEvent::GoalAchieveEventRef,
        bag.AvatarGoalAchieveEventList, &AvatarGoalAchieveEvent::GoalAchieveEventRef);
    ListEvents<PeriodItemEventData>(EventList, bag.PeriodItemEventList, &PeriodItemEvent::PeriodItemEventRef,
        bag.AvatarPeriodItemEventList, &AvatarPeriodItemEvent::SaleItemRef);
    // These go into a list of their own, so UpdateData, IsAnyNew and the Find functions, which go
    // through EventList, don't reach them.
    ListEvents<LimitedItemEventData>(LimitedItemEventList, bag.LimitedItemEventList,
        &LimitedItemEvent::LimitedItemEventRef, bag.AvatarLimitedItemEventList, &AvatarLimitedItemEvent::SaleItemRef);

    AvatarLevelChanceShop = bag.AvatarLevelChanceShop;
    AvatarChanceShopList = bag.AvatarChanceShopList;
    ChanceShopBuyCount = bag.ChanceShopBuyCount;
    AvatarFlashItemEventList = bag.AvatarFlashItemEventList;
    // Comes last, so that the pop-up is chosen from the complete new lists.
    ScreenCalls::AddEventPopup();
}

void AvatarEventData::AddIf(Ref<EventData> item) {
    if (item) EventList.push_back(item);
}

std::vector<Ref<EventData>> AvatarEventData::PlayersEvents() {
    auto me = DataManager::Instance().MyAvatar;
    // The caller gets a copy of the list, so a loop over it isn't upset if EventList changes
    // meanwhile. The events in it are still the shared ones.
    return me ? me->AvatarEventData->EventList : std::vector<Ref<EventData>>();
}

void AvatarEventData::UpdateData() {
    for (auto& event : PlayersEvents()) Guard("event", [&] { event->UpdateData(); });
}

static constexpr int16_t AdvertCategory = 9; // the category of events that are shown only on the advert page

bool AvatarEventData::IsAnyNew() {
    // A new event in category 9 doesn't count here, but the same event in category 3 would.
    return bool(
        FindActiveEvent<EventData>([](auto& event) { return event.IsNew() && event.Category != AdvertCategory; }));
}

Ref<SpecialItemEventData> AvatarEventData::GetSpecialAdItem() {
    // If several offers qualify, the one that comes first in the bag's list wins, because
    // SetMyEventData and the search both keep that order.
    return FindActiveEvent<SpecialItemEventData>(
        [](auto& offer) { return offer.Category == AdvertCategory && offer.IsLuxury(); });
}
