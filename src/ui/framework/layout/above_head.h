// Where marks stand that belong to a character.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/render/rect.h"
#include <vector>

class CharacterBase;

// Where a mark is seen above that character's head: the steeper the camera looks down, the higher the point in the town.
// A point of the UI.
Vec2 PointAboveHead(Ptr<CharacterBase> character);

// What can be touched of the HUD.
const std::vector<gfx::Rect>& HudBoxes();

// The place itself, or the last one on the way there from the screen's centre at which a mark of that size leaves the
// HUD's buttons free.
Vec2 ClearOfHud(Vec2 place, Vec2 size);
