// What a placing state shows on its button bar.
#pragma once
#include "ui/framework/items/t_item.h"

struct MoveOutdoorOptions {
    bool isWaiting = false; // waits for a response: nothing is in hand, and the player can only leave
    bool hasPlaced = false; // other objects in the series have been placed, and cancelling keeps them
    bool rotate = false;
    bool isPlaceable = false;
    bool isRemoveAll = false;                 // all objects of this type can be stored at once
    bool isPriceCrystal = false;              // the price is in crystals, so the place button asks for confirmation
    TItem price = {};                         // shown above the place button, unless it is 0
    const char* obstacleText = "Move_NoRoom"; // the text shown instead of the place button if not placeable
};

struct MoveIndoorOptions {
    bool isWaiting = false, hasPlaced = false; // as in MoveOutdoorOptions
    bool rotate = false;
    bool hangalbe = false; // the piece hangs on a wall, and can be moved up and down
    bool isPlaceable = false;
    bool isStackObj = false;  // there are other pieces on top of it
    bool isPlaceMode = false; // the piece was already in the room
    bool isLinoleum = false;
    bool isWallPaper = false;
    bool isPartition = false;
};
