#pragma once
#include <cstdint>

// Puts the player on the train to a town when he has been free at home for some seconds, once after the start of the
// program. He need not go when he has been there before.
class FirstJourney {
public:
    explicit FirstJourney(int64_t townID) : goal(townID) {}
    void Update();        // after each frame
    bool IsAhead() const; // he isn't in that town yet, and no lessons keep him at home

private:
    const int64_t goal; // 0: there is nowhere to go
    bool isOver = false;
    float freeFor = 0; // seconds
};
