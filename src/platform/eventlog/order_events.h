// Analytics events for orders, dwellers and event quests.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
using Materials = List<Ref<Orvo::MaterialItem>>;

// ---- the order board
void OnBoardOrderItemSupply(int32_t slotNo, Materials materials, Ref<EventLogArgs> args);
// Tag sets the slot on the log before the assets are passed. Supplying, collecting and skipping
// use the same slot key, so the Source is what tells these events apart.
inline void OnBoardOrderItemCollect(int32_t slotNo, Ref<AssetArgs> assets) {
    ActionLog(Source::BoardOrderItemCollect).Tag(Key::SlotNo, slotNo).OnAssetChanged(assets);
}
inline void OnBoardOrderItemSkipCoolTime(int32_t slotNo, MoneyChanges money) {
    ActionLog(Source::BoardOrderItemSkipCoolTime).Tag(Key::SlotNo, slotNo).OnMoneyChanged(money);
}

// ---- boats
inline void OnBoatAdd(int32_t boatRef, Ref<AssetArgs> assets) {
    ActionLog(Source::BoatAdd).Tag(Key::BoatRef, boatRef).OnAssetChanged(assets);
}
inline void OnBoatSwitch(int32_t boatRef, Ref<AssetArgs> assets) {
    ActionLog(Source::BoatSwitch).Tag(Key::BoatRef, boatRef).OnAssetChanged(assets);
}
// `supplied` and `helped` are null unless the boat is now full. The same holds for OnBoatBoxHelpClose.
void OnBoatBoxSupply(int32_t boatRef, int32_t boxNo, Materials supplied, Materials helped, Ref<EventLogArgs> args);
// Tags the resident as well as the boat and box. It takes no materials and sends no completion
// report to the publisher, unlike OnBoatBoxSupply.
inline void OnBoatBoxSupplyHelp(int64_t residentID, int32_t boatRef, int32_t boxNo, Ref<AssetArgs> assets) {
    ActionLog(Source::BoatBoxSupplyHelp)
        .Tag(Key::ResidentID, residentID)
        .Tag(Key::BoatRef, boatRef)
        .Tag(Key::BoxNo, boxNo)
        .OnAssetChanged(assets);
}
// No change is passed in, so there is no On... call to end the chain and the pairs go straight to
// Record. Across these events a chain that uses Tag ends in an On... call; keep to that when
// adding one.
inline void OnBoatBoxNeedHelp(int32_t boatRef, int32_t boxNo) {
    ActionLog(Source::BoatBoxNeedHelp).Record({{Key::BoatRef, boatRef}, {Key::BoxNo, boxNo}});
}
// Logs the box on every call, but reports to the publisher only when at least one of the two lists
// has items.
void OnBoatBoxHelpClose(int32_t boatRef, int32_t boxNo, Materials supplied, Materials helped, Ref<EventLogArgs> args);
// Takes no boatRef, so the event has no key that names a boat.
inline void OnBoatRewardCoolTimeSkip(Ref<AssetArgs> assets) {
    ActionLog(Source::BoatRewardCoolTimeSkip).OnAssetChanged(assets);
}
inline void OnBoatRewardCollect(int32_t boatRef, Ref<AssetArgs> assets) {
    ActionLog(Source::BoatRewardCollect).Tag(Key::BoatRef, boatRef).OnAssetChanged(assets);
}

