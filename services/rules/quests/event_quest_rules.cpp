// Event quests. Now and then, a trader comes and asks for goods. She pays twice their price.
#include "protocol/achievement.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "services/rules/orders/goods.h"
#include "services/rules/player.h"

namespace Rules {
constexpr int MinutesOfStay = 180;

static bool IsTimeUp(const EventQuest& quest) {
    return quest.State != EventQuestState::WaitForClose && Now() > quest.AddAt + Minutes(MinutesOfStay);
}

static Ref<EventQuest> MyEventQuest(int questRef) {
    MyTown();
    return Need(Find(Me().EventQuestList, &EventQuest::EventQuestRef, questRef), EventQuestResult::BadEventQuestRef);
}

static Ref<EventQuest> MyEventQuest(int questRef, EventQuestState state) {
    auto quest = MyEventQuest(questRef);
    Need(!IsTimeUp(*quest), EventQuestResult::EventQuestTimeUp);
    Need(quest->State == state, EventQuestResult::BadEventQuestState);
    return quest;
}

static void RemoveEventQuest(Ref<EventQuest> quest) {
    Remove(Me().EventQuestList, quest);
    Tell(From<EventQuestChangeRemove>(quest));
}

// Returns false if one factory couldn't make the missing pieces during the trader's stay.
static bool CanBeMadeInTime(const Blueprint::Stuff& goods, int count) {
    auto recipe = Row<Blueprint::FactoryRecipe>(goods.ID);
    const int missing = count - OwnedCount(Stock::Stuff, goods.ID);
    return !recipe || missing * recipe->ProcessTime < MinutesOfStay * 60;
}

static void OfferEventQuest() {
    auto row = FindRow<Blueprint::EventQuest>(
        [](auto& quest) { return quest.MinLevel <= MyLevel() && MyLevel() <= quest.MaxLevel; });
    if (!row) return;
    constexpr int tries = 10;
    auto dice = DiceOf(MyId(), Now());
    Ref<Blueprint::Stuff> goods;
    for (int i = 0; i < tries && (!goods || !CanBeMadeInTime(*goods, row->Action1Param2)); ++i)
        goods = RandomGoodsFor(MyId(), &Blueprint::Stuff::NpcOrder, dice, /*inStorePml=*/500);
    if (!goods) return;
    auto quest = Add(Me().EventQuestList, Make<EventQuest>(row->ID, EventQuestState::Add, Now()));
    quest->NpcOrder = Make<NpcOrder>(goods->ID, row->Action1Param2);
    Tell(From<EventQuestChangeAdd>(quest));
}

static void DelayNextEventQuest() {
    Me().CanEventQuestSyncAt = Now() + Minutes(Constant(Blueprint::ConstantType::EventQuestOccurCheckCycle));
}

// There is only one event quest at a time. A new one never comes in the same response that removes the previous one.
RULE(EventQuestSync) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::EventQuest);
    auto quests = Me().EventQuestList;
    if (Now() >= Me().CanEventQuestSyncAt) {
        DelayNextEventQuest();
        if (quests.empty())
            OfferEventQuest();
        else if (IsTimeUp(*quests[0]))
            RemoveEventQuest(quests[0]);
        else if (quests[0]->State == EventQuestState::Add) // lets her leave on time, if nobody accepts her order
            Me().CanEventQuestSyncAt = std::min(Me().CanEventQuestSyncAt, quests[0]->AddAt + Minutes(MinutesOfStay));
    }
    ack.CanEventQuestSyncAt = Me().CanEventQuestSyncAt;
}

RULE(EventQuestAccept) {
    auto quest = MyEventQuest(req.EventQuestRef, EventQuestState::Add);
    quest->State = EventQuestState::Opened;
    quest->AddAt = Now(); // her stay begins anew, so that there is time to make the goods
    Tell(From<EventQuestChangeAccept>(quest));
}

RULE(EventQuestNpcOrderSupply) {
    auto quest = MyEventQuest(req.EventQuestRef);
    Need(quest->State == EventQuestState::Opened, EventQuestResult::BadEventQuestState);
    Spend(quest->NpcOrder->ItemRef, quest->NpcOrder->Count);
    quest->Value1 = quest->NpcOrder->Count;
    quest->Cond1 = true;
    quest->State = EventQuestState::WaitForClose;
    Tell(From<EventQuestChangeState>(quest));
}

RULE(EventQuestClose) {
    auto quest = MyEventQuest(req.EventQuestRef, EventQuestState::WaitForClose);
    auto row = Row<Blueprint::EventQuest>(req.EventQuestRef);
    auto goods = Row<Blueprint::Stuff>(quest->NpcOrder->ItemRef);
    Remove(Me().EventQuestList, quest);
    GainRewards(*row);
    Earn(Coin, goods->NpcOrderCoin * quest->NpcOrder->Count);
    AddExp(goods->NpcOrderExp * quest->NpcOrder->Count);
    AddFame(row->Fame);
    AnnounceDeed(Blueprint::DailyMissionAction::QuestClose);
}

RULE(EventQuestRemove) {
    auto quest = MyEventQuest(req.EventQuestRef);
    Need(quest->State != EventQuestState::WaitForClose, EventQuestResult::BadEventQuestState);
    RemoveEventQuest(quest);
}

// Removes a quest whose time is up, instead of leaving that to EventQuestSync. A sync either removes the old quest or
// offers a new one, so players who only drop in for a few minutes would see the trader only every other time.
ON(Arrival) {
    if (Now() < Me().CanEventQuestSyncAt) return;
    erase_if(Me().EventQuestList, [](auto& quest) { return IsTimeUp(*quest); });
}

ON(GrownPlayer) { DelayNextEventQuest(); } // as if the trader had just been there
}
