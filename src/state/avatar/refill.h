#pragma once
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"
#include <optional>

NAMED_ENUM(RefillKind, Water, TreeWater, SpecialtyHand, FishFeed, Letter, LemurGame, ArtifactMixer)

// Something that the player uses up, such as water for other players' crops, and that refills over time, one unit at a
// time.
struct Refill {
    // Returns the current state, including what has been refilled so far.
    static Refill Of(RefillKind kind);
    static int MaxUsesPerTown(RefillKind kind); // how many a visitor can use in one town; 0: no limit

    int count = 0;
    int max = 0;
    TimeSpan coolTime;              // how long it takes to refill one
    std::optional<DateTime> nextAt; // when the next one is refilled; nullopt: the player has no such token

    bool IsFull() const { return count >= max; }
};