// ---- dwellers
inline void OnDwellerAdd(int32_t dwellerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::DwellerAdd).Tag(Key::DwellerRef, dwellerRef).OnAssetChanged(assets);
}
inline void OnDwellerUpgrade(int32_t dwellerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::DwellerUpgrade).Tag(Key::DwellerRef, dwellerRef).OnAssetChanged(assets);
}
// The result is logged as the plain number the caller passes, with no mapping or range check here.
inline void OnDwellerAction(int32_t dwellerRef, int32_t result, MoneyChanges money) {
    ActionLog(Source::DwellerAction)
        .Record({{Key::DwellerRef, dwellerRef}, {Key::Result, result}})
        .OnMoneyChanged(money);
}
// Names the mission and box but no dweller. OnDwellerMissionBoxCompleted names the dweller and
// mission but no box, so MissionNo is the key the two have in common.
inline void OnDwellerMissionBoxSupply(int64_t missionNo, int32_t boxNo, Ref<AssetArgs> assets) {
    ActionLog(Source::DwellerMissionBoxSupply)
        .Tag(Key::MissionNo, missionNo)
        .Tag(Key::BoxNo, boxNo)
        .OnAssetChanged(assets);
}
inline void OnDwellerMissionBoxCompleted(int32_t dwellerRef, int64_t missionNo) {
    ActionLog(Source::DwellerMissionBoxCompleted).Record({{Key::DwellerRef, dwellerRef}, {Key::MissionNo, missionNo}});
}
inline void OnDwellerMissionClose(int32_t dwellerRef, int64_t missionNo, Ref<EventLogArgs> args) {
    ActionLog(Source::DwellerMissionClose)
        .Tag(Key::DwellerRef, dwellerRef)
        .Tag(Key::MissionNo, missionNo)
        .OnEventLogArgs(args);
}
// The reference goes under DwellerGroupRef, not DwellerRef, as in the other dweller order events.
// Barn and silo changes come as separate lists, so two calls are chained in place of one
// OnAssetChanged.
inline void OnDwellerOrderSupply(
    int32_t groupRef, List<Ref<Orvo::BarnChangeBase>> barn, List<Ref<Orvo::SiloChangeBase>> silo) {
    ActionLog(Source::DwellerOrderSupply).Tag(Key::DwellerGroupRef, groupRef).OnBarnChanged(barn).OnSiloChanged(silo);
}
inline void OnDwellerOrderCollect(int32_t groupRef, Ref<EventLogArgs> args) {
    ActionLog(Source::DwellerOrderCollect).Tag(Key::DwellerGroupRef, groupRef).OnEventLogArgs(args);
}
inline void OnDwellerOrderTimeSkip(int32_t groupRef, Ref<AssetArgs> assets) {
    ActionLog(Source::DwellerOrderTimeSkip).Tag(Key::DwellerGroupRef, groupRef).OnAssetChanged(assets);
}

// ---- event quests
inline void OnEventQuestSync(Ref<EventLogArgs> args) { ActionLog(Source::EventQuestSync).OnEventLogArgs(args); }
// Event quests log under the general key QuestRef; the EventQuest sources mark what kind of quest
// it is.
inline void OnEventQuestAccept(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::EventQuestAccept).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnEventQuestClose(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::EventQuestClose).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnEventQuestNpcOrderSupply(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::EventQuestNpcOrderSupply).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}

// ---- time orders
inline void OnTimeOrderAccept(int32_t timeOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TimeOrderAccept).Tag(Key::TimeOrderRef, timeOrderRef).OnEventLogArgs(args);
}
// Takes no order reference, so anything that describes the added order has to come in args.
inline void OnTimeOrderAdd(Ref<EventLogArgs> args) { ActionLog(Source::TimeOrderAdd).OnEventLogArgs(args); }
// After the log, also reports the supplied materials to the publisher as "timeorder", with no test
// for an empty list. There is no helped list for these orders, so null is passed for it.
void OnTimeOrderClose(int32_t timeOrderRef, Materials supplied, Ref<EventLogArgs> args);
inline void OnTimeOrderDrop(int32_t timeOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TimeOrderDrop).Tag(Key::TimeOrderRef, timeOrderRef).OnEventLogArgs(args);
}
inline void OnTimeOrderExtend(int32_t timeOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TimeOrderExtend).Tag(Key::TimeOrderRef, timeOrderRef).OnEventLogArgs(args);
}
// Logs the supply only; the report to the publisher waits for OnTimeOrderClose.
inline void OnTimeOrderSupply(int32_t timeOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TimeOrderSupply).Tag(Key::TimeOrderRef, timeOrderRef).OnEventLogArgs(args);
}
inline void OnTimeOrderSwitch(int32_t timeOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TimeOrderSwitch).Tag(Key::TimeOrderRef, timeOrderRef).OnEventLogArgs(args);
}

