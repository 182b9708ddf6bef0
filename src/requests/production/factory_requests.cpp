/*
 * Sends the player's actions on factories to the server, from placing a building through its
 * production queue to skins and skills, and applies the answers. Most functions fill a request and
 * give Send a callback, which turns the change lists of the response into jobs and adds an
 * analytics log. Prices come from the caller and go to the server, while the local balance changes
 * through the lists that come back. No local state changes here before the response, except that
 * collecting from one factory first marks the products in the queue's Locks.
 */
#include "requests/production/factory_requests.h"
#include "jobs/production/factory_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "protocol/factory.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include <algorithm>

namespace NetworkHelper {
using namespace Orvo;

template<class Request> static Ref<Request> NewFactoryRequest(int64_t factoryId) {
    auto req = New<Request>();
    // The protocol's number has 32 bits, so the id must fit: 4294967297 would be sent as 1.
    req->FactoryNo = int32_t(factoryId);
    return req;
}

// ---- building

Ref<NetMessageContext> SendFactoryAdd(int factoryRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<FactoryAddReq>(pos, dir);
    req->FactoryRef = factoryRefId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FactoryChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnFactoryAdd, factoryRefId, ack->MoneyChangeList);
    };
    return Send<FactoryAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFactoryMove(int64_t factoryId, Ref<GrPos> pos, Blueprint::Direction dir) {
    // A move needs a position as well as a factory number, so it starts from NewPlaceRequest and
    // sets the number itself, narrowed as in NewFactoryRequest.
    auto req = NewPlaceRequest<FactoryMoveReq>(pos, dir);
    req->FactoryNo = int32_t(factoryId);
    return SendForChanges(req, &FactoryMoveAck::FactoryChangeList);
}

void SendFactoryRemove(int64_t factoryId, int factoryRefID) {
    // The caller supplies factoryRefID, so the log needs no lookup of a factory that has been
    // removed.
    Send<FactoryRemoveAck>(NewFactoryRequest<FactoryRemoveReq>(factoryId), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FactoryChangeList);
        jobs.Log(Analytics::OnFactoryRemove, factoryRefID);
    });
}

Ref<NetMessageContext> SendFactoryComplete(int64_t factoryId) {
    // Copied before sending, so the callback does not depend on the factory's entry. The factory
    // must already be in Factories, because the result is dereferenced at once.
    int factoryRefID = At(DataManager::Instance().Factories, factoryId)->FactoryRef->ID;
    return Send<FactoryCompleteAck>(NewFactoryRequest<FactoryCompleteReq>(factoryId), [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->FactoryChangeList, ack->AchievementChangeList);
        jobs.Log(Analytics::OnFactoryComplete, factoryRefID);
    });
}

Ref<NetMessageContext> SendFactoryCompleteNow(int64_t factoryId, int factoryRefID, int costCrystalSum) {
    auto req = NewFactoryRequest<FactoryCompleteNowReq>(factoryId);
    // This sum is only for the server; the callback takes the actual change of money from
    // MoneyChangeList.
    req->CostCrystalSum = costCrystalSum;
    return Send<FactoryCompleteNowAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->FactoryChangeList, ack->AchievementChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnFactoryCompleteNow, factoryRefID);
    });
}

Ref<NetMessageContext> SendFactoryCapacityUpgrade(Ref<FactoryData> data, int16_t capacity) {
    auto req = NewFactoryRequest<FactoryCapacityUpgradeReq>(data->FactoryID);
    req->Capacity = capacity;
    return Send<FactoryCapacityUpgradeAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList, ack->FactoryChangeList);
        // The request names the wanted capacity but no price, so the log gets the money from the
        // response.
        jobs.Log(Analytics::OnFactoryCapacityUpgrade, data->FactoryRef->ID, ack->MoneyChangeList);
    });
}

// ---- the queue

Ref<NetMessageContext> SendFactoryProductAdd(Ref<FactoryData> data, int itemRefId) {
    auto req = NewFactoryRequest<FactoryProductAddReq>(data->FactoryID);
    req->ItemRef = itemRefId;
    return Send<FactoryProductAddAck>(req, [](auto ack, auto& jobs) {
        // These lists go through ApplyAssets, which is given no start point. Removing a product
        // passes the same two lists to AcquireAssets with FromCentre instead.
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->FactoryChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnFactoryProductAdd);
    });
}

Ref<NetMessageContext> SendFactoryProductCollect(
    Ref<AssetBasketData> assetBasket, Ref<FactoryData> data, List<int64_t> factoryProductIdList) {
    auto queue = At(DataManager::Instance().FactoryProducts, data->FactoryID);
    // Marks the products before the request leaves, so that code which checks Locks can see that
    // they are being collected. With Locks at [5], collecting 7 and 8 makes it [5, 7, 8] until
    // they are taken out again below.
    for (int64_t no : factoryProductIdList) queue->Locks.push_back(no);
    auto req = New<FactoryProductCollectReq>();
    // The helper also serves for this nested object, because it has a FactoryNo like the requests
    // themselves.
    req->Product = NewFactoryRequest<FactoryProductCollect>(data->FactoryID);
    req->Product->ProductNoList = factoryProductIdList;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList);
        jobs.AcquireAssets(FromCentre(), assetBasket, ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList,
            ack->SkillChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->FactoryChangeList, ack->AchievementChangeList, ack->GoalItemEventChangeList,
            ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList, ack->WorldActionEventChangeList);
        jobs.Log(Analytics::OnFactoryProductCollect);
    };
    // Takes out one entry for each number, so [5, 7, 8] returns to [5], and a number that another
    // request has also locked keeps its other entry. The numbers must still be in Locks at this
    // point, because erase needs the position of an existing element. The captured queue is the
    // one that was locked, with no second lookup.
    return Send<FactoryProductCollectAck>(req, onSuccess)->Then([=] {
        for (int64_t no : factoryProductIdList) queue->Locks.erase(std::ranges::find(queue->Locks, no));
    });
}

