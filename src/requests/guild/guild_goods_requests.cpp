/*
 * Sends a guild member's requests about support and the guild's store: asking for items, donating
 * and collecting them, and putting items into the store or taking them out. Requests are built for
 * one guild by NewGuildRequest and sent by SendToGuild, and the context goes back to the caller.
 * Donating, collecting and taking items out use AcquireAssets from the centre, while putting items
 * in, expanding the store and skipping the cooltime use ApplyAssets. Local data changes only in
 * the success handlers, so a refused request leaves it as it was.
 */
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

Ref<NetMessageContext> SendGuildSupportAdd(int64_t guildId, int itemRef, int16_t itemCount) {
    auto req = NewGuildRequest<GuildSupportAddReq>(guildId);
    req->ItemRef = itemRef;
    req->ItemCount = itemCount;
    auto onSuccess = [](auto ack, auto& jobs) {
        // The support state is optional in the ack and is pushed only if present. It goes ahead of
        // the change list, so that the list applies to the new state.
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        jobs.ApplyChanges(ack->GuildSupportChangeList);
    };
    return SendToGuild<GuildSupportAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendGuildSupportCooltimeSkip(int64_t guildId, int costCrystal) {
    auto req = NewGuildRequest<GuildSupportCooltimeSkipReq>(guildId);
    // The caller gives the price in crystals, and it is sent along. What the player really pays
    // comes back in the ack's MoneyChangeList.
    req->CostCrystal = costCrystal;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        // Spending crystals can also advance a money event, so its changes come with this ack.
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        jobs.Log(Analytics::OnGuildSupportCoolTimeSkip, guildId);
    };
    return SendToGuild<GuildSupportCooltimeSkipAck>(req, onSuccess);
}

// `memberId` is the member who receives the donation, while `guildId` is the guild of both. The
// log gets both IDs.
Ref<NetMessageContext> SendGuildSupportDonate(int64_t guildId, int64_t memberId, int16_t itemCount) {
    auto req = NewGuildRequest<GuildSupportDonateReq>(guildId);
    req->MemberId = memberId;
    req->ItemCount = itemCount;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Besides the stores, a donation can change the player's level data, which the other
        // support requests here don't do.
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList, ack->LevelChangeList);
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        jobs.ApplyChanges(ack->GuildSupportChangeList);
        jobs.Log(Analytics::OnGuildSupportDonate, guildId, memberId);
    };
    // OverflowDonate is answered with a request to try again. The player's items stay as they are,
    // since no change list is applied.
    return SendToGuild<GuildSupportDonateAck>(req, onSuccess)
        .AlertInfo(GuildSupportResult::OverflowDonate, "Alert_TryAgain");
}

Ref<NetMessageContext> SendGuildSupportCollect(int64_t guildId) {
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->GuildSupportChangeList);
        jobs.Log(Analytics::OnGuildSupportCollect, guildId);
    };
    // The request names only the guild. Which items arrive, and how many, is known only from the
    // ack's barn and silo changes.
    return SendToGuild<GuildSupportCollectAck>(NewGuildRequest<GuildSupportCollectReq>(guildId), onSuccess);
}

// ---- the store

Ref<NetMessageContext> SendGuildStorageItemAdd(int64_t guildId, int itemRef, int16_t count) {
    // The direction is in the type of the request, not in the sign of `count`: adding 5 sends
    // AddCount 5, and taking out 5 sends RemoveCount 5 in the other request.
    auto req = NewGuildRequest<GuildStorageItemAddReq>(guildId);
    req->ItemRef = itemRef;
    req->AddCount = count;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->GuildStorageChangeList);
        jobs.Log(Analytics::OnGuildStorageItemAdd, guildId);
    };
    return SendToGuild<GuildStorageItemAddAck>(req, onSuccess)
        .AlertInfo(GuildStorageResult::OverflowGuildStorage, "Alert_GuildStorage_Cannot_Add");
}

Ref<NetMessageContext> SendGuildStorageItemRemove(int64_t guildId, int itemRef, int16_t count) {
    auto req = NewGuildRequest<GuildStorageItemRemoveReq>(guildId);
    req->ItemRef = itemRef;
    req->RemoveCount = count;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList);
        // As with support, the optional full state is pushed before the changes to it.
        PushIf(ack->AvatarGuildStorage, Jobs::ApplySetGuildStorage(ack->AvatarGuildStorage));
        jobs.ApplyChanges(ack->GuildStorageChangeList);
        jobs.Log(Analytics::OnGuildStorageItemRemove, guildId);
    };
    // The store is shared, so another member may have taken the items first. The player then gets
    // this message.
    return SendToGuild<GuildStorageItemRemoveAck>(req, onSuccess)
        .AlertInfo(GuildStorageResult::UnderflowStorageItem, "Alert_GuildStorage_Cannot_Collect");
}

Ref<NetMessageContext> SendGuildStorageExpand(int64_t guildId, int newGuildStorageRef) {
    auto req = NewGuildRequest<GuildStorageExpandReq>(guildId);
    // Names the store to change to, not the number of places to add.
    req->NewGuildStorageRef = newGuildStorageRef;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList, ack->SiloChangeList);
        // The expansion arrives as a change to the guild itself, not to the store's items, so this
        // handler applies GuildChangeList where the two above apply GuildStorageChangeList.
        jobs.ApplyChanges(ack->GuildChangeList);
        jobs.Log(Analytics::OnGuildStorageExpand, guildId);
    };
    return SendToGuild<GuildStorageExpandAck>(req, onSuccess);
}

Ref<NetMessageContext> SendGuildNoticeModify(int64_t, std::string, bool) { return NetMessageContext::NothingSent(); }
}