// ---- Willow's orders
inline void OnWillowOrderBuy(Ref<EventLogArgs> args) { ActionLog(Source::WillowOrderBuy).OnEventLogArgs(args); }
// Like a time order, reports the supplied materials to the publisher once the close is logged,
// with null for the helped ones.
void OnWillowOrderClose(int32_t willowOrderRef, Materials supplied, Ref<EventLogArgs> args);
inline void OnWillowOrderDrop(int32_t willowOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::WillowOrderDrop).Tag(Key::WillowOrderRef, willowOrderRef).OnEventLogArgs(args);
}
inline void OnWillowOrderExtend(int32_t willowOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::WillowOrderExtend).Tag(Key::WillowOrderRef, willowOrderRef).OnEventLogArgs(args);
}
inline void OnWillowOrderSupply(int32_t willowOrderRef, Ref<EventLogArgs> args) {
    ActionLog(Source::WillowOrderSupply).Tag(Key::WillowOrderRef, willowOrderRef).OnEventLogArgs(args);
}

// ---- the raft
void OnRaftBoxHelpClose(int32_t boxNo, int64_t helperID); // if this completes a line of boxes, also logs the line
inline void OnRaftBoxNeedHelp(int32_t stuffRef, int32_t count, int32_t boxNo) {
    ActionLog(Source::RaftBoxNeedHelp).Record({{Key::StuffRef, stuffRef}, {Key::Count, count}, {Key::BoxNo, boxNo}});
}
void OnRaftBoxSupply(int32_t boxNo, Ref<EventLogArgs> args); // if this completes a line of boxes, also logs the line
// Does not run the line check that OnRaftBoxSupply does, so no line outcome is logged from here.
inline void OnRaftBoxSupplyHelp(int64_t residentID, int32_t boxNo, Ref<EventLogArgs> args) {
    ActionLog(Source::RaftBoxSupplyHelp).Tag(Key::ResidentID, residentID).Tag(Key::BoxNo, boxNo).OnEventLogArgs(args);
}
// autoClose is logged as 1 or 0 under Auto. Both lists go to the publisher without the emptiness
// test used for boats, so a close is reported even with nothing supplied.
void OnRaftClose(bool autoClose, Materials supplied, Materials helped, Ref<EventLogArgs> args);

// ---- attractions
inline void OnFacilityAttractionAccept(Ref<EventLogArgs> args) {
    ActionLog(Source::FacilityAttractionAccept).OnEventLogArgs(args);
}
inline void OnFacilityAttractionAdd(Ref<EventLogArgs> args) {
    ActionLog(Source::FacilityAttractionAdd).OnEventLogArgs(args);
}
// The facility number is left unnamed because it is not logged; only args reach the event. The
// same goes for OnFacilityAttractionRemove.
inline void OnFacilityAttractionClose(int32_t /*facilityNo*/, Ref<EventLogArgs> args) {
    ActionLog(Source::FacilityAttractionClose).OnEventLogArgs(args);
}
// Adds the resident's ID from DataManager to the caller's facility number, so the resident data
// must be loaded before the call.
void OnFacilityAttractionHelperPlay(int32_t facilityNo, Ref<EventLogArgs> args);
inline void OnFacilityAttractionPlayValueFill(int32_t facilityNo, Ref<EventLogArgs> args) {
    ActionLog(Source::FacilityAttractionPlayValueFill).Tag(Key::FacilityNo, facilityNo).OnEventLogArgs(args);
}
inline void OnFacilityAttractionRemove(int32_t /*facilityNo*/, Ref<EventLogArgs> args) {
    ActionLog(Source::FacilityAttractionRemove).OnEventLogArgs(args);
}
}
