/*
 * Works out what main, side and term quests ask for, what skipping costs and what an NPC says.
 * Talking takes two steps: GetTalkState reduces the quest's progress to a state, and GetTalkString
 * turns such a state into localized text. Main and side quests share the base class's
 * GetTalkState, which reaches their data through virtual methods and needs QuestRef to be set.
 * Term quests stand apart: they combine the server's record with the row of the current stage, and
 * have their own versions of both steps.
 */
#include "state/quests/quest_data.h"
#include "core/game/server_clock.h"
#include "protocol/factory.h"
#include "protocol/quest.h"
#include "state/avatar/storage_data.h"
#include "state/data_helper.h"
#include "state/tables/expected_row.h"
#include <algorithm>

// Returns what an NPC waiting for goods has to say.
static QuestTalkState SupplyTalk(int32_t stuffRefID, int32_t count) {
    auto stuff = Row<Blueprint::Stuff>(stuffRefID);
    // The type of the goods decides which storage is searched, so goods without a row count as not
    // enough.
    bool isEnough = stuff && DataHelper::GetStorage(stuff->Type)->HasItem(stuffRefID, count);
    return isEnough ? QuestTalkState::ItemSupplyClose : QuestTalkState::ItemSupplyNotEnough;
}

static int32_t QuestSkipPrice(int32_t crystalsEach, int32_t goal, int32_t progress) {
    // The player pays for what is still missing: goal 10, progress 4 and 5 crystals each cost 30.
    // Progress 12 costs 0, not a negative price.
    return crystalsEach * std::max(goal - progress, 0);
}

// Returns the value that belongs to action 1, 2 or 3, or an empty value for any other number.
template<class T> static T OfAction(int32_t actionNo, const T& first, const T& second, const T& third) {
    switch (actionNo) {
    case 1: return first;
    case 2: return second;
    case 3: return third;
    default: return T();
    }
}

QuestTalkState QuestData::GetTalkState(int32_t npcId) const {
    // An offered quest speaks only through the NPC who offers it. With other NPCs it falls through
    // to None, since it isn't opened yet.
    if (IsOpenable() && npcId == OpenNpcID()) return QuestTalkState::Open;
    if (!IsOpened()) return QuestTalkState::None;
    auto action = GetActionData(currentActionId);
    // Names are compared because main and event quests have different enums for their actions.
    // Here refId is the NPC to talk to.
    if (action.strAction == Name(Blueprint::MainQuestActionType::NpcTalk) && npcId == action.refId)
        return QuestTalkState::NpcTalk;
    // The first name is used by main quests, the second by event quests. In both, refId is now the
    // goods and npcId the NPC who receives them.
    bool isSupply = action.strAction == Name(Blueprint::MainQuestActionType::FixedNpcOrderSupply) ||
                    action.strAction == Name(Blueprint::EventQuestActionType::NpcOrderSupply);
    return isSupply && npcId == action.npcId ? SupplyTalk(action.refId, action.count) : QuestTalkState::None;
}

// ---- main quests
void MainQuestData::SetCurrentAction(int32_t currentAction, int32_t progress1, int32_t progress2, int32_t progress3) {
    currentActionId = currentAction;
    value1 = progress1;
    value2 = progress2;
    value3 = progress3;
}

int32_t MainQuestData::Coin() const { return QuestRef->Coin; }
int32_t MainQuestData::Crystal() const { return QuestRef->Crystal; }
int32_t MainQuestData::Exp() const { return QuestRef->Exp; }
int32_t MainQuestData::Heart() const { return QuestRef->Heart; }
QuestData::Rewards MainQuestData::FurnitureReward() const { return QuestRef->FurnitureReward; }
QuestData::Rewards MainQuestData::EquipmentReward() const { return QuestRef->EquipmentReward; }
QuestData::Rewards MainQuestData::StuffReward() const { return QuestRef->StuffReward; }
QuestData::Rewards MainQuestData::ArtifactReward() const { return QuestRef->ArtifactReward; }
QuestData::Rewards MainQuestData::TicketReward() const { return QuestRef->TicketReward; }
int32_t MainQuestData::OpenNpcID() const { return QuestRef->OpenNpcID; }

Blueprint::MainQuestActionType MainQuestData::ActionType(int32_t actionNo) const {
    // A number other than 1 to 3 gives the enum's zero value.
    return OfAction(actionNo, QuestRef->Action1, QuestRef->Action2, QuestRef->Action3);
}

