#include "requests/avatar/helping_hand_requests.h"
#include "jobs/production/specialty_jobs.h"
#include "platform/eventlog/production_events.h"
#include "protocol/specialty.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

void SendAvatarSpecialtyMakerHandCoolTimeSkip(int costCrystal, Ref<GOAction<>> nextFun) {
    auto req = New<AvatarSpecialtyMakerHandCoolTimeSkipReq>();
    req->CostCrystal = costCrystal;
    auto onSuccess = [](auto ack, auto& jobs) {
        Push(Jobs::ApplySpecialtyHandInfo(ack->HandInfo));
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSpecialtyMakerHandCoolTimeSkip, ack->MoneyChangeList);
    };
    Send<AvatarSpecialtyMakerHandCoolTimeSkipAck>(req, onSuccess).Finally(nextFun);
}
}
