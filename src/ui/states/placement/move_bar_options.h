// Which buttons a placing state wants on its bar.
#pragma once
#include "ui/framework/items/t_item.h"

struct MoveOutdoorOptions {
    bool isWaiting = false; // for an answer: nothing is in hand, and the player can only leave
    bool isSeries = false;  // some are placed already: the way out leaves only what is in hand
    bool rotate = false;
    bool isPlaceable = false;
    bool isRemoveAll = false;             // all of its row may be stored at once
    bool isPriceCrystal = false;          // the place button asks once more
    TItem price = {};                     // is shown above it, unless it is free
    const char* obstacle = "Move_NoRoom"; // the text on the place button's twin when it isn't placeable
};

struct MoveIndoorOptions {
    bool isWaiting = false, isSeries = false; // as outdoors
    bool rotate = false;
    bool hangalbe = false; // it hangs on a wall, and may be raised and lowered
    bool isPlaceable = false;
    bool isStackObj = false;  // other things stand on it
    bool isPlaceMode = false; // it was in the room already
    bool isLinoleum = false;
    bool isWallPaper = false;
    bool isPartition = false;
};
