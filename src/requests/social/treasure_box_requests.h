// Requests about the treasure box that the player finds in another's town.
#pragma once
#include "engine/object/obj.h"

class AssetBasketData;
class NetMessageContext;

namespace NetworkHelper {
void SendTreasureBoxOpen(int32_t treasureBoxRef); // lifts its lid
// The basket has what the player has been shown to pay. UIStateTreasureBox shows what he gets.
Ref<NetMessageContext> SendTreasureBoxCollect(int32_t treasureBoxRef, Ref<AssetBasketData> paid);
}
