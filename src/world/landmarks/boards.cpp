/*
 * Keeps the bingo board and the puzzle board in step with the player's data and the level of the
 * town's owner. The bingo board's Refresh sets the curtain, papers and bird, then starts a timer
 * that leads through TryOpen to the request for a new card. The puzzle board's Refresh sets the
 * padlock and curtain and leaves the bird to UpdateNest, which other code can also call. Both read
 * the data of the player, not of the town's owner, so they check IsInMyTown before showing any of
 * it.
 */
#include "world/landmarks/boards.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/event.h"
#include "protocol/guild_puzzle.h"
#include "protocol/list_search.h"
#include "requests/events/bingo_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/bingo_data.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"
#include "world/objects/go_helper.h"
#include "world/scene/mesh_combiner.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(BingoBoard, WatchfulProp)
COMPONENT(PuzzleBoard, WatchfulProp)

using Blueprint::PermitActionType;

// ---- bingo

void BingoBoard::Start() {
    WatchfulProp::Start();
    if (SetFixedPropIdentity(*object, IdentifierType::BingoBoard))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::Bingo, {.height = 4.5f, .big = true});
}

bool BingoBoard::IsEnoughLevel() const { return IsOwnerLevelHighEnough(PermitActionType::Bingo); }

void BingoBoard::Watch() {
    // A board in another town shows nothing of the player's card, so there is nothing to watch.
    if (!DataManager::Instance().IsInMyTown()) return;
    auto bingo = DataManager::Instance().MyAvatar->Bingo;
    RefreshOn(bingo->UpdatedAt);
    RefreshOn(bingo->ExpireAt);
}

void BingoBoard::Refresh() {
    curtain->SetActive(!IsEnoughLevel());
    ShowPapers();
    bool isHome = DataManager::Instance().IsInMyTown();
    SetTipAndBirdVisible(Blueprint::TipIconType::BingoBoard, isHome && HasWaitingReward());
    // Both conditions matter: otherwise a visit to another town, or a board still behind its
    // curtain, could request a card.
    if (isHome && IsEnoughLevel()) RenewCardAt(DataManager::Instance().MyAvatar->Bingo->ExpireAt);
}

// Requests a new card when this one expires, or immediately if it has already expired.
void BingoBoard::RenewCardAt(DateTime expireAt) {
    // Each Refresh at home comes through here, so GetOrAdd reuses one trigger instead of adding
    // another each time.
    GetOrAdd<TraitTimeTrigger>()->Run(expireAt, GOAction<>::New(object)->OnLive([SELF] { TryOpen(); }));
}

void BingoBoard::TryOpen() {
    auto bingo = DataManager::Instance().MyAvatar->Bingo;
    // The lock is taken before the request is sent and handed over to it with Unlock. If the timer
    // fires again in the meantime, TryLock fails and nothing is sent.
    if (bingo->TryLock()) NetworkHelper::SendBingoOpen()->Unlock(bingo);
}

bool BingoBoard::HasWaitingReward() const {
    using enum Orvo::BingoBoxState;
    // Opened stands for a mission that is still unfinished, Closed for one whose reward hasn't
    // been collected. One Closed box or line is enough.
    auto bingo = DataManager::Instance().MyAvatar->Bingo;
    return FindBy(bingo->Boxes, &Orvo::BingoBox::BoxState, Closed) ||
           FindBy(bingo->Lines, &Orvo::BingoLine::LineState, Closed);
}

void BingoBoard::ShowPapers() {
    // The papers are drawn as one mesh, so the children are changed between Release and Combine to
    // become part of the new mesh.
    papers->Release();
    bool isHome = DataManager::Instance().IsInMyTown();
    auto boxes = DataManager::Instance().MyAvatar->Bingo->Boxes;
    // Papers are matched to boxes by their order under "Papers", counting from 1: the first child
    // shows box 1, the ninth box 9. Reordering the children would show the wrong missions.
    for (int16_t no = 1; auto& paper : papers->object->Children()) {
        auto box = isHome ? FindBy(boxes, &Orvo::BingoBox::BoxNo, no) : nullptr;
        // In another town, box is null and the paper is blank. At home, an Opened box gives
        // "Blank" and a box in another state gives "Done". If no box has that number, both are
        // off.
        bool isBlank = !isHome || (box && box->BoxState == Orvo::BingoBoxState::Opened);
        paper->Find("Blank")->SetActive(isBlank);
        paper->Find("Done")->SetActive(!isBlank && box);
        ++no;
    }
    papers->Combine();
}

// ---- the guild's puzzle

void PuzzleBoard::Start() {
    WatchfulProp::Start();
    SetFixedPropIdentity(*object, IdentifierType::PuzzleBoard);
}

void PuzzleBoard::Refresh() {
    // This is in Refresh rather than Start because the level passed here changes from 0 to the
    // puzzle's level once the owner reaches the railroad crossing's level.
    GetOrAdd<LevelLock>()->ShowUntilLevel(
        PadlockLevelBeyondCrossing(PermitActionType::GuildPuzzle), {.height = 4.5f, .big = true});
    curtain->SetActive(!IsOwnerLevelHighEnough(PermitActionType::GuildPuzzle));
    UpdateNest();
}

void PuzzleBoard::UpdateNest() {
    auto& data = DataManager::Instance();
    auto puzzle = data.MyAvatar->GuildPuzzle;
    // The order of the tests matters: the puzzle may be null, so that is checked before its
    // members are read.
    bool isComplete =
        data.IsInMyTown() && puzzle && puzzle->BlockNoList && puzzle->PuzzleState == Orvo::GuildPuzzleState::Completed;
    // Cleared whether or not the bird appears, since the nest is brought up to date just below in
    // either case.
    data.MyAvatar->PuzzleBoardChanged = false;
    auto nest = Get<CueBirdNest>();
    if (isComplete)
        nest->AppearBird(GOHelper::FindChild(object, "NestSocket"));
    else
        nest->DisappearBird();
}
