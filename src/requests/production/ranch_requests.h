// Requests about ranches, their livestock, and wild animals. Callbacks may be null. They run last, whatever the result,
// unless it says otherwise.
#pragma once
#include "engine/math/vec3.h"
#include "foundation/go_action.h"
#include "protocol/names.h"
#include <map>

class AssetBasketData;
class LivestockController;
class NetMessageContext;

namespace NetworkHelper {
// ---- ranches, into the area on screen
void SendRanchAdd(int ranchRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendRanchMove(int ranchNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendRanchRemove(int ranchNo, int ranchRefID);
Ref<NetMessageContext> SendRanchComplete(int ranchNo); // when its building time is over
Ref<NetMessageContext> SendRanchCompleteNow(int ranchNo, int ranchRefID, int costCrystalSum);

// ---- livestock
void SendLivestockBuy(int livestockRef, int ranchNo, Ref<GOAction<>> ackHandler);

// Its callback runs only after a success.
void SendLivestockFeedPut(
    Ref<AssetBasketData> assetBasket, List<Ref<Orvo::RanchLiveStock>> targetList, Action<> ackHandler);

// `livestockQtys`: how many of each row they are.
void SendLivestockProductCollect(Ref<AssetBasketData> assetBasket, List<Ref<Orvo::RanchLiveStock>> targetList,
    std::map<int32_t, int32_t> livestockQtys, Action<Orvo::LivestockResult> ackHandler);

// Locks the animal until the answer; sends nothing when it is locked already. After a success its ranch is selected.
void SendLivestockProductFinishNow(
    Ref<LivestockController> ctrl, int crystalCost, Ref<GOAction<>> underflowCrystalHandler);

// ---- wild animals
void SendAnimalKick(int64_t animalId, Vec3 position); // its reward appears there
}
