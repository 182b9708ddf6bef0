#pragma once
#include "engine/time/time.h"
#include <cstddef>

// Objects don't tell when they change, so whoever follows thousands of them has to look. One that has been found unchanged
// for a while rests, and is looked at only when its turn comes.
class Rest {
public:
    static constexpr int framesUntilRest = 30;
    static constexpr size_t framesBetweenTurns = 16;

    void Disturb() { disturbedIn = Time::frame; }
    bool IsResting() const { return Time::frame - disturbedIn > framesUntilRest; }
    // In a list, this frame is the turn of that index, and of every `framesBetweenTurns`th after it.
    static size_t FirstInTurn() { return size_t(Time::frame) % framesBetweenTurns; }
    static bool HasTurn(size_t index) { return index % framesBetweenTurns == FirstInTurn(); }

private:
    int disturbedIn = Time::frame;
};
