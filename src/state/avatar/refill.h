#pragma once
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"
#include <optional>

NAMED_ENUM(RefillKind, Water, TreeWater, SpecialtyHand, FishFeed, Letter, LemurGame, ArtifactMixer)

// Something that the player spends on visits, and that comes back with time, one by one.
struct Refill {
    // As it is now, with all that has come due.
    static Refill Of(RefillKind kind);
    static int MostInATown(RefillKind kind); // that one visitor can spend there; 0: all

    int count = 0;
    int max = 0;
    TimeSpan coolTime;              // for one more
    std::optional<DateTime> nextAt; // none: the player has no such token

    bool IsFull() const { return count >= max; }
};
