#pragma once
#include <cstdint>

// Puts the player on the train to a town as soon as he is free after his login, unless he is there already.
class FirstJourney {
public:
    explicit FirstJourney(int64_t townID) : goal(townID) {}
    void Update();        // after each frame
    bool IsAhead() const; // he isn't in that town yet, and no lessons keep him at home

private:
    const int64_t goal; // 0: there is nowhere to go
    bool hasSetOut = false;
};
