#pragma once
#include "engine/object/per_game.h"

// Tells the HUD which displayed data has changed. The code that changes the data sets a mark, and doesn't need to know
// about the HUD:
//   HUDChanges->badges = true;
// The HUD reads the marks in its next frame. If it doesn't exist yet, it reads them in its first frame.
struct HUDChangeMarks final : Obj {
    bool all = false;    // everything; this also closes the HUD's menu
    bool badges = false; // the badges for what is new, and for what can still be built
    bool menu = false;   // which buttons the menu has
    bool towns = false;  // which areas the town has
};
inline PerGame<HUDChangeMarks> HUDChanges;
