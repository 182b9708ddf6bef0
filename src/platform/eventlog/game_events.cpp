/*
 * Logs fishing and the lemur game, combining the caller's arguments with the current state in
 * DataManager. The lemur functions read the town's game and the current resident at the time of
 * the call, so both must be loaded and up to date. One helper supplies the pairs shared by adding,
 * joining and starting a game, and lists of players become one set per player.
 */
#include "platform/eventlog/game_events.h"
#include "protocol/change_list.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

namespace Analytics {
void OnFishBookItemRewardCollect(
    int64_t residentID, List<Ref<Orvo::FishBookChangeBase>> changes, Ref<AssetArgs> assets) {
    ActionLog log(Source::FishBookItemRewardCollect);
    // Makes one record per collected reward. The assets are handled once, after the loop, by the
    // same log.
    for (auto& reward : ChangesOfKind(changes, &Orvo::FishBookChangeBase::FishBookItemChangeCollectReward))
        log.Record({{Key::ResidentID, residentID}, {Key::FishRef, reward->ItemRef}});
    log.OnAssetChanged(assets);
}

void OnFishingPlay(int64_t residentID, Ref<EventLogArgs> args) {
    auto keepnet = DataManager::Instance().MyAvatar->Keepnet;
    // The empty check must come first, because the first entry is read by index.
    int32_t fishRef = keepnet.empty() ? 0 : keepnet[0]->FishRef;
    ActionLog(Source::FishingPlay).Tag(Key::ResidentID, residentID).Tag(Key::FishRef, fishRef).OnEventLogArgs(args);
}

static LemurGameData& TownsLemurGame() { return *DataManager::Instance().Town->LemurGame; }

// The host is the resident whose data is currently loaded, not necessarily the player.
static int64_t HostOfLemurGame() { return DataManager::Instance().Resident->ID; }

// Returns a fresh list, so OnLemurGameStart can append to it without affecting the other events.
static EventPairs StateOfLemurGame() {
    auto& game = TownsLemurGame();
    return {{Key::ResidentID, HostOfLemurGame()}, {Key::State, game.State.Get()},
        {Key::JoinStartAt, game.JoinStartAt.Get()}};
}

void OnLemurGameAdd() { ActionLog(Source::LemurGameAdd).Record(StateOfLemurGame()); }

void OnLemurGamePlayerJoin() { ActionLog(Source::LemurGamePlayerJoin).Record(StateOfLemurGame()); }

void OnLemurGameStart() {
    auto state = StateOfLemurGame();
    state.push_back({Key::PlayStartAt, TownsLemurGame().PlayStartAt.Get()});
    std::vector<EventPairs> players;
    for (auto& player : TownsLemurGame().Players)
        players.push_back({{Key::AvatarID, player->PlayerID.Get()}, {Key::Nickname, player->Nickname.Get()}});
    ActionLog(Source::LemurGameStart).Record(state, players);
}

void OnLemurGamePlayerHit(int32_t gemNo, int32_t gemRef) {
    int32_t score = 0;
    // Picks the player's own entry out of all participants; the score stays 0 if none matches.
    for (auto& player : TownsLemurGame().Players)
        if (IsMe(player->PlayerID.Get())) score = player->TotalScore;
    ActionLog(Source::LemurGamePlayerHit)
        .Record(
            {{Key::ResidentID, HostOfLemurGame()}, {Key::GemNo, gemNo}, {Key::GemRef, gemRef}, {Key::Total, score}});
}

void OnLemurGameResultInfo(List<Ref<Orvo::LemurGamePlayer>> players) {
    std::vector<EventPairs> results;
    // OrEmpty allows a null list. The record with host and total is then still made, just without
    // results.
    for (auto& player : OrEmpty(players))
        results.push_back({{Key::AvatarID, player->PlayerId}, {Key::Nickname, player->Nickname},
            {Key::Rank, player->Rank}, {Key::Score, player->PlayerScore}, {Key::Heart, player->ScoreRewardHeart},
            {Key::Fame, player->RankRewardFame}});
    // The total comes from the town's game, whereas the sets hold the scores passed in by the
    // caller.
    ActionLog(Source::LemurGameResultInfo)
        .Record({{Key::ResidentID, HostOfLemurGame()}, {Key::Total, TownsLemurGame().TotalScore.Get()}}, results);
}

// Makes no record of its own with Record; host and start time are passed as tags before the assets
// are handled.
void OnLemurGameRewardCollect(Ref<AssetArgs> assets) {
    ActionLog(Source::LemurGameRewardCollect)
        .Tag(Key::ResidentID, HostOfLemurGame())
        .Tag(Key::PlayStartAt, TownsLemurGame().PlayStartAt.Get())
        .OnAssetChanged(assets);
}
}
