/*
 * Holds one round of the game as observable values, and derives the ranking, the local player's
 * counters and the current state from them. NewGame loads a round and sends its players through
 * NewPlayer, which ties the local player's score, rank and gems to the My... fields. Later changes
 * reach those fields by subscription, while ranks are calculated when SortRecord runs.
 * GetStateFromTime only works out a state from the clock, and storing it in State is left to the
 * caller.
 */
#include "state/games/lemur_game_data.h"
#include "core/game/server_clock.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/games/lemur_gem_data.h"
#include "state/tables/blueprint_storage.h"

LemurGamePlayerData::LemurGamePlayerData(Ref<Orvo::LemurGamePlayer> player)
    : PlayerID(player->PlayerId), Nickname(player->Nickname), TotalScore(player->PlayerScore),
      Rewarded(player->Rewarded) {
    for (int16_t gemNo : OrEmpty(player->GemNoList)) SmashedGems.Add(gemNo);
}

Stream<Unit> LemurGameData::AnyGemFxFire() const {
    return MergeAll<Unit>({MyGem1FxFire.AsStream(), MyGem2FxFire.AsStream(), MyGem3FxFire.AsStream(),
        MyGem4FxFire.AsStream(), OthersGemFxFire.AsStream()});
}

void LemurGameData::NewGame(Ref<Orvo::LemurGame> game) {
    if (!game) return;
    // Comes before the new values are set, so that handlers registered through Own for the
    // previous game don't react to them.
    subscriptions.Clear();
    JoinEndAt = game->JoinEndAt;
    PlayStartAt = game->PlayStartAt;
    PlayEndAt = game->PlayEndAt;
    RewardStartAt = game->RewardStartAt;
    RewardEndAt = game->RewardEndAt;
    TotalScore = game->TotalScore;
    // The gem quantities must be cleared here, because UpdateMyGemQtys writes only counts above
    // zero. This and the reset of IsJoined have to precede the loop below, in which NewPlayer may
    // set IsJoined again.
    for (auto* mine : {&MyRank, &MyScore, &MyGem1Qty, &MyGem2Qty, &MyGem3Qty, &MyGem4Qty}) *mine = 0;
    IsJoined = HasGivenUp = false;

    Players.clear();
    for (auto& player : OrEmpty(game->PlayerList)) NewPlayer(New<LemurGamePlayerData>(player));
    JoinedCount = int32_t(Players.size());
    TopRankChanges.clear();
    ScheduledGems = game->GemList;
    // Stays empty until GenerateGems places the gems from ScheduledGems.
    Gems.clear();
}

void LemurGameData::NewPlayer(Ref<LemurGamePlayerData> player) {
    Players.push_back(player);
    JoinedCount = int32_t(Players.size());
    if (IsMe(player->PlayerID)) {
        player->Rank.Subscribe(this, [this](int32_t rank) { MyRank = rank; });
        player->TotalScore.Subscribe(this, [this](int32_t score) { MyScore = score; });
        player->SmashedGems.Added().Subscribe(this, [this](int16_t) { UpdateMyGemQtys(); });
        player->SmashedGems.Resets().Subscribe(this, [this](Unit) { UpdateMyGemQtys(); });
        IsJoined = true;
    }
    LastPlayerAddedAt.SetAndNotify(LocalClock::Now());
}

Ref<LemurGamePlayerData> LemurGameData::FindPlayer(int64_t playerID) const {
    for (auto& player : Players)
        if (player->PlayerID == playerID) return player;
    return nullptr;
}

Ref<LemurGamePlayerData> LemurGameData::MyPlayer() const { return FindPlayer(DataManager::Instance().MyAvatarID); }

void LemurGameData::RankPlayers() {
    // The stable sort keeps tied players in their previous order, so they don't swap places
    // between calls. Ties still get different ranks: scores of 5, 9 and 5 become 9, 5 and 5 with
    // ranks 1, 2 and 3.
    std::ranges::stable_sort(Players, std::greater(), [](auto& player) { return player->TotalScore.Get(); });
    for (size_t place = 0; place < Players.size(); ++place)
        if (Players[place]->TotalScore > 0) Players[place]->Rank = int32_t(place + 1);
}

