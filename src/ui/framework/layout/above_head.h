// Where marks stand that belong to a character.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class CharacterBase;

// Where a mark is seen above that character's head: the steeper the camera looks down, the higher the point in the town.
// A point of the UI.
Vec2 PointAboveHead(Ptr<CharacterBase> character);
