#include "requests/avatar/helping_hand_requests.h"
#include "platform/eventlog/production_events.h"
#include "protocol/specialty.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace NetworkHelper {
using namespace Orvo;

void SendAvatarSpecialtyMakerHandCoolTimeSkip(int costCrystal, Ref<GOAction<>> nextFun) {
    auto req = New<AvatarSpecialtyMakerHandCoolTimeSkipReq>();
    req->CostCrystal = costCrystal;
    auto onSuccess = [](auto ack, auto& jobs) {
        if (ack->HandInfo) Push([hands = ack->HandInfo] { DataManager::Instance().MyAvatar->MyHandInfo = hands; });
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSpecialtyMakerHandCoolTimeSkip, ack->MoneyChangeList);
    };
    Send<AvatarSpecialtyMakerHandCoolTimeSkipAck>(req, onSuccess).Finally(nextFun);
}
}
