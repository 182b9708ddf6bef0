// Requests about farm plots and their crops.
#pragma once
#include "engine/math/vec3.h"
#include "engine/object/obj.h"
#include "protocol/names.h"

// Declares the calls that send requests for farm plots and crops, with plots named by number and
// the kinds of farm and crop by ref.
struct AssetBasketData;
class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendFarmAdd(int farmRefId, Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendFarmMove(int farmNo, Ref<Orvo::GrPos> pos);
// Returns no context, so the caller can add nothing to the handling of the answer.
void SendFarmRemove(int farmNo);
// Changes in silo and barn stock go through `assetBasket`.
Ref<NetMessageContext> SendFarmCropAdd(Ref<AssetBasketData> assetBasket, int cropRefID, List<int32_t> targetList);
Ref<NetMessageContext> SendFarmCropAddByDia(int cropRefID, int farmNo);
Ref<NetMessageContext> SendFarmCropFinishNow(int farmNo, int cropRef, int crystalCost);
// The rewards of these two appear at `position`.
Ref<NetMessageContext> SendFarmCropCollect(Ref<AssetBasketData> assetBasket, List<int32_t> targetList, Vec3 position);
Ref<NetMessageContext> SendFarmCropWater(int farmNo, Vec3 position);
Ref<NetMessageContext> SendFarmCropCollectMulti(List<int32_t> targetList);
}