Ref<NetMessageContext> SendFactoryProductCollectMulti(List<Ref<FactoryProductCollect>> factoryProductList) {
    // The caller builds the entries, each with its factory number and product numbers. Locks is
    // not touched here, so a caller that needs the products marked must do it. The whole request
    // makes one log entry, however many factories it covers.
    auto req = New<FactoryProductCollectMultiReq>();
    req->ProductList = factoryProductList;
    return Send<FactoryProductCollectMultiAck>(req, [](auto ack, auto& jobs) {
        jobs.AcquireAssets(
            FromCentre(), ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->BingoChangeList, ack->FactoryChangeList, ack->AchievementChangeList,
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList,
            ack->WorldActionEventChangeList);
        jobs.Log(Analytics::OnFactoryProductCollect);
    });
}

Ref<NetMessageContext> SendFactoryProductTimeSkip(Ref<FactoryData> data, int64_t productId, int ticketRef) {
    auto req = NewFactoryRequest<FactoryProductTimeSkipReq>(data->FactoryID);
    req->ProductNo = productId;
    req->TicketRef = ticketRef;
    return Send<FactoryProductTimeSkipAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyChanges(ack->FactoryChangeList);
        jobs.Log(Analytics::OnFactoryProductTimeSkip, data->FactoryRef->ID);
    });
}

Ref<NetMessageContext> SendFactoryProductFinishNow(Ref<FactoryData> data, int64_t productId, int costCrystalSum) {
    auto req = NewFactoryRequest<FactoryProductFinishNowReq>(data->FactoryID);
    req->ProductNo = productId;
    req->CostCrystalSum = costCrystalSum;
    return Send<FactoryProductFinishNowAck>(req, [=](auto ack, auto& jobs) {
        // Uses the factory job directly, because it also takes the product's id, which
        // ApplyChanges has no place for here.
        PushIf(ack->FactoryChangeList, Jobs::ApplyFactoryChange(ack->FactoryChangeList, productId));
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList, ack->MoneyChangeList);
        // The lambda copies data and ack, since it runs later as a job of its own; the factory's
        // ref is read only then.
        Push([=] {
            Analytics::OnMoneyChanged(EventSources::FactoryProductFinishNow,
                EventLog::WithData(EventKeys::FactoryRef, data->FactoryRef->ID), ack->MoneyChangeList);
        });
    });
}

Ref<NetMessageContext> SendFactoryProductFinishNowByTicket(
    Ref<FactoryData> data, int64_t productId, int ticketRef, int ticketCount) {
    auto req = NewFactoryRequest<FactoryProductFinishNowByTicketReq>(data->FactoryID);
    req->ProductNo = productId;
    req->TicketRef = ticketRef;
    // The field has 16 bits, so the count must not exceed 32767; 32768 would be sent as -32768.
    req->TicketCount = int16_t(ticketCount);
    return Send<FactoryProductFinishNowByTicketAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        // As with crystals, the factory change is tied to the finished product, and a response
        // without that list pushes no job for it.
        PushIf(ack->FactoryChangeList, Jobs::ApplyFactoryChange(ack->FactoryChangeList, productId));
        jobs.Log(Analytics::OnFactoryProductFinishNowByTicket, data->FactoryRef->ID);
    });
}

Ref<NetMessageContext> SendFactoryProductRemove(Ref<FactoryData> data, int64_t productId, int stuffRefID) {
    auto req = NewFactoryRequest<FactoryProductRemoveReq>(data->FactoryID);
    req->ProductNo = productId;
    return Send<FactoryProductRemoveAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->FactoryChangeList);
        jobs.Log(Analytics::OnFactoryProductRemove, stuffRefID);
    });
}

Ref<NetMessageContext> SendFactoryProductReorder(Ref<FactoryData> data, List<int64_t> productNoList) {
    auto req = NewFactoryRequest<FactoryProductReorderReq>(data->FactoryID);
    // Carries the product numbers in the order wanted. The local queue is not rearranged here; its
    // new order comes with FactoryChangeList.
    req->ProductNoList = productNoList;
    return SendForChanges(req, &FactoryProductReorderAck::FactoryChangeList);
}

// ---- skins and skills

Ref<NetMessageContext> SendFactorySkinBuy(int skinRef) {
    auto req = New<FactorySkinBuyReq>();
    req->SkinRef = skinRef;
    // The purchase may change both money and goods in the barn, so both lists are applied ahead of
    // the skins. Applying a skin is a separate request, whose callback handles neither.
    return Send<FactorySkinBuyAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->FactorySkinChangeList);
        jobs.Log(Analytics::OnFactorySkinBuy, skinRef);
    });
}

Ref<NetMessageContext> SendFactorySkinApply(int skinRef) {
    auto req = New<FactorySkinApplyReq>();
    req->SkinRef = skinRef;
    return Send<FactorySkinApplyAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FactorySkinChangeList);
        jobs.Log(Analytics::OnFactorySkinApply, skinRef);
    });
}

Ref<NetMessageContext> SendFactorySkillAdd(int skillRef) {
    auto req = New<FactorySkillAddReq>();
    req->SkillRef = skillRef;
    return Send<FactorySkillAddAck>(req, [=](auto ack, auto& jobs) {
        // Follows the same order as buying a skin: the assets first, then the skill list.
        jobs.ApplyAssets(ack->MoneyChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->FactorySkillChangeList);
        jobs.Log(Analytics::OnFactorySkillAdd, skillRef);
    });
}
}
