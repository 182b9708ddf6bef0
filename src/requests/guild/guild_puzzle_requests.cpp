#include "requests/guild/guild_puzzle_requests.h"
#include "jobs/guild/guild_jobs.h"
#include "jobs/guild/guild_puzzle_jobs.h"
#include "platform/eventlog/guild_events.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "requests/guild/to_guild.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

void SendGuildPuzzleJoin(int64_t guildID, PuzzleAckHandler ackHandler) {
    auto onSuccess = [guildID](auto ack, auto& jobs) {
        PushIf(ack->AvatarGuildPuzzleChangeList, Jobs::ApplyAvatarGuildPuzzle, /*isPopupAddToken=*/false);
        Push(Jobs::SetGuildPuzzle(ack->GuildPuzzle));
        jobs.Log(Analytics::OnGuildPuzzleJoin, guildID, OrNew(ack->GuildPuzzle)->PuzzleNo);
    };
    SendToGuild<GuildPuzzleJoinAck>(ToGuild<GuildPuzzleJoinReq>(guildID), onSuccess).Finally(ackHandler);
}

void SendGuildPuzzleBlockAdd(
    int64_t guildId, int puzzleNo, int16_t blockNo, int blockRef, Vec2 position, PuzzleAckHandler ackHandler) {
    auto req = ToGuild<GuildPuzzleBlockAddReq>(guildId);
    req->PuzzleNo = puzzleNo;
    req->BlockNo = blockNo;
    req->BlockRef = blockRef;
    auto applyPuzzle = [](auto ack, auto& jobs) {
        PushIf(ack->AvatarGuildPuzzleChangeList, Jobs::ApplyAvatarGuildPuzzle, /*isPopupAddToken=*/false);
        jobs.ApplyChanges(ack->GuildPuzzleChangeList);
    };
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(
            FromScreen(position), ack->LevelChangeList, ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
        applyPuzzle(ack, jobs);
        jobs.Log(Analytics::OnGuildPuzzleBlockAdd, guildId, puzzleNo);
    };
    SendToGuild<GuildPuzzleBlockAddAck>(req, onSuccess).Otherwise(applyPuzzle).Finally(ackHandler);
}

void SendGuildPuzzleLeave(int puzzleNo, int64_t guildID, PuzzleAckHandler ackHandler) {
    auto req = ToGuild<GuildPuzzleLeaveReq>(guildID);
    req->PuzzleNo = puzzleNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildChangeList);
        Push(Jobs::SetGuildPuzzle(nullptr));
        Push([=] { Analytics::OnGuildPuzzleLeave(guildID, puzzleNo, AssetArgs::New(ack->GuildChangeList)); });
    };
    SendToGuild<GuildPuzzleLeaveAck>(req, onSuccess)
        .Except(GuildPuzzleResult::ExpiredPuzzleNo, [](auto, auto&) { Push(Jobs::SetGuildPuzzle(nullptr)); })
        .Finally(ackHandler);
}

void SendAvatarGuildPuzzleTokenAdd(bool popupAdd, Ref<GOAction<>> ackHandler) {
    auto onSuccess = [popupAdd](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        PushIf(ack->AvatarGuildPuzzleChangeList, Jobs::ApplyAvatarGuildPuzzle, popupAdd);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnGuildPuzzleTokenAdd);
    };
    Send<AvatarGuildPuzzleTokenAddAck>(New<AvatarGuildPuzzleTokenAddReq>(), onSuccess).Finally(ackHandler);
}
}
