/*
 * Fetches the two mailboxes and collects the contents of mails, one at a time or many at once.
 * Normal and social mail run in parallel through separate boxes, requests and jobs, and each kind
 * has one helper that applies the rewards for both single and bulk reading.
 */
#include "requests/social/mail_requests.h"
#include "jobs/social/mail_jobs.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/mail.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/mail_boxes.h"

namespace NetworkHelper {
using namespace Orvo;

// `request` is an argument, so it has been created before the lock is tried, and a box that is
// already locked doesn't hold it back. Only the request that took the lock gets the Unlock; a
// second one mustn't release a lock that it doesn't own.
static Ref<NetMessageContext> LockUntilResponse(Ref<LockableBase> box, Ref<NetMessageContext> request) {
    if (box->TryLock()) request->Unlock(box);
    return request;
}

Ref<NetMessageContext> SendMail() {
    return LockUntilResponse(DataManager::Instance().MyAvatar->MailBox,
        Send<MailAck>(New<MailReq>(), [](auto ack, auto&) { Push(Jobs::ApplyMail(ack->Mail)); }));
}

Ref<NetMessageContext> SendSocialMail() {
    return LockUntilResponse(DataManager::Instance().MyAvatar->SocialMailBox,
        Send<SocialMailAck>(
            New<SocialMailReq>(), [](auto ack, auto&) { Push(Jobs::ApplySocialMail(ack->SocialMail)); }));
}

// `auto ack` lets the responses for one mail and for many share this code, so both types must keep
// the same field names. A new kind of reward has to be added here only once.
static void ApplyRewards(Ref<AssetArgs> assets, auto ack, ResponseJobs& jobs) {
    jobs.ApplyAssets(assets, ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->ClothBagChangeList,
        ack->FurnitureChangeList, ack->TicketChangeList, ack->SpecialtyChangeList, ack->ArtifactChangeList);
    jobs.ApplyNonAssets(ack->MailChangeList);
    jobs.Log(Analytics::OnMailRead);
    // Head frames aren't part of the asset lists and go to MyAvatar in a step of their own.
    Push([=] { DataManager::Instance().MyAvatar->AddNewAvatarHeadFrame(ack->HeadImageFrameChangeList); });
}

Ref<NetMessageContext> SendMailRead(int mailNo, Ref<AssetArgs> assets) {
    auto req = New<MailReadReq>();
    req->MailNo = mailNo;
    return Send<MailReadAck>(req, [=](auto ack, auto& jobs) { ApplyRewards(assets, ack, jobs); });
}

Ref<NetMessageContext> SendMailReadAll(List<int32_t> mailNos) {
    auto req = New<MailReadAllReq>();
    req->MailNoList = mailNos;
    // Takes no AssetArgs from the caller, so the rewards are applied with default ones.
    return Send<MailReadAllAck>(req, [](auto ack, auto& jobs) { ApplyRewards(New<AssetArgs>(), ack, jobs); });
}

// Social mail has fewer kinds of reward and no head frames. Logging is left to the two callers.
static void ApplySocialRewards(Ref<AssetArgs> assets, auto ack, ResponseJobs& jobs) {
    jobs.ApplyAssets(assets, ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList);
    jobs.ApplyNonAssets(ack->SocialMailChangeList);
}

Ref<NetMessageContext> SendSocialMailRead(int mailNo, Ref<AssetArgs> assets) {
    auto req = New<SocialMailReadReq>();
    req->SocialMailNo = mailNo;
    return Send<SocialMailReadAck>(req, [=](auto ack, auto& jobs) {
        ApplySocialRewards(assets, ack, jobs);
        jobs.Log(Analytics::OnSocialMailRead);
    });
}

Ref<NetMessageContext> SendSocialMailReadAll(List<int32_t> mailNos, Ref<AssetArgs> assets) {
    auto req = New<SocialMailReadAllReq>();
    req->SocialMailNoList = mailNos;
    return Send<SocialMailReadAllAck>(req, [=](auto ack, auto& jobs) {
        ApplySocialRewards(assets, ack, jobs);
        jobs.Log(Analytics::OnMailRead);
    });
}
}
