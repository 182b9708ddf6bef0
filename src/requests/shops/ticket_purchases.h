// Requests that buy tickets and hearts, or pay with tickets.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendTicketShopItemBuy(int itemRef);
// What is bought flies from `from`, a point of the UI. stuffType: the store that may be too full for it.
Ref<NetMessageContext> SendSeasonShopItemBuy(Vec2 from, int slotRef, Blueprint::StuffType stuffType);
Ref<NetMessageContext> SendHeartBuy(int heartShopRef);
Ref<NetMessageContext> SendRoseTicketBuy(int roseTicketShopRef);
Ref<NetMessageContext> SendRoseTicketSell(int ticketRef, int ticketCount, Ptr<SceneObject> slot);
Ref<NetMessageContext> SendMultiCollectBuy(int multiCollectRef); // starts collecting at once, for a ticket
}
