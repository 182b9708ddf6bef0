// Requests about the dwellers, whom the service knows by their groups. The caller locks his screen before, and releases it
// whatever the answer:   SendDwellerActionStop(dweller->GroupID)->OnSuccess(raise)->Then([SELF](std::string) { ... });
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
using Answered = Ref<NetMessageContext>;

// By the row of the grade that he is to have.
Answered SendDwellerAdd(int32_t dwellerRefID);
Answered SendDwellerUpgrade(int32_t groupID, int32_t dwellerRefID);
// The new tickets fly from that point of the screen. `sourceTicketCount` is what the player gives.
Answered SendDwellerTicketExchange(
    Vec2 position, int32_t sourceTicketRef, int32_t targetTicketRef, int32_t sourceTicketCount);

Answered SendDwellerActionRun(int32_t groupID, int32_t dwellerRefID);
Answered SendDwellerActionStop(int32_t groupID);
Answered SendDwellerActionCapacityIncrease();

// The experience flies from that point of the screen.
Answered SendDwellerMissionBoxSupply(Vec2 position, int32_t missionNo, int16_t boxNo, int16_t count);
Answered SendDwellerMissionClose(int32_t dwellerRefID, int32_t missionNo);

Answered SendDwellerOrderSupply(int32_t groupID, List<int32_t> stuffRefs); // one for each piece
Answered SendDwellerOrderCollect(int32_t groupID);
Answered SendDwellerOrderTimeSkip(int32_t groupID, int32_t costCrystal);
}
