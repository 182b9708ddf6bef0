// Requests about ranches, their livestock, and wild animals.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"
#include <map>

class AssetBasketData;
class LivestockData;
class NetMessageContext;

namespace NetworkHelper {
// ---- ranches
// Positions are in the area on screen.
Ref<NetMessageContext> SendRanchAdd(int ranchRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendRanchMove(int ranchNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
void SendRanchRemove(int ranchNo, int ranchRefID);
Ref<NetMessageContext> SendRanchComplete(int ranchNo); // call this when the construction time is up
Ref<NetMessageContext> SendRanchCompleteNow(int ranchNo, int ranchRefID, int costCrystalSum);

// ---- livestock
Ref<NetMessageContext> SendLivestockBuy(int livestockRef, int ranchNo);
Ref<NetMessageContext> SendLivestockFeedPut(
    Ref<AssetBasketData> assetBasket, List<Ref<Orvo::RanchLiveStock>> targetList);
// `livestockQtys`: the number of animals of each kind, keyed by the ID of its table row.
Ref<NetMessageContext> SendLivestockProductCollect(Ref<AssetBasketData> assetBasket,
    List<Ref<Orvo::RanchLiveStock>> targetList, std::map<int32_t, int32_t> livestockQtys);
// On success, the animal's ranch is selected, unless the player has moved on to something else.
Ref<NetMessageContext> SendLivestockProductFinishNow(Ref<LivestockData> animal, int crystalCost);

// ---- wild animals
Ref<NetMessageContext> SendAnimalKick(int64_t animalId, Vec3 position); // its reward appears at `position`
}
