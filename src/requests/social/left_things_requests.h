// Requests about what players leave in each other's towns: parcels, roses and the gift of the day. An ackHandler or nextFun
// comes last, whatever the result; each may be absent. What the player has picked up opens on its screen.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendPackageAdd(
    std::string text, int refID, int16_t itemCount, Ref<Orvo::GrPos> pos, Action<Orvo::PackageResult> ackHandler);
void SendPackageRead(int packageNo);
void SendPackageRemove(int packageNo, Action<> nextFun);
void SendPackageCollect(
    int packageNo, int64_t senderID, Vec2 from, Ref<GOAction<>> nextFun); // the goods fly from there

void SendPosyAdd(int ticketRef, int ticketCount, Ref<Orvo::GrPos> pos, Action<Orvo::PosyResult> ackHandler);
void SendPosyRead(int posyNo);
void SendPosyCollect(int posyNo, int64_t senderID, Ref<GOAction<>> nextFun);

void SendFriendGiftAdd(Ref<Orvo::GrPos> pos);
void SendFriendGiftRead(int friendGiftNo);
void SendFriendGiftCollect(int friendGiftNo, int64_t senderID, Action<Ref<Orvo::FriendGiftCollectAck>> ackHandler);
}
