// Requests about the dragon boats of the town on screen. The caller must lock all boats first:
//   auto boats = LockStorage->Boat;
//   if (boats->TryLock()) SendBoatAdd(1)->Unlock(boats);
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendBoatAdd(int boatRefID);
Ref<NetMessageContext> SendBoatSwitch(int boatRefID); // replaces the boat's order
Ref<NetMessageContext> SendBoatBoxSupply(int boatRefID, List<int16_t> boxNoList);
Ref<NetMessageContext> SendBoatBoxSupplyItem(int boatRefID, int16_t boxNo); // fills a box in another player's town
Ref<NetMessageContext> SendBoatHelp(int boatRefID, int16_t boxNo);          // asks other players for the box's goods
Ref<NetMessageContext> SendBoatHelpConfirm(int boatRefID, int16_t boxNo);   // accepts a helper's goods
Ref<NetMessageContext> SendBoatRewardCollectItem(int boatRefID);
Ref<NetMessageContext> SendBoatRewardCoolTimeSkip(int boatRefID, int crystal); // `crystal`: the price on the screen
}
