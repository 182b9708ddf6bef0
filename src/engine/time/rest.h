#pragma once
#include "engine/time/time.h"
#include <cstddef>

// Objects don't report changes, so code that follows thousands of them has to check them. An object that hasn't changed
// for a while is at rest, and is only checked when its turn comes.
class Rest {
public:
    static constexpr int framesUntilRest = 30;
    static constexpr size_t framesBetweenTurns = 16;
    struct Span {
        size_t first, end;
        bool Has(size_t index) const { return index >= first && index < end; }
    };

    void MarkChanged() { disturbedIn = Time::frame; }
    bool IsResting() const { return Time::frame - disturbedIn > framesUntilRest; }
    // Returns which items of a list are due for a check in this frame. They are consecutive, because objects created
    // together are also close together in memory, where they can be checked faster.
    static Span DueItems(size_t countOfAll) {
        const size_t turn = size_t(Time::frame) % framesBetweenTurns;
        return {countOfAll * turn / framesBetweenTurns, countOfAll * (turn + 1) / framesBetweenTurns};
    }

private:
    int disturbedIn = Time::frame;
};
