// Requests about specialty makers.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"

class NetMessageContext;
class SpecialtyMakerData;

namespace NetworkHelper {
// Adding takes the maker out of storage, and removing puts it back.
Ref<NetMessageContext> SendSpecialtyMakerAdd(
    int specialtyMakerRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
void SendSpecialtyMakerRemove(int specialtyNo);
Ref<NetMessageContext> SendSpecialtyMakerMove(int specialtyNo, Ref<Orvo::GrPos> pos, Blueprint::Direction direction);

Ref<NetMessageContext> SendSpecialtyMakerCollect(int specialtyNo, int specialtyMakerRefID, Vec3 position);
Ref<NetMessageContext> SendSpecialtyMakerLevelUp(int specialtyNo);
Ref<NetMessageContext> SendSpecialtyMakerUpgrade(int specialtyNo, int materialSpecialtyRef);

// Visitors can lend a hand. The owner decides who may do that, and accepts or declines the help.
Ref<NetMessageContext> SendSpecialtyMakerHand(int specialtyNo, int specialtyRefID);
void SendSpecialtyMakerHanderTarget(int specialtyNo, Orvo::SpecialtyMakerHanderTargetType handerTarget);
Ref<NetMessageContext> SendSpecialtyMakerHanderConfirm(
    int specialtyNo, int specialtyMakerRefID, int64_t handerID, bool handerAccept);
void SendSpecialtyMakerHanderConfirmAll(List<Ref<SpecialtyMakerData>> specialtyDatas, bool handerAccept);
}
