/*
 * Answers what an event quest pays, what its actions ask for and what its NPC says. Fixed values
 * come from the table row in QuestRef, which is dereferenced unchecked and so must be set before
 * the first call. If an action asks for goods, npcOrder replaces the row's coins, experience and
 * action parameters. SetCurrentAction picks the action whose text GetTalkString returns.
 */
#include "state/quests/event_quest_data.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/quest.h"

// Returns the value that belongs to action 1 or 2, or an empty value for any other number.
template<class T> static T OfEventAction(int32_t actionNo, const T& first, const T& second) {
    if (actionNo == 1) return first;
    return actionNo == 2 ? second : T();
}

void EventQuestData::SetCurrentAction(int32_t currentAction, int32_t progress1, int32_t progress2) {
    currentActionId = currentAction;
    value1 = progress1;
    value2 = progress2;
}

// The member pointer chooses the column, so Coin and Exp share one calculation. An order for 3
// goods with NpcOrderCoin 20 is worth 60.
int32_t EventQuestData::WorthOfOrder(int32_t Blueprint::Stuff::* each) const {
    auto goods = npcOrder ? Row<Blueprint::Stuff>(npcOrder->ItemRef) : nullptr;
    return goods ? (*goods).*each * npcOrder->Count : 0;
}

int32_t EventQuestData::Coin() const {
    // One supply action is enough to ignore the row's own Coin, even if there is no order yet and
    // the result is 0.
    return AsksForGoods() ? WorthOfOrder(&Blueprint::Stuff::NpcOrderCoin) : QuestRef->Coin;
}

int32_t EventQuestData::Exp() const {
    return AsksForGoods() ? WorthOfOrder(&Blueprint::Stuff::NpcOrderExp) : QuestRef->Exp;
}

int32_t EventQuestData::Crystal() const { return QuestRef->Crystal; }
int32_t EventQuestData::Heart() const { return QuestRef->Heart; }
int32_t EventQuestData::Fame() const { return QuestRef->Fame; }
QuestData::Rewards EventQuestData::FurnitureReward() const { return QuestRef->FurnitureReward; }
QuestData::Rewards EventQuestData::EquipmentReward() const { return QuestRef->EquipmentReward; }
QuestData::Rewards EventQuestData::StuffReward() const { return QuestRef->StuffReward; }
QuestData::Rewards EventQuestData::ArtifactReward() const { return QuestRef->ArtifactReward; }
QuestData::Rewards EventQuestData::TicketReward() const { return QuestRef->TicketReward; }
int32_t EventQuestData::OpenNpcID() const { return QuestRef->OpenNpcID; }

bool EventQuestData::IsItemSupply(int32_t actionId) const {
    return OfEventAction(actionId, QuestRef->Action1, QuestRef->Action2) ==
           Blueprint::EventQuestActionType::NpcOrderSupply;
}

QuestActionData EventQuestData::GetActionData(int32_t actionNo) const {
    auto& row = *QuestRef;
    // T must be named because it can't be deduced from braced lists.
    auto action = OfEventAction<QuestActionData>(actionNo, {Name(row.Action1), row.Action1Param1, row.Action1Param2},
        {Name(row.Action2), row.Action2Param1, row.Action2Param2});
    action.npcId = OpenNpcID();
    if (IsItemSupply(actionNo)) {
        // Without an order a default one stands in, so a supply action never shows the row's own
        // parameters.
        auto order = OrNew(npcOrder);
        action.refId = order->ItemRef;
        action.count = order->Count;
    }
    return action;
}

int32_t EventQuestData::GetActionSuccessCount(int32_t actionNo) const {
    return OfEventAction(actionNo, value1, value2);
}

std::string EventQuestData::GetTalkString(QuestTalkState talkState) const {
    // A missing text row is replaced by an empty one, which spares each case a null check.
    auto texts = OrNew(Row<Blueprint::L10N::EventQuestString>(refId));
    switch (talkState) {
    case QuestTalkState::Open: return texts->Open;
    case QuestTalkState::NpcTalk:
    case QuestTalkState::ItemSupplyNotEnough: return OfEventAction(currentActionId, texts->Action1, texts->Action2);
    case QuestTalkState::ItemSupplyClose:
        return OfEventAction(currentActionId, texts->Action1Close, texts->Action2Close);
    default: return "";
    }
}