bool MainQuestData::IsItemSupply(int32_t actionId) const {
    return ActionType(actionId) == Blueprint::MainQuestActionType::FixedNpcOrderSupply;
}

QuestActionData MainQuestData::GetActionData(int32_t actionNo) const {
    // The braces fill strAction, refId, count and npcId in the order of their declaration, so
    // reordering the integers in QuestActionData would silently mix them up.
    auto& row = *QuestRef;
    switch (actionNo) {
    case 1: return {Name(row.Action1), row.Action1Param1, row.Action1Param2, row.Action1Param3};
    case 2: return {Name(row.Action2), row.Action2Param1, row.Action2Param2, row.Action2Param3};
    case 3: return {Name(row.Action3), row.Action3Param1, row.Action3Param2, row.Action3Param3};
    default: return {};
    }
}

int32_t MainQuestData::GetActionSuccessCount(int32_t actionNo) const {
    return OfAction(actionNo, value1, value2, value3);
}

int32_t MainQuestData::GetSkipCrystal(int32_t actionId) const {
    // The price depends on the type of the action, not on the quest. With a Crystal of 2, a count
    // of 5 and a progress of 3, skipping costs 4. A type without a row gives 0, as does an action
    // that has reached its count.
    auto price = Row<Blueprint::MainQuestSkip>(ActionType(actionId));
    return price ? QuestSkipPrice(price->Crystal, GetActionData(actionId).count, GetActionSuccessCount(actionId)) : 0;
}

std::string MainQuestData::GetTalkString(QuestTalkState talkState) const {
    auto texts = Row<Blueprint::L10N::MainQuestString>(refId);
    if (!texts) return "";
    switch (talkState) {
    case QuestTalkState::Open: return texts->Open;
    case QuestTalkState::NpcTalk:
    // Too few goods repeat the text of the action itself, so the NPC asks again.
    case QuestTalkState::ItemSupplyNotEnough:
        return OfAction(currentActionId, texts->Action1, texts->Action2, texts->Action3);
    case QuestTalkState::ItemSupplyClose:
        return OfAction(currentActionId, texts->Action1Close, texts->Action2Close, texts->Action3Close);
    // GetTalkState never returns Complete, so a caller who wants this text has to pass the state
    // itself.
    case QuestTalkState::Complete:
        return OfAction(currentActionId, texts->Action1Complete, texts->Action2Complete, texts->Action3Complete);
    default: return "";
    }
}

// ---- side quests
void SideQuestData::SetCurrentAction(int32_t action, int32_t progress) {
    currentActionId = action;
    value1 = progress;
}

int32_t SideQuestData::Coin() const { return QuestRef->Coin; }
int32_t SideQuestData::Exp() const { return QuestRef->Exp; }
int32_t SideQuestData::OpenNpcID() const { return QuestRef->OpenNpcID; }

QuestActionData SideQuestData::GetActionData(int32_t actionNo) const {
    if (actionNo != 1) return {};
    // npcId keeps its 0, because a side quest has no goods to deliver.
    return {Name(QuestRef->Action1), QuestRef->Action1Param1, QuestRef->Action1Param2};
}

std::string SideQuestData::GetTalkString(QuestTalkState talkState) const {
    auto texts = Row<Blueprint::L10N::SideQuestString>(refId);
    // Only the offer has a text. An opened side quest can still reach the state NpcTalk, but then
    // the string is empty.
    return texts && talkState == QuestTalkState::Open ? texts->Open : "";
}

// ---- term quests
Ref<TermQuestData> TermQuestData::GetTermQuestData(Ref<Orvo::TermQuest> termQuest) {
    if (!termQuest) return nullptr;
    // Checking the row here lets the other methods use TermQuestRef without a null check.
    auto row = ExpectedRow<Blueprint::TermQuest>(termQuest->TermQuestRef, "TermQuestRef is null: ");
    return row ? New<TermQuestData>(termQuest, row) : nullptr;
}

Ref<TermQuestData> TermQuestData::GetTermQuestData(
    int32_t termQuestRef, Orvo::TermQuestState questState, DateTime expireAt) {
    // Only three fields are filled in. The stage and the number of extensions keep their defaults.
    auto termQuest = New<Orvo::TermQuest>();
    termQuest->TermQuestRef = termQuestRef;
    termQuest->QuestState = questState;
    termQuest->ExpireAt = expireAt;
    return GetTermQuestData(termQuest);
}

