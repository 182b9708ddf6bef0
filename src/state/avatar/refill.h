#pragma once
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"
#include <optional>

NAMED_ENUM(RefillKind, Water, TreeWater, SpecialtyHand, FishFeed, Letter, LemurGame, ArtifactMixer)

// Something that the player uses up, such as water for other players' crops, and that refills over time, one by one.
struct Refill {
    // Returns the current state, with everything that has been refilled by now.
    static Refill Of(RefillKind kind);
    static int MaxUsesPerTown(RefillKind kind); // how many one visitor can use in a town; 0: no limit

    int count = 0;
    int max = 0;
    TimeSpan coolTime;              // until one more is refilled
    std::optional<DateTime> nextAt; // nullopt: the player has no such token

    bool IsFull() const { return count >= max; }
};
