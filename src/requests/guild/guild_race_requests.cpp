/*
 * Builds the requests about the guild race from a RaceKey and applies their responses. Rewards go
 * through AcquireAssets, which is given the point they start from, and the remaining data goes
 * through ApplyChanges or a pushed job. An order is addressed by its box number until the player
 * takes it, and by a task number afterwards. Results that merely show that the same action has
 * already succeeded are ignored, while others raise an alert. The two requests that only read the
 * race's guilds or the members' statistics log nothing.
 */
#include "requests/guild/guild_race_requests.h"
#include "jobs/guild/guild_jobs.h"
#include "jobs/guild/guild_race_jobs.h"
#include "platform/eventlog/guild_events.h"
#include "protocol/guild_race.h"
#include "requests/guild/to_guild.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_race_data.h"

namespace NetworkHelper {
using namespace Orvo;

// Copies the key into the request. Whether Req has a RaceId is decided at compile time, so request
// types without that field can use this function too. A type whose field has another spelling
// would also compile, but its race ID would stay unset, so keep the name when adding requests.
template<class Req> static Ref<Req> NewRaceRequest(RaceKey race) {
    auto req = NewGuildRequest<Req>(race.guildId);
    req->TurnId = race.turnId;
    if constexpr (requires { req->RaceId; }) req->RaceId = race.raceId;
    return req;
}

// Dereferences MyAvatar without a check, so the avatar must be loaded. The jobs below call this
// when they run and not when the response arrives.
static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

// ---- the race

Ref<NetMessageContext> SendGuildRaceInfo(RaceKey race) {
    auto onSuccess = [](auto ack, auto&) {
        Push([ack] { Me().GuildRace->SetGuildRaceInfo(ack->RaceInfoList, ack->RaceInfoExpireAt); });
    };
    return SendToGuild<GuildRaceInfoAck>(NewRaceRequest<GuildRaceInfoReq>(race), onSuccess);
}

Ref<NetMessageContext> SendGuildRaceOpen(RaceKey race) {
    auto onSuccess = [race](auto ack, auto& jobs) {
        // A response without a race changes nothing and isn't logged. The check also protects the
        // read of RaceId below.
        if (!ack->GuildRace) return;
        Push(Jobs::ApplySetGuildRace(ack->GuildRace));
        // The guild and the turn come from the key that was sent, but the race ID comes from the
        // response, which describes the race that was opened.
        jobs.Log(Analytics::OnGuildRaceOpen, race.guildId, race.turnId, ack->GuildRace->RaceId);
    };
    return SendToGuild<GuildRaceOpenAck>(NewRaceRequest<GuildRaceOpenReq>(race), onSuccess)
        .AlertProhibition(GuildRaceResult::AlreadyRaceOpened, "GuildRace_Alert_Join");
}

Ref<NetMessageContext> SendGuildRaceResultRecord(RaceKey race) {
    auto onSuccess = [race](auto ack, auto& jobs) {
        Push([ack] {
            auto result = Me().GuildRaceReward;
            // A response without records keeps the list that is already stored. The three fields
            // after it are overwritten in any case, so a missing reward replaces an older one.
            if (ack->ResultRecordList) result->ResultRecordList = ack->ResultRecordList;
            result->RaceReward = ack->RaceReward;
            result->RaceLeaguePromotionRefID = ack->RaceLeaguePromotionRef;
            result->RaceResultCacheExpireAt = ack->RaceResultCacheExpireAt;
        });
        jobs.ApplyChanges(ack->AvatarGuildRaceChangeList);
        jobs.Log(Analytics::OnGuildRaceResultRecord, race.guildId, race.turnId, race.raceId);
    };
    return SendToGuild<GuildRaceResultRecordAck>(NewRaceRequest<GuildRaceResultRecordReq>(race), onSuccess);
}

Ref<NetMessageContext> SendGuildRaceResultRewardCollect(RaceKey race, Vec2 from) {
    auto onSuccess = [race, from](auto ack, auto& jobs) {
        // `from` is a point on the screen, not in the town. It is captured by value, because the
        // rewards only start to fly when the response has arrived.
        jobs.AcquireAssets(
            FromScreen(from), ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->AvatarGuildRaceChangeList);
        jobs.Log(Analytics::OnGuildRaceResultRewardCollect, race.guildId, race.turnId, race.raceId);
    };
    return SendToGuild<GuildRaceResultRewardCollectAck>(
        NewRaceRequest<GuildRaceResultRewardCollectReq>(race), onSuccess)
        .Ignore(GuildRaceResult::AlreadyRewardCollected); // the boxes have just been collected
}

Ref<NetMessageContext> SendGuildRaceRankRewardCollect(RaceKey race) {
    auto onSuccess = [race](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList);
        jobs.ApplyChanges(ack->AvatarGuildRaceChangeList);
        jobs.Log(Analytics::OnGuildRaceRankRewardCollect, race.guildId, race.turnId, race.raceId);
    };
    return SendToGuild<GuildRaceRankRewardCollectAck>(NewRaceRequest<GuildRaceRankRewardCollectReq>(race), onSuccess);
}

Ref<NetMessageContext> SendAvatarGuildRaceOrderTokenAdd() {
    // The token belongs to the player and not to a guild or a race. The request therefore carries
    // no key and is sent with plain Send, without the handler for a lost membership.
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AvatarGuildRaceChangeList);
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnAvatarGuildRaceOrderTokenAdd);
    };
    return Send<AvatarGuildRaceOrderTokenAddAck>(New<AvatarGuildRaceOrderTokenAddReq>(), onSuccess)
        .Ignore(AvatarGuildRaceResult::BadTokenCount); // one more order has just been bought
}

