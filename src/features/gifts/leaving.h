// What a guest leaves for the owner of a town: whether he can, and what follows.
#pragma once
#include "engine/object/enum_type.h"
#include "protocol/names.h"

NAMED_ENUM(UILetterType, Letter, Package, Posy, DailyGift)

namespace Leaving {
bool IsPlaceFree();                 // the player stands outdoors where something may lie, and nothing does
bool HasRoomFor(UILetterType type); // in this area of the town
Ref<Orvo::GrPos> Place();           // the cell on which he stands

// He wants to leave something: he is told why he can't, led to a free place, or begins.
void Start(UILetterType type);
void Begin(UILetterType type); // where he stands: opens its screen, or leaves the gift of the day at once
void Guide(UILetterType type); // opens the screen that leads him to a free place, and begins there

// From what he has just left at his feet, which the camera shows if it was elsewhere. Whoever comes to look at it stands on
// it: beside him, as the player sees them, neither hides the other.
void StepAside();
}
