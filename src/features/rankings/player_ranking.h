#pragma once
#include "protocol/names.h"
#include <optional>
#include <vector>

// The ranking by fame and those of the categories have records of their own, which say the same.
struct RankedPlayer {
    int32_t Rank = 0;
    int64_t Score = 0, AvatarId = 0;
    std::string Nickname;
    int16_t LevelPoint = 0; // 0: there is no such player any more
};

struct Ranker { // how he looks, and where he lives
    Blueprint::Gender Gender = {};
    Ref<Orvo::AvatarOutfit> Outfit;
    int64_t TownId = 0;
};

struct PlayerRanking {
    std::vector<RankedPlayer> players; // by their places
    std::optional<RankedPlayer> mine;
    std::optional<Ranker> topRanker;
    DateTime closesAt; // when the next turn begins

    static PlayerRanking Of(Ref<Orvo::FameRanking> ranking); // null: it couldn't be fetched
    static PlayerRanking Of(Ref<Orvo::Ranking> ranking);
    int IndexOf(int64_t avatarID) const; // -1: he isn't listed
};

template<class Record> std::optional<Ranker> RankerOf(const Ref<Record>& record) {
    return record ? std::optional(Ranker{record->Gender, record->Outfit, record->TownId}) : std::nullopt;
}
