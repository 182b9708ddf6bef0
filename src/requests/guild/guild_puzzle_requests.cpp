/*
 * Sends the requests about a guild's puzzle and turns each response into jobs that update the
 * puzzle, the player's own puzzle data and the assets. Joining stores the whole puzzle from the
 * response, adding a block applies only changes to it, and leaving replaces it with null. These
 * three go through SendToGuild, so they share its handling of a lost membership. Buying a token
 * names no guild and therefore uses plain Send.
 */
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

Ref<NetMessageContext> SendGuildPuzzleJoin(int64_t guildID) {
    auto onSuccess = [guildID](auto ack, auto& jobs) {
        PushIf(ack->AvatarGuildPuzzleChangeList, Jobs::ApplyAvatarGuildPuzzle, /*isPopupAddToken=*/false);
        Push(Jobs::SetGuildPuzzle(ack->GuildPuzzle));
        jobs.Log(Analytics::OnGuildPuzzleJoin, guildID, OrNew(ack->GuildPuzzle)->PuzzleNo);
    };
    return SendToGuild<GuildPuzzleJoinAck>(NewGuildRequest<GuildPuzzleJoinReq>(guildID), onSuccess);
}

Ref<NetMessageContext> SendGuildPuzzleBlockAdd(
    int64_t guildId, int puzzleNo, int16_t blockNo, int blockRef, Vec2 position) {
    auto req = NewGuildRequest<GuildPuzzleBlockAddReq>(guildId);
    req->PuzzleNo = puzzleNo;
    req->BlockNo = blockNo;
    req->BlockRef = blockRef;
    // Shared by the success and, through Otherwise, by a refusal, so that the puzzle and the
    // player's puzzle data follow the server in both cases. Rewards and the log entry stay in
    // onSuccess, because a refused block earns nothing.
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
    return SendToGuild<GuildPuzzleBlockAddAck>(req, onSuccess).Otherwise(applyPuzzle);
}

Ref<NetMessageContext> SendGuildPuzzleLeave(int puzzleNo, int64_t guildID) {
    auto req = NewGuildRequest<GuildPuzzleLeaveReq>(guildID);
    req->PuzzleNo = puzzleNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildChangeList);
        Push(Jobs::SetGuildPuzzle(nullptr));
        // The log arguments are built inside the pushed job, so AssetArgs::New runs after the two
        // steps above have been queued.
        Push([=] { Analytics::OnGuildPuzzleLeave(guildID, puzzleNo, AssetArgs::New(ack->GuildChangeList)); });
    };
    // The puzzle is cleared just as after a success, but there are no guild changes to apply and
    // nothing is logged.
    return SendToGuild<GuildPuzzleLeaveAck>(req, onSuccess)
        .OnResult(GuildPuzzleResult::ExpiredPuzzleNo, [](auto, auto&) { Push(Jobs::SetGuildPuzzle(nullptr)); });
}

Ref<NetMessageContext> SendAvatarGuildPuzzleTokenAdd(bool popupAdd) {
    auto onSuccess = [popupAdd](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        PushIf(ack->AvatarGuildPuzzleChangeList, Jobs::ApplyAvatarGuildPuzzle, popupAdd);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnGuildPuzzleTokenAdd);
    };
    return Send<AvatarGuildPuzzleTokenAddAck>(New<AvatarGuildPuzzleTokenAddReq>(), onSuccess);
}
}
