#pragma once
#include "engine/object/per_game.h"

// What has changed of that which the HUD shows. Whoever changes it says so, and needs to know nothing of the HUD:
//   HUDChanges->badges = true;
// The HUD looks in its next frame; one that is yet to come, in its first.
struct HUDChangeMarks final : Obj {
    bool all = false;    // also closes its menu
    bool badges = false; // something is new, or no longer; also what is left to build
    bool menu = false;   // which buttons the menu has
    bool towns = false;  // which areas the town has
};
inline PerGame<HUDChangeMarks> HUDChanges;
