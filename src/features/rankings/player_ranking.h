#pragma once
#include "protocol/names.h"
#include <optional>
#include <vector>

// The server's records for the fame ranking and for the category rankings have different types, but the same content.
// Both are converted to these types.
struct RankedPlayer {
    int32_t Rank = 0;
    int64_t Score = 0, AvatarId = 0;
    std::string Nickname;
    int16_t LevelPoint = 0; // 0: the player no longer exists
};

struct Ranker { // a player's look and home town
    Blueprint::Gender Gender = {};
    Ref<Orvo::AvatarOutfit> Outfit;
    int64_t TownId = 0;
};

struct PlayerRanking {
    std::vector<RankedPlayer> players; // sorted by rank
    std::optional<RankedPlayer> mine;
    std::optional<Ranker> topRanker;
    DateTime closesAt; // when this turn of the ranking closes, and the next one begins

    static PlayerRanking Of(Ref<Orvo::FameRanking> ranking); // null: it couldn't be fetched, so the result is empty
    static PlayerRanking Of(Ref<Orvo::Ranking> ranking);
    int IndexOf(int64_t avatarID) const; // -1: the player isn't listed
};

template<class Record> std::optional<Ranker> RankerOf(const Ref<Record>& record) {
    return record ? std::optional(Ranker{record->Gender, record->Outfit, record->TownId}) : std::nullopt;
}
