#pragma once
#include <cstdint>

// Sends the player by train to a town, once per run of the program, after a few seconds in their own town without an
// open screen or dialog. Does nothing if they have already been to that town in this run, or if its owner is
// visiting them at that moment.
class FirstJourney {
public:
    explicit FirstJourney(int64_t townID) : goal(townID) {}
    void Update();          // call this after each frame
    bool IsPending() const; // the player isn't there, and no tutorial keeps them at home

private:
    int64_t goal; // 0: no journey
    bool isOver = false;
    float freeFor = 0; // seconds
};
