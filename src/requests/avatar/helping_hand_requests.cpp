/*
 * Sends the one request that ends the wait of the helping hand, and on success queues the new
 * state of the hand, then the money changes, and then a log entry made from the same money list.
 */
#include "requests/avatar/helping_hand_requests.h"
#include "jobs/production/specialty_jobs.h"
#include "platform/eventlog/production_events.h"
#include "protocol/specialty.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendAvatarSpecialtyMakerHandCoolTimeSkip(int costCrystal) {
    auto req = New<AvatarSpecialtyMakerHandCoolTimeSkipReq>();
    req->CostCrystal = costCrystal;
    auto onSuccess = [](auto ack, auto& jobs) {
        Push(Jobs::ApplySpecialtyHandInfo(ack->HandInfo));
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSpecialtyMakerHandCoolTimeSkip, ack->MoneyChangeList);
    };
    return Send<AvatarSpecialtyMakerHandCoolTimeSkipAck>(req, onSuccess);
}
}
