// Requests about the dwellers, whom the service knows by their groups. Their screens have one under way at a time:
//   if (requests->TryLock()) SendDwellerActionStop(dweller->GroupID)->Unlock(requests);
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// By the row of the grade that he is to have.
Ref<NetMessageContext> SendDwellerAdd(int32_t dwellerRefID);
Ref<NetMessageContext> SendDwellerUpgrade(int32_t groupID, int32_t dwellerRefID);
// The new tickets fly from that point of the screen. `sourceTicketCount` is what the player gives.
Ref<NetMessageContext> SendDwellerTicketExchange(
    Vec2 position, int32_t sourceTicketRef, int32_t targetTicketRef, int32_t sourceTicketCount);

Ref<NetMessageContext> SendDwellerActionRun(int32_t groupID, int32_t dwellerRefID);
Ref<NetMessageContext> SendDwellerActionStop(int32_t groupID);
Ref<NetMessageContext> SendDwellerActionCapacityIncrease();

// The experience flies from that point of the screen.
Ref<NetMessageContext> SendDwellerMissionBoxSupply(Vec2 position, int32_t missionNo, int16_t boxNo, int16_t count);
Ref<NetMessageContext> SendDwellerMissionClose(int32_t dwellerRefID, int32_t missionNo);

Ref<NetMessageContext> SendDwellerOrderSupply(int32_t groupID, List<int32_t> stuffRefs); // one for each piece
Ref<NetMessageContext> SendDwellerOrderCollect(int32_t groupID);
Ref<NetMessageContext> SendDwellerOrderTimeSkip(int32_t groupID, int32_t costCrystal);
}
