// Records who is or was in the top three of a game, so that the rank boards know when to update.
#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

struct RankChange {
    static constexpr int32_t NotInTop = -1; // not in the top three
    int64_t AvatarID;
    int32_t PrevRank;
    int32_t FinalRank;
};

// Calls `sort` to put the players in their new order, and records the moves in `changes`: one entry for each player who
// is in the top three, or has been there since `changes` was last cleared. A player must have PlayerID, Rank and
// PrevRank.
template<class Players, class Sort>
void SortAndTrackTopRanks(Players& players, std::vector<RankChange>& changes, Sort sort) {
    constexpr size_t places = 3;
    auto inFront = [&] { return std::span(players).first(std::min(places, players.size())); };
    auto note = [&](auto& player, int32_t prevRank, int32_t finalRank) {
        auto known = std::ranges::find(changes, player.PlayerID.Get(), &RankChange::AvatarID);
        if (known != changes.end())
            known->FinalRank = finalRank;
        else
            changes.push_back({player.PlayerID, prevRank, finalRank});
        player.PrevRank = player.Rank;
    };
    for (auto& player : inFront()) note(*player, player->PrevRank, RankChange::NotInTop);
    sort();
    for (auto& player : inFront()) note(*player, RankChange::NotInTop, player->Rank);
}
