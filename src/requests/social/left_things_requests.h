// Requests about what players leave in each other's towns: parcels, roses and the gift of the day. An ackHandler or nextFun
// comes last, whatever the result; each may be absent.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendPackageAdd(
    std::string text, int refID, int16_t itemCount, Ref<Orvo::GrPos> pos, Action<Orvo::PackageResult> ackHandler);
void SendPackageRemove(int packageNo, Action<> nextFun);
// The goods are on their way into the store already, by that flight.
void SendPackageCollect(
    int packageNo, int64_t senderID, int64_t storageFxID, Ref<GOAction<Orvo::PackageResult>> ackHandler);

void SendPosyAdd(int ticketRef, int ticketCount, Ref<Orvo::GrPos> pos, Action<Orvo::PosyResult> ackHandler);
void SendPosyCollect(int posyNo, int64_t senderID, Ref<GOAction<>> nextFun);

void SendFriendGiftAdd(Ref<Orvo::GrPos> pos);
void SendFriendGiftCollect(int friendGiftNo, int64_t senderID, Action<Ref<Orvo::FriendGiftCollectAck>> ackHandler);
}
