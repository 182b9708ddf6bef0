// Requests about farm plots and their crops. The jobs of the answer run before the callback or the context's handlers.
#pragma once
#include "engine/object/component.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

struct AssetBasketData;
class NetMessageContext;

namespace NetworkHelper {
using FarmResultAction = Action<Orvo::FarmResult>;

void SendFarmAdd(int farmRefId, Ref<Orvo::GrPos> pos, Ref<GOAction<>> nextFun);
void SendFarmMove(int farmNo, Ref<Orvo::GrPos> pos, Ref<GOAction<>> nextFun = nullptr);
void SendFarmRemove(int farmNo);
Ref<NetMessageContext> SendFarmCropAdd(Ref<AssetBasketData> assetBasket, int cropRefID, List<int32_t> targetList);
Ref<NetMessageContext> SendFarmCropAddByDia(int cropRefID, int farmNo);
Ref<NetMessageContext> SendFarmCropFinishNow(int farmNo, int cropRef, int crystalCost);
void SendFarmCropCollect(
    Ref<AssetBasketData> assetBasket, List<int32_t> targetList, Vec3 position, FarmResultAction ackHandler);
void SendFarmCropWater(int farmNo, Vec3 position, FarmResultAction ackHandler); // locks the farm; ackHandler unlocks it
Ref<NetMessageContext> SendFarmCropCollectMulti(List<int32_t> targetList);
}