Ref<Blueprint::TermQuestStage> TermQuestData::TermQuestStageRef() const {
    // Looked up anew on each call, so the result follows the record when the quest moves to
    // another stage.
    return ExpectedRow<Blueprint::TermQuestStage>(TermQuest->TermQuestStageRef, "TermQuestStageRef is null: ");
}

bool TermQuestData::IsShow() const {
    auto state = TermQuest->QuestState;
    return state != Orvo::TermQuestState::ClosedFail && state != Orvo::TermQuestState::ClosedSuccess;
}

bool TermQuestData::IsExpired() const {
    return TermQuest->ExpireAt < ServerClock->Now() && TermQuest->StageState == Orvo::TermQuestStageState::Playing;
}

bool TermQuestData::IsFacilityAction(int32_t facilityRef) const {
    // The states are tested before the stage is looked up, so a quest that isn't being played
    // doesn't log an error about its stage.
    if (TermQuest->QuestState != Orvo::TermQuestState::Accepted) return false;
    if (TermQuest->StageState != Orvo::TermQuestStageState::Playing) return false;
    auto stage = TermQuestStageRef();
    return stage && stage->Action == Blueprint::TermQuestActionType::FacilityAction && stage->Param1 == facilityRef;
}

Ref<Blueprint::TermQuestExtend> TermQuestData::GetCost() const {
    // Rows are numbered by extension, starting at 1: after two extensions, row 3 holds the next
    // price.
    return Row<Blueprint::TermQuestExtend>(TermQuest->ExtendCount + 1);
}

int32_t TermQuestData::GetSkipCrystal(int32_t stageRef) const {
    auto stage = TermQuestStageRef();
    // StageValue counts progress in the current stage only, so it can't price another one. With
    // SkipCrystal 3, Param2 10 and StageValue 8, the current stage costs 6.
    if (!stage || stage->ID != stageRef) return 0;
    return QuestSkipPrice(stage->SkipCrystal, stage->Param2, TermQuest->StageValue);
}

QuestTalkState TermQuestData::GetTalkState(int32_t npcId) const {
    auto state = TermQuest->QuestState;
    if (state == Orvo::TermQuestState::Add && npcId == TermQuestRef->OpenNpcID) return QuestTalkState::Open;
    // The stage is looked up only for an accepted quest; in other states it stays null and the NPC
    // has nothing to say.
    auto stage = state == Orvo::TermQuestState::Accepted ? TermQuestStageRef() : nullptr;
    if (!stage || TermQuest->StageState != Orvo::TermQuestStageState::Playing) return QuestTalkState::None;
    if (stage->Action == Blueprint::TermQuestActionType::NpcTalk && npcId == stage->Param1)
        return QuestTalkState::NpcTalk;
    // The parameters change their meaning with the action: for goods, Param1 is the item, Param2
    // the number and Param3 the NPC, while for NpcTalk Param1 is the NPC.
    if (stage->Action == Blueprint::TermQuestActionType::FixedNpcOrderSupply && npcId == stage->Param3)
        return SupplyTalk(stage->Param1, stage->Param2);
    return QuestTalkState::None;
}

std::string TermQuestData::GetTalkString(QuestTalkState talkState) const {
    // The offer's text belongs to the quest, the others to its current stage.
    switch (talkState) {
    case QuestTalkState::Open: return L10N(TermQuestRef)->OpenDialog;
    case QuestTalkState::NpcTalk:
    case QuestTalkState::ItemSupplyNotEnough: return L10N(TermQuestStageRef())->TalkDialog;
    case QuestTalkState::ItemSupplyClose: return L10N(TermQuestStageRef())->CloseDialog;
    case QuestTalkState::Complete: return L10N(TermQuestStageRef())->CompleteDialog;
    default: return "";
    }
}

bool TermQuestData::HasTalk(int32_t npcRefID) const {
    // At the exact moment of ExpireAt the NPC is already silent, though IsExpired becomes true
    // only after it.
    return TermQuest->ExpireAt > ServerClock->Now() && GetTalkState(npcRefID) != QuestTalkState::None;
}
