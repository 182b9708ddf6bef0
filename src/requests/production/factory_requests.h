// Requests about factories, their queues, skins and skills. Before completing a factory, upgrading its capacity or
// changing its queue, the caller must lock it, and add its Unlock to the returned context.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class AssetBasketData;
class FactoryData;
class NetMessageContext;

namespace NetworkHelper {
// ---- building
Ref<NetMessageContext> SendFactoryAdd(int factoryRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendFactoryMove(int64_t factoryId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
void SendFactoryRemove(int64_t factoryId, int factoryRefID);
Ref<NetMessageContext> SendFactoryComplete(int64_t factoryId); // call this when the construction time is up
Ref<NetMessageContext> SendFactoryCompleteNow(int64_t factoryId, int factoryRefID, int costCrystalSum);
Ref<NetMessageContext> SendFactoryCapacityUpgrade(Ref<FactoryData> data, int16_t capacity);

// ---- the queue
Ref<NetMessageContext> SendFactoryProductAdd(Ref<FactoryData> data, int itemRefId);
// Locks the products in the queue until the response has been handled.
Ref<NetMessageContext> SendFactoryProductCollect(
    Ref<AssetBasketData> assetBasket, Ref<FactoryData> data, List<int64_t> factoryProductIdList);
Ref<NetMessageContext> SendFactoryProductCollectMulti(List<Ref<Orvo::FactoryProductCollect>> factoryProductList);
Ref<NetMessageContext> SendFactoryProductTimeSkip(Ref<FactoryData> data, int64_t productId, int ticketRef);
Ref<NetMessageContext> SendFactoryProductFinishNow(Ref<FactoryData> data, int64_t productId, int costCrystalSum);
Ref<NetMessageContext> SendFactoryProductFinishNowByTicket(
    Ref<FactoryData> data, int64_t productId, int ticketRef, int ticketCount);
Ref<NetMessageContext> SendFactoryProductRemove(Ref<FactoryData> data, int64_t productId, int stuffRefID);
Ref<NetMessageContext> SendFactoryProductReorder(Ref<FactoryData> data, List<int64_t> productNoList);

// ---- skins and skills
Ref<NetMessageContext> SendFactorySkinBuy(int skinRef);
Ref<NetMessageContext> SendFactorySkinApply(int skinRef);
Ref<NetMessageContext> SendFactorySkillAdd(int skillRef);
}
