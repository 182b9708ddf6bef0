// Requests about the player's town as a whole: more land, additional areas, its name and its sky.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendSiteOpen(int slotId);
Ref<NetMessageContext> SendTownAdd(int townRefID);
void SendTownNameChange(std::string townName);
void SendTownDayNightStateChangeReq(Orvo::TownDayNightState townDayNightState);
}
