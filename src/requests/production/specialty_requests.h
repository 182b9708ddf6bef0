// Requests about specialty makers.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"

class NetMessageContext;
class SpecialtyMakerData;

namespace NetworkHelper {
// From storage, and back into it.
Ref<NetMessageContext> SendSpecialtyMakerAdd(
    int specialtyMakerRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
void SendSpecialtyMakerRemove(int specialtyNo);
Ref<NetMessageContext> SendSpecialtyMakerMove(int specialtyNo, Ref<Orvo::GrPos> pos, Blueprint::Direction direction);

Ref<NetMessageContext> SendSpecialtyMakerCollect(int specialtyNo, int specialtyMakerRefID, Vec3 position);
Ref<NetMessageContext> SendSpecialtyMakerLevelUp(int specialtyNo);
Ref<NetMessageContext> SendSpecialtyMakerUpgrade(int specialtyNo, int materialSpecialtyRef);

// A visitor lends a hand; the owner says who may, and accepts or turns down the one who did.
Ref<NetMessageContext> SendSpecialtyMakerHand(int specialtyNo, int specialtyRefID);
void SendSpecialtyMakerHanderTarget(int specialtyNo, Orvo::SpecialtyMakerHanderTargetType handerTarget);
Ref<NetMessageContext> SendSpecialtyMakerHanderConfirm(
    int specialtyNo, int specialtyMakerRefID, int64_t handerID, bool handerAccept);
void SendSpecialtyMakerHanderConfirmAll(List<Ref<SpecialtyMakerData>> specialtyDatas, bool handerAccept);
}
