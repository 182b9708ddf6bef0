// Requests that buy tickets and hearts, or pay with tickets.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendTicketShopItemBuy(int itemRef);
// The item flies from `from`, a point in the UI. stuffType: the storage that may be too full for it.
Ref<NetMessageContext> SendSeasonShopItemBuy(Vec2 from, int slotRef, Blueprint::StuffType stuffType);
Ref<NetMessageContext> SendHeartBuy(int heartShopRef);
Ref<NetMessageContext> SendRoseTicketBuy(int roseTicketShopRef);
Ref<NetMessageContext> SendRoseTicketSell(int ticketRef, int ticketCount, Ptr<SceneObject> slot);
// Uses a ticket that lets the player collect all products at once for a limited time.
Ref<NetMessageContext> SendMultiCollectBuy(int multiCollectRef);
}
