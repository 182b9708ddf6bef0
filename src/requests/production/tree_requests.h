// Requests about fruit trees. Each callback runs last, whatever the result.
#pragma once
#include "engine/math/vec3.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;
class TreeController;

namespace NetworkHelper {
void SendTreeAdd(int treeRef, Ref<Orvo::GrPos> pos, Ref<GOAction<>> nextFun);
void SendTreeMove(int treeNo, Ref<Orvo::GrPos> pos, Ref<GOAction<>> nextFun = nullptr);
Ref<NetMessageContext> SendTreeRevive(int treeNo, int treeRef);
void SendTreeFruitWater(int treeNo, Vec3 position, Action<Orvo::TreeResult> ackHandler);
// Locks the tree until the answer; sends nothing when it is locked already.
void SendTreeFruitBearNow(Ref<TreeController> tree, int crystalSum, Ref<GOAction<>> underflowCrystalHandler);

// These two leave the answer's TreeChangeList to the caller.
void SendTreeRemove(List<int32_t> treeNoList, Action<Ref<Orvo::TreeRemoveAck>> ackHandler);
void SendTreePickFruit(List<int32_t> targetList, Action<Ref<Orvo::TreeFruitCollectAck>> ackHandler);
}
