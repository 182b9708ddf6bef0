/*
 * Sends the requests for placing, building, speeding up and storing facilities, and queues the
 * jobs that apply the responses. Requests with a position are made by NewPlaceRequest and then
 * given the facility's number or table row. A number means one facility standing in the town; a
 * table row means a kind, which is what building and taking out of storage need. Jobs run in the
 * order they are queued, and the logging of a new capacity depends on that.
 */
#include "requests/town/facility_requests.h"
#include "jobs/town/town_change_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/town_events.h"
#include "protocol/facility.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendFacilityAdd(int facilityRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<FacilityAddReq>(pos, dir);
    // A facility to be built is named by its table row; the caller has no number to give for it.
    req->FacilityRef = facilityRefId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FacilityChangeList, ack->MoneyChangeList);
        jobs.Log(Analytics::OnFacilityAdd, facilityRefId, ack->MoneyChangeList);
    };
    return Send<FacilityAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFacilityMove(int facilityNo, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<FacilityMoveReq>(pos, dir);
    req->FacilityNo = facilityNo;
    // Moving can also advance main and term quests, so it needs a handler of its own instead of
    // SendForChanges.
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FacilityChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnFacilityMove);
    };
    return Send<FacilityMoveAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFacilityMaterialAddAndComplete(
    Ref<FacilityData> data, int supplyQty1, int supplyQty2, int supplyQty3) {
    auto req = New<FacilityMaterialAddAndCompleteReq>();
    req->FacilityNo = int32_t(data->FacilityID);
    // The quantities are narrowed to 16 bits, so the caller must keep them at 32767 or less: 40000
    // would be sent as -25536.
    req->MaterialCount1 = int16_t(supplyQty1);
    req->MaterialCount2 = int16_t(supplyQty2);
    req->MaterialCount3 = int16_t(supplyQty3);
    return Send<FacilityMaterialAddAndCompleteAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        // Queued when the response has field points. The last argument is the facility's table
        // row, not its number.
        PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges, data->FacilityRef->ID);
        jobs.ApplyChanges(ack->FacilityChangeList);
        jobs.Log(Analytics::OnFacilityMaterialAddAndComplete, data);
    });
}

// The server needs facilityNo to find the facility; facilityRefID serves the money event, which
// records the kind.
Ref<NetMessageContext> SendFacilityTimeSkip(int facilityNo, int facilityRefID, int costCrystalSum) {
    auto req = New<FacilityTimeSkipReq>();
    req->FacilityNo = facilityNo;
    req->CostCrystalSum = costCrystalSum;
    return Send<FacilityTimeSkipAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FacilityChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        Push([=] {
            Analytics::OnMoneyChanged(EventSources::FacilityTimeSkip,
                EventLog::WithData(EventKeys::FacilityRef, facilityRefID), ack->MoneyChangeList);
        });
    });
}

// ---- the storage

void SendFacilityInvenAdd(int facilityNo, int facilityRefId) {
    auto req = New<FacilityInvenAddReq>();
    // Storing names one facility by its number, while SendFacilityInvenRemove asks for a kind by
    // its table row. The number given here can't be used to take it out again.
    req->FacilityNo = facilityNo;
    Send<FacilityInvenAddAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FacilityChangeList);
        // 0: the points don't fly to the HUD.
        PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges, /*artifactRefId=*/0);
        jobs.ApplyChanges(ack->FacilityInvenChangeList);
        jobs.Log(Analytics::OnFacilityInvenAdd, facilityRefId);
    });
}

Ref<NetMessageContext> SendFacilityInvenRemove(int facilityRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<FacilityInvenRemoveReq>(pos, dir);
    req->FacilityRef = facilityRefId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList);
        jobs.ApplyChanges(ack->FacilityChangeList);
        // The table row is passed here, where storing passes 0.
        PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges, facilityRefId);
        jobs.ApplyChanges(ack->FacilityInvenChangeList);
        jobs.Log(Analytics::OnFacilityInvenRemove, facilityRefId);
    };
    return Send<FacilityInvenRemoveAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFacilityStorageCapacityIncrease() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FacilityStorageChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // The capacity must be read inside the pushed function, which runs after the changes
        // queued above. If it were read directly in the handler, growth from 20 to 25 places would
        // be logged as 20.
        Push([=] {
            int32_t newCapacity = DataManager::Instance().MyAvatar->Facility->Capacity;
            Analytics::OnFacilityStorageCapacityIncrease(ack->MoneyChangeList, newCapacity);
        });
    };
    return Send<FacilityStorageCapacityIncreaseAck>(New<FacilityStorageCapacityIncreaseReq>(), onSuccess);
}
}
