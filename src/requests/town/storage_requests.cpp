#include "requests/town/storage_requests.h"
#include "platform/eventlog/town_events.h"
#include "protocol/storage.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

void SendSiloCapacityIncrease(int wareHouseRef, Ref<GOAction<>> ackHandler, Ref<GOAction<>> successHandler) {
    auto req = New<SiloCapacityIncreaseReq>();
    req->WareHouseRef = wareHouseRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->WareHouseChangeList);
        Push(successHandler);
        jobs.Log(Analytics::OnSiloCapacityIncrease, wareHouseRef);
    };
    Send<SiloCapacityIncreaseAck>(req, onSuccess).Finally(ackHandler);
}

void SendBarnCapacityIncrease(int wareHouseRef, Ref<GOAction<>> ackHandler, Ref<GOAction<>> successHandler) {
    auto req = New<BarnCapacityIncreaseReq>();
    req->WareHouseRef = wareHouseRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList);
        jobs.ApplyChanges(ack->WareHouseChangeList);
        Push(successHandler);
        jobs.Log(Analytics::OnBarnCapacityIncrease, wareHouseRef);
    };
    Send<BarnCapacityIncreaseAck>(req, onSuccess).Finally(ackHandler);
}
}
