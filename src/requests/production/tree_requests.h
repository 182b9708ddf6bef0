// Requests about fruit trees.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendTreeAdd(int treeRef, Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendTreeMove(int treeNo, Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendTreeRevive(int treeNo, int treeRef);
Ref<NetMessageContext> SendTreeFruitWater(int treeNo, Vec3 position); // its reward appears at `position`
Ref<NetMessageContext> SendTreeFruitBearNow(int treeNo, int crystalSum);

// The caller must apply the TreeChangeList of the TreeRemoveAck or TreeFruitCollectAck.
Ref<NetMessageContext> SendTreeRemove(List<int32_t> treeNoList);
Ref<NetMessageContext> SendTreePickFruit(List<int32_t> targetList);
}
