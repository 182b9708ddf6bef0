#pragma once
#include "engine/time/time.h"
#include <cstddef>

// Objects don't tell when they change, so whoever follows thousands of them has to look. One that has been found unchanged
// for a while rests, and is looked at only when its turn comes.
class Rest {
public:
    static constexpr int framesUntilRest = 30;
    static constexpr size_t framesBetweenTurns = 16;
    struct Span {
        size_t first, end;
        bool Has(size_t index) const { return index >= first && index < end; }
    };

    void Disturb() { disturbedIn = Time::frame; }
    bool IsResting() const { return Time::frame - disturbedIn > framesUntilRest; }
    // Those of a list whose turn is in this frame. They are neighbours: what was made together also lies together in memory.
    static Span Turn(size_t countOfAll) {
        const size_t turn = size_t(Time::frame) % framesBetweenTurns;
        return {countOfAll * turn / framesBetweenTurns, countOfAll * (turn + 1) / framesBetweenTurns};
    }

private:
    int disturbedIn = Time::frame;
};
