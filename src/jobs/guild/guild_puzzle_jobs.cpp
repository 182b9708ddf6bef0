/*
 * Updates the guild's shared puzzle and the player's tokens for it, then redraws the board in the
 * town and the puzzle screen. SetGuildPuzzle replaces the puzzle as a whole, and
 * ApplyGuildPuzzleChangeList edits it with blocks, participants and states. The ApplyToPuzzle
 * overloads only touch the data and report whether there is something to show, so the list is
 * drawn once at the end. All of them work on the GuildPuzzle held by MyAvatar, which is null while
 * there is no puzzle.
 */
#include "jobs/guild/guild_puzzle_jobs.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "jobs/changes/town_notice.h"
#include "jobs/guild/guild_echo.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/landmarks/boards.h"
#include "world/scene/ground.h"
#include "world/scene/mesh_combiner.h"

namespace Jobs {
static MyAvatarData& MeInPuzzle() { return *DataManager::Instance().MyAvatar; }

static void RefreshPuzzleScreen(bool isMine, bool isPopupAddToken = false) {
    WidgetManager::Instance().TryWith<PuzzleWidget>(
        [=](auto screen) { screen->UpdatePuzzleInfo(isMine, isPopupAddToken); });
}

static void RefreshPuzzleBoard() {
    // The data can change while no scene is loaded, or in a scene without ground or a puzzle
    // board. Then only the data is updated.
    auto ground = GameManager->Scene ? GameManager->Scene->GetGround() : nullptr;
    if (ground && ground->puzzleBoard) ground->puzzleBoard->Get<PuzzleBoard>()->UpdateNest();
}

Routine SetGuildPuzzle(Ref<Orvo::GuildPuzzle> guildPuzzle) {
    MeInPuzzle().GuildPuzzle = guildPuzzle;
    // The board is refreshed for null as well, so that it stops showing the old puzzle. The screen
    // is refreshed only if there is a puzzle to show.
    RefreshPuzzleBoard();
    if (guildPuzzle) RefreshPuzzleScreen(/*isMine=*/true);
    co_return;
}

Routine ApplyAvatarGuildPuzzle(List<Ref<Orvo::AvatarGuildPuzzleChangeBase>> changes, bool isPopupAddToken) {
    // Each change holds the complete count, so only the last one matters. With counts of 3 and
    // then 5 in the list, the player has 5 tokens, not 8.
    auto tokens = ChangesOfKind(changes, &Orvo::AvatarGuildPuzzleChangeBase::AvatarGuildPuzzleChangeToken);
    if (tokens.empty()) co_return;
    // The record may not exist yet when the first tokens arrive.
    MeInPuzzle().GuildPuzzleToken = OrNew(MeInPuzzle().GuildPuzzleToken);
    MeInPuzzle().GuildPuzzleToken->TokenCount = tokens.back()->TokenCount;
    MeInPuzzle().GuildPuzzleToken->TokenLastUpdateAt = tokens.back()->TokenLastUpdateAt;
    RefreshPuzzleScreen(/*isMine=*/true, isPopupAddToken);
}

// ---- what the members do

static bool IsMyPuzzle(const auto& change) {
    // The number is compared as well as the guild, because a late change may still refer to a
    // puzzle that has since been replaced. The overloads below rely on this check before they use
    // the puzzle without testing for null.
    auto puzzle = MeInPuzzle().GuildPuzzle;
    return puzzle && puzzle->PuzzleNo == change.PuzzleNo && change.GuildId == GuildData::Mine()->Id();
}

// These return true if there is something new to show.
static bool ApplyToPuzzle(const Orvo::GuildPuzzleChangeBlockAdd& change, bool isNoti) {
    // In a notice, the player's own block is a repeat of something they already have.
    if (!IsMyPuzzle(change) || (isNoti && IsMe(change.MemberId))) return false;
    GuildData::Mine()->UpdateLastLogin(change.MemberId, ServerClock->Now());
    auto puzzle = MeInPuzzle().GuildPuzzle;
    // If the member isn't in the list, only their count is skipped. The block itself is still
    // added.
    if (auto member = FindBy(puzzle->MemberList, &Orvo::GuildPuzzleMember::MemberId, change.MemberId))
        member->MemberBlockCount = change.MemberBlockCount;
    puzzle->BlockNoList = OrEmpty(puzzle->BlockNoList);
    // A block that is already known isn't added again, so applying the same change twice does no
    // harm to the list.
    if (!std::ranges::count(puzzle->BlockNoList, change.BlockNo)) puzzle->BlockNoList.push_back(change.BlockNo);
    MeInPuzzle().PuzzleBoardChanged = true;
    return true;
}

static bool ApplyToPuzzle(const Orvo::GuildPuzzleChangeMemberAdd& change, bool isNoti) {
    int64_t memberID = change.MemberId();
    if (!IsMyPuzzle(change) || (isNoti && IsMe(memberID))) return false;
    auto puzzle = MeInPuzzle().GuildPuzzle;
    // A completed puzzle takes no more participants.
    if (puzzle->PuzzleState == Orvo::GuildPuzzleState::Completed) return false;
    puzzle->MemberList = OrEmpty(puzzle->MemberList);
    // Reports something to show even though no entry is added, so a member who is already listed
    // still causes a refresh.
    if (FindBy(puzzle->MemberList, &Orvo::GuildPuzzleMember::MemberId, memberID)) return true;
    auto member = New<Orvo::GuildPuzzleMember>();
    member->MemberId = memberID;
    member->MemberHead = change.MemberInfo->Head;
    puzzle->MemberList.push_back(member);
    return true;
}

static bool ApplyToPuzzle(const Orvo::GuildPuzzleChangeState& change, bool) {
    // The null check is in IsMyPuzzle, so it must stay the first condition. A state that is
    // already set counts as nothing new.
    if (!IsMyPuzzle(change) || MeInPuzzle().GuildPuzzle->PuzzleState == change.PuzzlState) return false;
    MeInPuzzle().GuildPuzzle->PuzzleState = change.PuzzlState;
    return true;
}

Routine ApplyGuildPuzzleChangeList(List<Ref<Orvo::GuildPuzzleChangeBase>> changes, bool isNoti) {
    bool isNew = false, hasOtherJoined = false;
    Ref<Orvo::GuildPuzzleChangeBlockAdd> otherBlock; // the last block that another participant has placed
    for (auto& change : changes) {
        if (auto block = change->GuildPuzzleChangeBlockAdd) {
            if (!ApplyToPuzzle(*block, isNoti)) continue;
            isNew = true;
            auto members = MeInPuzzle().GuildPuzzle->MemberList;
            // Looked up after the change was applied. A block from someone who isn't a participant
            // still goes on the board, but isn't passed to the screen as another user's block.
            bool takesPart = bool(FindBy(members, &Orvo::GuildPuzzleMember::MemberId, block->MemberId));
            if (takesPart && !IsMe(block->MemberId)) otherBlock = block;
        } else if (auto member = change->GuildPuzzleChangeMemberAdd) {
            isNew |= ApplyToPuzzle(*member, isNoti);
            hasOtherJoined |= !IsMe(member->MemberId());
        } else if (auto state = change->GuildPuzzleChangeState)
            isNew |= ApplyToPuzzle(*state, isNoti);
    }
    // If every change was a repeat or belonged to another puzzle, the board and the screen are
    // left alone.
    if (!isNew) co_return;
    RefreshPuzzleBoard();
    // One list can mix blocks from several members. If the player's own block is followed by one
    // from participant 8, isMine is false and 8's block is passed on below.
    RefreshPuzzleScreen(/*isMine=*/!otherBlock && !hasOtherJoined);
    if (otherBlock)
        WidgetManager::Instance().TryWith<PuzzleWidget>(
            [&](auto screen) { screen->SetOtherUserBlock(otherBlock->MemberId, otherBlock->BlockNo); });
}

// ---- registration

CHANGE_JOB(GuildPuzzleChangeBase, [](auto changes) { return ApplyGuildPuzzleChangeList(changes, /*isNoti=*/false); })
NOTICE(GuildPuzzleChangeNoti) {
    if (noti->GuildPuzzleChangeList) JobHelper::PushTown(ApplyGuildPuzzleChangeList(noti->GuildPuzzleChangeList, true));
}
}
