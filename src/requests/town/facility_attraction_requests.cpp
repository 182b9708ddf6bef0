/*
 * Takes an attraction through its life: it is requested, accepted, helped along or filled up, and
 * finally closed or removed. Success handlers apply FacilityAttractionChangeList, which carries
 * the new state. Adding takes its own path, as there is no attraction to lock yet; the other
 * requests go through SendAboutAttraction, which locks the one that QuestManager currently holds.
 */
#include "requests/town/facility_attraction_requests.h"
#include "features/quests/quest_manager.h"
#include "platform/eventlog/order_events.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/facility.h"
#include "requests/quests/quest_request_steps.h"

namespace NetworkHelper {
using namespace Orvo;

// Accepting and closing report the same task name, so that the start and the finish belong
// together. Change it for both or not at all.
static constexpr char AttractionTask[] = "FacilityAttraction";

template<class Request, class Ack, class F> static void SendAboutAttraction(F onSuccess) {
    // The attraction is looked up when the request is sent, and what LockQuest returns goes
    // straight to Unlock. The release therefore concerns the quest that was locked, even if
    // QuestManager holds another one by then.
    Send<Ack>(New<Request>(), onSuccess)->Unlock(LockQuest(QuestManager::Instance().FacilityAttractionData));
}

void SendFacilityAttractionAdd() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->FacilityAttractionChangeList);
        jobs.Log(Analytics::OnFacilityAttractionAdd);
    };
    // A facility that has just been built also requests an attraction, possibly at the same moment.
    Send<FacilityAttractionAddAck>(New<FacilityAttractionAddReq>(), onSuccess)
        .Ignore(FacilityAttractionResult::NotYetClosed);
}

void SendFacilityAttractionAccept(int facilityNo) {
    SendAboutAttraction<FacilityAttractionAcceptReq, FacilityAttractionAcceptAck>([=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->FacilityAttractionChangeList);
        // AttractionTask has static storage, so the pushed function can use it long after this
        // call has returned; facilityNo has to be copied.
        Push([=] { ZentroAdapter::TraceGetTask(facilityNo, AttractionTask, /*success=*/true); });
        jobs.Log(Analytics::OnFacilityAttractionAccept);
    });
}

void SendFacilityAttractionClose(int facilityNo) {
    SendAboutAttraction<FacilityAttractionCloseReq, FacilityAttractionCloseAck>([=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->FameChangeList);
        jobs.ApplyNonAssets(ack->FacilityAttractionChangeList);
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        // This handler runs on success, hence the constant `true`.
        Push([=] { ZentroAdapter::TraceFinishTask(facilityNo, AttractionTask, /*success=*/true); });
        jobs.Log(Analytics::OnFacilityAttractionClose, facilityNo);
    });
}

void SendFacilityAttractionHelperPlay(int facilityNo) {
    SendAboutAttraction<FacilityAttractionHelperPlayReq, FacilityAttractionHelperPlayAck>([=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->FacilityAttractionChangeList);
        jobs.Log(Analytics::OnFacilityAttractionHelperPlay, facilityNo);
    });
}

void SendFacilityAttractionPlayValueFill(int facilityNo) {
    // No price is sent; what the player paid comes back in MoneyChangeList.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->FacilityAttractionChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnFacilityAttractionPlayValueFill, facilityNo);
    };
    SendAboutAttraction<FacilityAttractionPlayValueFillReq, FacilityAttractionPlayValueFillAck>(onSuccess);
}

void SendFacilityAttractionRemove(int facilityNo) {
    // Unlike closing, removal applies no fame or goal events and reports no finished task.
    SendAboutAttraction<FacilityAttractionRemoveReq, FacilityAttractionRemoveAck>([=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->FacilityAttractionChangeList);
        jobs.Log(Analytics::OnFacilityAttractionRemove, facilityNo);
    });
}
}