void LemurGameData::SortRecord(bool trackTopRankChanges) {
    if (trackTopRankChanges)
        SortAndTrackTopRanks(Players, TopRankChanges, [&] { RankPlayers(); });
    else
        RankPlayers();
}

// Recounts the whole list instead of adding one, so repeated calls don't count a gem twice. A gem
// that isn't in Gems is skipped, so GenerateGems has to run before the count can be complete.
void LemurGameData::UpdateMyGemQtys() {
    auto me = MyPlayer();
    if (!me) return;
    std::map<int32_t, int32_t> counts; // keyed by the gem's row ID
    for (int16_t gemNo : me->SmashedGems)
        if (auto gem = At(Gems, LemurGemData::IdOf(gemNo))) ++counts[gem->LemurGemRef->ID];
    // The fields are listed in the order of row IDs 1 to 4. Two broken gems of row 1 and one of
    // row 3 set MyGem1Qty to 2 and MyGem3Qty to 1, and leave the other two untouched.
    int32_t id = 1;
    for (auto* quantity : {&MyGem1Qty, &MyGem2Qty, &MyGem3Qty, &MyGem4Qty})
        if (int32_t count = At(counts, id++)) *quantity = count;
}

void LemurGameData::CancelSubscriptions() {
    // Each handle is emptied before it is disposed, so a second call finds nothing to do. State
    // changes only afterwards, when the jobs' subscription to it has ended.
    for (auto* handle : {&StateUpdateDisposable, &StateTimer})
        if (auto running = std::exchange(*handle, nullptr)) running->Dispose();
    State = LemurGameState::None;
}

LemurGameState LemurGameData::GetStateFromTime() const {
    using enum LemurGameState;
    DateTime now = ServerClock->Now();
    // The start belongs to the interval and the end doesn't, so states meet without overlap:
    // exactly at PlayEndAt the game is Finished, no longer Playing.
    auto isBetween = [now](DateTime from, DateTime until) { return from <= now && now < until; };
    // No start time means that nobody has started the game yet. Without this early return, a game
    // that still waits for players would not be reported as Joinable.
    if (PlayStartAt.Get() == DateTime()) return now < JoinEndAt.Get() ? Joinable : Idle;
    if (isBetween(RewardStartAt, RewardEndAt)) return Rewardable;
    if (isBetween(PlayEndAt, RewardStartAt)) return Finished;
    if (isBetween(PlayStartAt, PlayEndAt)) return Playing;
    return now < PlayStartAt.Get() ? Ready : Idle;
}

bool LemurGameData::HasUIState(LemurGameState state) const {
    return IsPlaying() && (state == LemurGameState::Ready || state == LemurGameState::Playing);
}

int32_t LemurGameData::PlayTimeInSec() const { return int32_t((PlayEndAt.Get() - PlayStartAt.Get()).Seconds()); }

bool LemurGameData::IsBrokenGem(int16_t gemNo, Ref<LemurGamePlayerData> player) {
    return player && std::ranges::count(player->SmashedGems, gemNo) > 0;
}

static GridPos CellOfConstants(Blueprint::ConstantType x, Blueprint::ConstantType y) {
    return {BlueprintStorage::GetConstantInt(x), BlueprintStorage::GetConstantInt(y)};
}

bool LemurGameData::IsLevelReached() {
    return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::LemurGame);
}

int32_t LemurGameData::MinJoinCount() {
    return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LemurPlayerMin);
}

int32_t LemurGameData::MaxJoinCount() {
    return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LemurPlayerMax);
}

GridPos LemurGameData::CloverPos() {
    return CellOfConstants(Blueprint::ConstantType::LemurCloverPosX, Blueprint::ConstantType::LemurCloverPosY);
}

GridPos LemurGameData::GemFieldPos() {
    return CellOfConstants(Blueprint::ConstantType::LemurGemFieldPosX, Blueprint::ConstantType::LemurGemFieldPosY);
}

GridPos LemurGameData::GemFieldSize() {
    return CellOfConstants(Blueprint::ConstantType::LemurGemFieldSizeX, Blueprint::ConstantType::LemurGemFieldSizeY);
}
