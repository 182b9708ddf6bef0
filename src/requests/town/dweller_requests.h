// Requests about the dwellers, who are identified by their groups. Their screens send only one request at a time:
//   if (requests->TryLock()) SendDwellerActionStop(dweller->GroupID)->Unlock(requests);
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// `dwellerRefID`: the table row of the dweller's new grade.
Ref<NetMessageContext> SendDwellerAdd(int32_t dwellerRefID);
Ref<NetMessageContext> SendDwellerUpgrade(int32_t groupID, int32_t dwellerRefID);
// The new tickets fly from `position`, a point in the UI. `sourceTicketCount` is what the player pays.
Ref<NetMessageContext> SendDwellerTicketExchange(
    Vec2 position, int32_t sourceTicketRef, int32_t targetTicketRef, int32_t sourceTicketCount);

Ref<NetMessageContext> SendDwellerActionRun(int32_t groupID, int32_t dwellerRefID);
Ref<NetMessageContext> SendDwellerActionStop(int32_t groupID);
Ref<NetMessageContext> SendDwellerActionCapacityIncrease();

// The experience flies from `position`, a point in the UI.
Ref<NetMessageContext> SendDwellerMissionBoxSupply(Vec2 position, int32_t missionNo, int16_t boxNo, int16_t count);
Ref<NetMessageContext> SendDwellerMissionClose(int32_t dwellerRefID, int32_t missionNo);

Ref<NetMessageContext> SendDwellerOrderSupply(int32_t groupID, List<int32_t> stuffRefs); // one entry for each item
Ref<NetMessageContext> SendDwellerOrderCollect(int32_t groupID);
Ref<NetMessageContext> SendDwellerOrderTimeSkip(int32_t groupID, int32_t costCrystal);
}
