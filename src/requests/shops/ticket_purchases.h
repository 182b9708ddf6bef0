// Requests that buy tickets and hearts, or pay with tickets. The callbacks run whatever the result.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendTicketShopItemBuy(int itemRef, Ref<GOAction<>> next);
// What is bought flies from `from`, a point of the UI. stuffType: the store that may be too full for it.
void SendSeasonShopItemBuy(Vec2 from, int slotRef, Blueprint::StuffType stuffType, Action<> next);
void SendHeartBuy(int heartShopRef, Ref<GOAction<>> ackHandler);
void SendRoseTicketBuy(int roseTicketShopRef, Ref<GOAction<>> ackHandler);
Ref<NetMessageContext> SendRoseTicketSell(int ticketRef, int ticketCount, Ptr<SceneObject> slot);
Ref<NetMessageContext> SendMultiCollectBuy(int multiCollectRef); // starts collecting at once, for a ticket
}
