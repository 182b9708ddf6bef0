#pragma once
#include <cstdint>

// Puts the player on the train to a town as soon as he is free after his login, unless he is there already.
class FirstJourney {
public:
    explicit FirstJourney(int64_t townID) : townID(townID) {}
    void Update(); // after each frame

private:
    int64_t townID; // 0: there is nowhere to go
};
