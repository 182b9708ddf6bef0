/*
 * Sends the capacity upgrades of the two storages and applies the changes that the response lists.
 * Each handler captures the table row by value, so it still has it for the log entry after the
 * function has returned.
 */
#include "requests/town/storage_requests.h"
#include "platform/eventlog/town_events.h"
#include "protocol/storage.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendSiloCapacityIncrease(int wareHouseRef) {
    auto req = New<SiloCapacityIncreaseReq>();
    req->WareHouseRef = wareHouseRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Both lists are needed, because this response can change barn goods too.
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->WareHouseChangeList);
        jobs.Log(Analytics::OnSiloCapacityIncrease, wareHouseRef);
    };
    return Send<SiloCapacityIncreaseAck>(req, onSuccess);
}

Ref<NetMessageContext> SendBarnCapacityIncrease(int wareHouseRef) {
    auto req = New<BarnCapacityIncreaseReq>();
    req->WareHouseRef = wareHouseRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList);
        jobs.ApplyChanges(ack->WareHouseChangeList);
        jobs.Log(Analytics::OnBarnCapacityIncrease, wareHouseRef);
    };
    return Send<BarnCapacityIncreaseAck>(req, onSuccess);
}
}
