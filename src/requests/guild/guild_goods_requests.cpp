#include "requests/guild/guild_goods_requests.h"
#include "jobs/guild/guild_goods_jobs.h"
#include "jobs/guild/guild_jobs.h"
#include "platform/eventlog/guild_events.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "requests/guild/to_guild.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- support

void SendGuildSupportAdd(int64_t guildId, int itemRef, int16_t itemCount, SupportAckHandler ackHandler) {
    auto req = ToGuild<GuildSupportAddReq>(guildId);
    req->ItemRef = itemRef;
    req->ItemCount = itemCount;
    auto onSuccess = [](auto ack, auto& jobs) {
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        jobs.ApplyChanges(ack->GuildSupportChangeList);
    };
    SendToGuild<GuildSupportAddAck>(req, onSuccess).Finally(ackHandler);
}

void SendGuildSupportCooltimeSkip(int64_t guildId, int costCrystal, SupportAckHandler ackHandler) {
    auto req = ToGuild<GuildSupportCooltimeSkipReq>(guildId);
    req->CostCrystal = costCrystal;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        jobs.Log(Analytics::OnGuildSupportCoolTimeSkip, guildId);
    };
    SendToGuild<GuildSupportCooltimeSkipAck>(req, onSuccess).Finally(ackHandler);
}

void SendGuildSupportDonate(int64_t guildId, int64_t memberId, int16_t itemCount, SupportAckHandler ackHandler) {
    auto req = ToGuild<GuildSupportDonateReq>(guildId);
    req->MemberId = memberId;
    req->ItemCount = itemCount;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList, ack->LevelChangeList);
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        jobs.ApplyChanges(ack->GuildSupportChangeList);
        jobs.Log(Analytics::OnGuildSupportDonate, guildId, memberId);
    };
    SendToGuild<GuildSupportDonateAck>(req, onSuccess)
        .Inform(GuildSupportResult::OverflowDonate, "Alert_TryAgain")
        .Finally(ackHandler);
}

void SendGuildSupportCollect(int64_t guildId, SupportAckHandler ackHandler) {
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->GuildSupportChangeList);
        jobs.Log(Analytics::OnGuildSupportCollect, guildId);
    };
    SendToGuild<GuildSupportCollectAck>(ToGuild<GuildSupportCollectReq>(guildId), onSuccess).Finally(ackHandler);
}

// ---- the store

void SendGuildStorageItemAdd(int64_t guildId, int itemRef, int16_t count, StorageAckHandler ackHandler) {
    auto req = ToGuild<GuildStorageItemAddReq>(guildId);
    req->ItemRef = itemRef;
    req->AddCount = count;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->GuildStorageChangeList);
        jobs.Log(Analytics::OnGuildStorageItemAdd, guildId);
    };
    SendToGuild<GuildStorageItemAddAck>(req, onSuccess)
        .Inform(GuildStorageResult::OverflowGuildStorage, "Alert_GuildStorage_Cannot_Add")
        .Finally(ackHandler);
}

void SendGuildStorageItemRemove(int64_t guildId, int itemRef, int16_t count, StorageAckHandler ackHandler) {
    auto req = ToGuild<GuildStorageItemRemoveReq>(guildId);
    req->ItemRef = itemRef;
    req->RemoveCount = count;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList);
        PushIf(ack->AvatarGuildStorage, Jobs::ApplySetGuildStorage(ack->AvatarGuildStorage));
        jobs.ApplyChanges(ack->GuildStorageChangeList);
        jobs.Log(Analytics::OnGuildStorageItemRemove, guildId);
    };
    SendToGuild<GuildStorageItemRemoveAck>(req, onSuccess)
        .Inform(GuildStorageResult::UnderflowStorageItem, "Alert_GuildStorage_Cannot_Collect")
        .Finally(ackHandler);
}

void SendGuildStorageExpand(int64_t guildId, int newGuildStorageRef, Ref<GOAction<GuildResult>> ackHandler) {
    auto req = ToGuild<GuildStorageExpandReq>(guildId);
    req->NewGuildStorageRef = newGuildStorageRef;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->GuildChangeList);
        jobs.Log(Analytics::OnGuildStorageExpand, guildId);
    };
    SendToGuild<GuildStorageExpandAck>(req, onSuccess).Finally(ackHandler);
}

void SendGuildNoticeModify(int64_t, std::string, bool, Ref<GOAction<GuildResult>>) {}
}
