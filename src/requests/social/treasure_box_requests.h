// Requests about the treasure box that the player finds in another player's town.
#pragma once
#include "engine/object/obj.h"

class AssetBasketData;
class NetMessageContext;

namespace NetworkHelper {
void SendTreasureBoxOpen(int32_t treasureBoxRef); // only lifts the lid; SendTreasureBoxCollect gets the contents
// `paid` contains what the HUD has already shown as paid. UIStateTreasureBox shows what the player gets.
Ref<NetMessageContext> SendTreasureBoxCollect(int32_t treasureBoxRef, Ref<AssetBasketData> paid);
}
