// Requests about what players leave in other towns: parcels, roses and daily gifts. Reading one opens its screen.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendPackageAdd(std::string text, int refID, int16_t itemCount, Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendPackageRead(int packageNo);
Ref<NetMessageContext> SendPackageRemove(int packageNo);
Ref<NetMessageContext> SendPackageCollect(int packageNo, int64_t senderID, Vec2 from); // the goods fly from `from`

Ref<NetMessageContext> SendPosyAdd(int ticketRef, int ticketCount, Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendPosyRead(int posyNo);
Ref<NetMessageContext> SendPosyCollect(int posyNo, int64_t senderID);

void SendFriendGiftAdd(Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendFriendGiftRead(int friendGiftNo);
Ref<NetMessageContext> SendFriendGiftCollect(int friendGiftNo, int64_t senderID);
}
