// Events with a ladder of steps. One counts an action, one counts spent crystals, and one must be bought first.
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "services/rules/events/event_records.h"

namespace Rules {
namespace {
// Mails the rewards of the steps that the player reached but didn't collect before the event ended.
template<class Event, class Mine> void SendUncollected(const Event& event, const Mine& mine) {
    std::vector<Ref<Record>> earned;
    // RewardStep is the last step collected. With goals of 10, 20, 30 and 60, a value of 50 and
    // two steps collected, only step 3 is mailed.
    for (auto& step : event.StepList)
        if (step->Step > mine.RewardStep && mine.ActionValue >= step->GoalValue) earned.push_back(step);
    MailUncollected(earned);
}

template<class Event, class Mine> void CollectStep(const Event& event, Mine& mine, int no) {
    // Steps are collected one at a time and in order. RewardStep can therefore stand for all
    // collected steps, and SendUncollected relies on this.
    Need(no == mine.RewardStep + 1, GoalAchieveEventResult::BadStep);
    auto step = FindFirst(event.StepList, [no](auto& each) { return each.Step == no; });
    Need(step, GoalAchieveEventResult::BadStep);
    // Goals are totals since the start of the event. Collecting doesn't lower ActionValue, so a
    // value of 30 is enough for goals of 10, 20 and 30 in turn.
    Need(mine.ActionValue >= step->GoalValue, GoalAchieveEventResult::UnderflowGoalValue);
    mine.RewardStep = int16_t(no);
    GainRewards(*step);
}

// ---- the event that counts an action

void RenewGoals() {
    // These are handles to the player's own lists, so clearing or filling them below changes the
    // player's record.
    auto events = Me().GoalAchieveEventList;
    auto progress = Me().AvatarGoalAchieveEventList;
    auto [row, round] = RunningRowOrThrow<Blueprint::GoalAchieveEvent>();
    // The same start means the same round, so the progress stays and only the texts are renewed.
    // The start is compared instead of the row's ID, because a row can run again in a later round,
    // and that round must begin from zero.
    if (!events.empty() && events.front()->StartAt == round.startAt) return RenewTexts(*row, *events.front());
    // Rewards are mailed before the lists are cleared, because both the steps and the progress are
    // needed to find them.
    for (auto& event : events)
        if (auto mine = Find(progress, &AvatarGoalAchieveEvent::GoalAchieveEventRef, event->GoalAchieveEventRef))
            SendUncollected(*event, *mine);
    events.clear();
    progress.clear();
    auto event = Add(events, RecordFromRow<GoalAchieveEvent>(*row));
    event->GoalAchieveEventRef = row->ID;
    event->GoalAchieveEventAction = row->Action;
    // The times come from the round and not from the row, because a repeated round is shifted from
    // the dates in the table.
    event->StartAt = round.startAt;
    event->EndAt = round.endAt;
    event->StepList = PartsOfEvent<GoalAchieveEventStep>(&Blueprint::GoalAchieveEventStep::Event, row->ID);
    Add(progress, Make<AvatarGoalAchieveEvent>(row->ID, 0, 0, round.endAt));
}

void CountForGoals(const Deed& deed) {
    if (!CanTell<GoalAchieveEventChangeAction>()) return;
    for (auto& event : Me().GoalAchieveEventList) {
        auto mine = Find(
            Me().AvatarGoalAchieveEventList, &AvatarGoalAchieveEvent::GoalAchieveEventRef, event->GoalAchieveEventRef);
        // Counts even after the event's end, because players in the town still see the event until they next arrive.
        if (!mine || MyLevel() < event->MinLevel || !deed.Is(event->GoalAchieveEventAction)) continue;
        mine->ActionValue += deed.count;
        Tell(From<GoalAchieveEventChangeAction>(mine));
    }
}

// ---- the event that counts spent crystals

void RenewMoney() {
    auto events = Me().MoneyAchieveEventList;
    auto progress = Me().AvatarMoneyAchieveEventList;
    auto [row, round] = RunningRowOrThrow<Blueprint::MoneyAchieveEvent>();
    if (!events.empty() && events.front()->StartAt == round.startAt) return RenewTexts(*row, *events.front());
    // Each list holds at most one entry, and both are filled together, so the first event belongs
    // to the first progress.
    if (!events.empty() && !progress.empty()) SendUncollected(*events.front(), *progress.front());
    events.clear();
    progress.clear();
    auto event = Add(events, RecordFromRow<MoneyAchieveEvent>(*row));
    event->MoneyAchieveEventRef = row->ID;
    event->StartAt = round.startAt;
    event->EndAt = round.endAt;
    event->StepList = PartsOfEvent<MoneyAchieveEventStep>(&Blueprint::MoneyAchieveEventStep::Event, row->ID);
    Add(progress, Make<AvatarMoneyAchieveEvent>(row->ID, 0, 0, round.endAt));
}

void CountForMoney(const Deed& deed) {
    if (!deed.Is(Blueprint::MoneyAchieveEventAction::CrystalConsume) || !CanTell<MoneyAchieveEventChangeValue>())
        return;
    for (auto& mine : Me().AvatarMoneyAchieveEventList) {
        // Unlike the event that counts an action, this one stops counting as soon as it expires,
        // even if the player hasn't arrived again since.
        if (mine->ExpireAt <= Now()) continue;
        mine->ActionValue += deed.count;
        Tell(From<MoneyAchieveEventChangeValue>(mine));
    }
}

// ---- the event that players buy

Ref<AvatarGoalItemEvent> FindPurchase(int saleItemRef) { // null: not bought
    return Find(Me().AvatarGoalItemEventList, &AvatarGoalItemEvent::SaleItemRef, saleItemRef);
}

// A player who has bought an event keeps it until its rewards expire, even if it is no longer sold.
void RenewItems() {
    auto events = Me().GoalItemEventList;
    // Loops over a copy, because Remove changes the list that would otherwise be walked through.
    for (auto& event : std::vector(events.begin(), events.end())) {
        auto mine = FindPurchase(event->SaleItemRef);
        // An event that wasn't bought goes when its sale ends at EndAt. A bought one stays until
        // RewardExpireAt, which leaves time to finish and collect its steps.
        if (Now() < (mine ? event->RewardExpireAt : event->EndAt)) {
            // The row may be gone from the table while the player still has the event. The event
            // then keeps its old texts.
            if (auto row = Row<Blueprint::GoalItemEvent>(event->SaleItemRef)) RenewTexts(*row, *event);
            continue;
        }
        if (mine) SendUncollected(*event, *mine);
        if (mine) Remove(Me().AvatarGoalItemEventList, mine);
        Remove(events, event);
    }
    auto [row, round] = FindRunningRow<Blueprint::GoalItemEvent>();
    // These events may have pauses, so finding no row is normal. An event already in the list
    // isn't added twice, which would also mix up the purchases, since they are found by
    // SaleItemRef.
    if (!row || Find(events, &GoalItemEvent::SaleItemRef, row->GoalItemEventID)) return;
    auto event = Add(events, RecordFromRow<GoalItemEvent>(*row));
    event->SaleItemRef = row->GoalItemEventID;
    event->GoalItemEventAction = row->Action;
    event->StartAt = round.startAt;
    event->EndAt = round.endAt;
    // Moved by the same shift as the round, so the time between the end of the sale and the end of
    // the rewards stays as the table has it.
    event->RewardExpireAt = row->RewardExpireAt + round.shift;
    event->StepList = PartsOfEvent<GoalItemEventStep>(&Blueprint::GoalItemEventStep::Event, row->GoalItemEventID);
}

void CountForItems(const Deed& deed) {
    if (!CanTell<GoalItemEventChangeAction>()) return;
    for (auto& event : Me().GoalItemEventList) {
        auto mine = FindPurchase(event->SaleItemRef);
        // Without a purchase there is no progress record, so what a player does before buying
        // doesn't count. After buying, deeds count past EndAt until the rewards expire.
        if (!mine || event->RewardExpireAt <= Now() || !deed.Is(event->GoalItemEventAction)) continue;
        mine->ActionValue += deed.count;
        Tell(From<GoalItemEventChangeAction>(mine));
    }
}
}

// Starts new events and settles old ones on arrival, not at the moment an event ends. Until then
// the old lists stay, and their steps can still be collected.
ON(Arrival) {
    RenewGoals();
    RenewMoney();
    RenewItems();
}

ON(Deed) {
    CountForGoals(event);
    CountForMoney(event);
    CountForItems(event);
}

RULE(GoalAchieveEventRewardCollect) {
    auto event = Need(Find(Me().GoalAchieveEventList, &GoalAchieveEvent::GoalAchieveEventRef, req.GoalAchieveEventRef),
        GoalAchieveEventResult::BadGoalAchieveEventRef);
    auto mine = Need(
        Find(Me().AvatarGoalAchieveEventList, &AvatarGoalAchieveEvent::GoalAchieveEventRef, req.GoalAchieveEventRef),
        GoalAchieveEventResult::BadGoalAchieveEventObj);
    CollectStep(*event, *mine, req.Step);
    Tell(From<GoalAchieveEventChangeReward>(mine));
    AnnounceDeed(Blueprint::DailyMissionAction::GoalAchieveEventRewardCollect);
}

RULE(MoneyAchieveEventRewardCollect) {
    auto event =
        Need(Find(Me().MoneyAchieveEventList, &MoneyAchieveEvent::MoneyAchieveEventRef, req.MoneyAchieveEventRef),
            MoneyAchieveEventResult::BadMoneyAchieveEventRef);
    // RenewMoney fills the event and the progress together, so once the event is found, the first
    // progress is the one that belongs to it.
    auto mine = Me().AvatarMoneyAchieveEventList.front();
    CollectStep(*event, *mine, req.Step);
    Tell(From<MoneyAchieveEventChangeStep>(mine));
}

RULE(GoalItemEventBuy) {
    auto event = Need(Find(Me().GoalItemEventList, &GoalItemEvent::SaleItemRef, req.SaleItemRef),
        GoalItemEventResult::BadGoalItemEventRef);
    auto offer = Need(Row<Blueprint::SaleItem>(req.SaleItemRef), GoalItemEventResult::BadSaleItemRef);
    // A second purchase would add another progress record with the same SaleItemRef, and
    // FindPurchase returns a single one, so the player would pay for nothing.
    Need(!FindPurchase(req.SaleItemRef), GoalItemEventResult::AlreadyBuyGoalItemEvent);
    // Buying ends at EndAt, although the event may stay in the list longer for those who own it.
    // The list is only renewed on arrival, so an expired event can still be there too.
    Need(event->StartAt <= Now() && Now() < event->EndAt, GoalItemEventResult::BadEventPeriod);
    Need(Me().AvatarMoney->Crystal >= offer->CostCrystal, GoalItemEventResult::BadCostMoney);
    Pay(Crystal, offer->CostCrystal);
    Tell(From<GoalItemEventChangeAdd>(Add(Me().AvatarGoalItemEventList, Make<AvatarGoalItemEvent>(req.SaleItemRef))));
}

RULE(GoalItemEventRewardCollect) {
    auto event = Need(Find(Me().GoalItemEventList, &GoalItemEvent::SaleItemRef, req.SaleItemRef),
        GoalItemEventResult::BadGoalItemEventRef);
    // The event is listed for every player while it is on sale, so finding it doesn't prove a
    // purchase. The progress record does.
    auto mine = Need(FindPurchase(req.SaleItemRef), GoalItemEventResult::BadGoalItemEventObj);
    CollectStep(*event, *mine, req.Step);
    Tell(From<GoalItemEventChangeReward>(mine));
}
}
