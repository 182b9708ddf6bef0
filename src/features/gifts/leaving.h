// Lets a guest leave something for the owner of a town.
#pragma once
#include "engine/object/enum_type.h"
#include "protocol/names.h"

NAMED_ENUM(UILetterType, Letter, Package, Posy, DailyGift)

namespace Leaving {
bool IsPlayersCellFree();           // whether the player is outdoors, on a free cell where something can be left
bool HasRoomFor(UILetterType type); // whether another gift of that type can be left in this area of the town
Ref<Orvo::GrPos> PlayersGridPos();  // the cell where the player is

// Call this when the player wants to leave a gift or a letter. Calls BeginGiftHere or OpenPlaceGuide, or tells the
// player why they can't leave anything.
void TryToLeaveGift(UILetterType type);
// Leaves a gift or a letter where the player is: opens the screen for it, or leaves a daily gift immediately.
void BeginGiftHere(UILetterType type);
void OpenPlaceGuide(UILetterType type); // opens the screen that leads to a free cell and then calls BeginGiftHere

// Moves the player's character away from the gift that it has just left at its feet, because the owner will stand on
// that cell to look at the gift. The character steps to the side, as seen by the camera, so that neither hides the
// other. If the gift is off the screen, the camera moves there.
void MovePlayerAside();
}
