#include "requests/social/mail_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/mail.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendMailRead(int mailNo, Ref<AssetArgs> assets) {
    auto req = New<MailReadReq>();
    req->MailNo = mailNo;
    return SendToTS(req)->Ack<MailReadAck>(ResultName, [assets](auto ack, auto) {
        if (ack->Result != MailResult::Success) return;
        assets->With(ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->ClothBagChangeList,
            ack->FurnitureChangeList, ack->TicketChangeList, ack->SpecialtyChangeList, ack->ArtifactChangeList);
        auto others = NonAssetArgs::New(ack->MailChangeList);
        if (!assets->IsEmpty()) Push(Jobs::ApplyAssets(assets));
        Push(Jobs::ApplyNonAssets(others));
        Push([=] { Analytics::OnMailRead(EventLogArgs::New(assets, others)); });
        Push([=] { DataManager::Instance().MyAvatar->AddNewAvatarHeadFrame(ack->HeadImageFrameChangeList); });
    });
}

static void ApplySocialRewards(Ref<AssetArgs> assets, auto ack, void (*log)(Ref<EventLogArgs>)) {
    if (ack->Result != SocialMailResult::Success) return;
    assets->With(ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList);
    auto others = NonAssetArgs::New(ack->SocialMailChangeList);
    if (!assets->IsEmpty()) Push(Jobs::ApplyAssets(assets));
    Push(Jobs::ApplyNonAssets(others));
    Push([=] { log(EventLogArgs::New(assets, others)); });
}

Ref<NetMessageContext> SendSocialMailRead(int mailNo, Ref<AssetArgs> assets) {
    auto req = New<SocialMailReadReq>();
    req->SocialMailNo = mailNo;
    return SendToTS(req)->Ack<SocialMailReadAck>(
        ResultName, [assets](auto ack, auto) { ApplySocialRewards(assets, ack, Analytics::OnSocialMailRead); });
}

Ref<NetMessageContext> SendSocialMailReadAll(List<int32_t> mailNos, Ref<AssetArgs> assets) {
    auto req = New<SocialMailReadAllReq>();
    req->SocialMailNoList = mailNos;
    return SendToTS(req)->Ack<SocialMailReadAllAck>(
        ResultName, [assets](auto ack, auto) { ApplySocialRewards(assets, ack, Analytics::OnMailRead); });
}
}