// ---- the orders

template<class Req> static Ref<Req> NewRaceBoxRequest(RaceKey race, int16_t boxNo) {
    auto req = NewRaceRequest<Req>(race);
    req->BoxNo = boxNo;
    return req;
}

// For an order that the player has already taken. It has a task number of its own, which is wider
// than a box number, so the two must not be exchanged.
template<class Req> static Ref<Req> NewRaceTaskRequest(RaceKey race, int32_t taskNo) {
    auto req = NewRaceRequest<Req>(race);
    req->TaskNo = taskNo;
    return req;
}

Ref<NetMessageContext> SendGuildRaceOrderBoxOpen(RaceKey race, int16_t boxNo) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Taking an order changes two things: the box, and the player's own race data. Replacing
        // an order, as in SendGuildRaceOrderBoxClose, only changes the orders.
        jobs.ApplyChanges(ack->GuildRaceOrderChangeList, ack->AvatarGuildRaceChangeList);
        jobs.Log(Analytics::OnGuildRaceOrderBoxOpen, race.guildId, race.turnId, race.raceId, boxNo);
    };
    return SendToGuild<GuildRaceOrderBoxOpenAck>(NewRaceBoxRequest<GuildRaceOrderBoxOpenReq>(race, boxNo), onSuccess)
        .Ignore(GuildRaceOrderResult::RaceInProgress) // the player has just taken an order
        .AlertProhibition(GuildRaceOrderResult::BadOrderBoxCreateAt, "GuildRace_Alert_MissionError");
}

Ref<NetMessageContext> SendGuildRaceOrderBoxClose(RaceKey race, int16_t boxNo) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnGuildRaceOrderBoxClose, race.guildId, race.turnId, race.raceId, boxNo);
    };
    // The same result raises an alert when an order is taken or a wait is skipped. Here it is
    // ignored, because the box already has the new order that the player asked for.
    return SendToGuild<GuildRaceOrderBoxCloseAck>(NewRaceBoxRequest<GuildRaceOrderBoxCloseReq>(race, boxNo), onSuccess)
        .Ignore(GuildRaceOrderResult::BadOrderBoxCreateAt); // the order has just been thrown away
}

Ref<NetMessageContext> SendGuildRaceOrderBoxCoolTimeSkip(RaceKey race, int16_t boxNo, int cost) {
    auto req = NewRaceBoxRequest<GuildRaceOrderBoxCoolTimeSkipReq>(race, boxNo);
    // The price that the caller has worked out. It is only sent: the player's money changes by
    // what the response says, not by this value.
    req->CostCrystal = cost;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildRaceOrderChangeList);
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnGuildRaceOrderBoxCoolTimeSkip, race.guildId, race.turnId, race.raceId, boxNo);
    };
    return SendToGuild<GuildRaceOrderBoxCoolTimeSkipAck>(req, onSuccess)
        .AlertProhibition(GuildRaceOrderResult::BadOrderBoxCreateAt, "GuildRace_Alert_MissionError");
}

Ref<NetMessageContext> SendGuildRaceOrderTaskDrop(RaceKey race, int32_t taskNo) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Giving up an order changes the player's own race data as well as the order, so both
        // lists are needed.
        jobs.ApplyChanges(ack->GuildRaceOrderChangeList, ack->AvatarGuildRaceChangeList);
        jobs.Log(Analytics::OnGuildRaceOrderTaskDrop, race.guildId, race.turnId, race.raceId, taskNo);
    };
    return SendToGuild<GuildRaceOrderTaskDropAck>(
        NewRaceTaskRequest<GuildRaceOrderTaskDropReq>(race, taskNo), onSuccess)
        .Ignore(GuildRaceOrderResult::BadTaskNo); // the order has just been given up
}

Ref<NetMessageContext> SendGuildRaceOrderTaskClose(RaceKey race, int32_t taskNo, int64_t expFxID, int64_t scoreFxID) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The other requests hand their change lists straight to AcquireAssets. Here the arguments
        // are built first, because the IDs of the two flights have to be stored in them before the
        // call. The points come from the race's changes, and the experience from the guild's.
        auto assets = AssetArgs::New(ack->GuildRaceChangeList, ack->GuildChangeList);
        assets->GuildExpFxID = expFxID;
        assets->GuildRaceScoreFxID = scoreFxID;
        jobs.AcquireAssets(FromCentre(), assets);
        // The race's and the guild's lists are passed on a second time. Above they served the
        // display of the rewards, and here they are applied together with the order and the
        // player's race data.
        jobs.ApplyChanges(ack->GuildRaceChangeList, ack->GuildRaceOrderChangeList, ack->AvatarGuildRaceChangeList,
            ack->GuildChangeList);
        jobs.Log(Analytics::OnGuildRaceOrderTaskClose, race.guildId, race.turnId, race.raceId, taskNo,
            ack->GuildRaceChangeList);
    };
    return SendToGuild<GuildRaceOrderTaskCloseAck>(
        NewRaceTaskRequest<GuildRaceOrderTaskCloseReq>(race, taskNo), onSuccess)
        .Ignore(GuildRaceOrderResult::BadTaskNo); // the points have just been collected
}

Ref<NetMessageContext> SendGuildRaceOrderMemberStat(RaceKey race) {
    auto onSuccess = [](auto ack, auto&) {
        // If the response has no list, the statistics that were stored before remain.
        PushIf(ack->GuildRaceOrderMemberStatList, Jobs::ApplySetGuildRaceOrderMemberStat);
    };
    return SendToGuild<GuildRaceOrderMemberStatAck>(NewRaceRequest<GuildRaceOrderMemberStatReq>(race), onSuccess);
}
}
