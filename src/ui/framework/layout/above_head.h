// Finds positions for marks above a character.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/render/rect.h"
#include <vector>

class CharacterBase;

// Returns the UI point for a mark above this character's head. The steeper the camera looks down, the higher the mark
// is above the character.
Vec2 PointAboveHead(Ptr<CharacterBase> character);
Vec2 PointAboveHead(Vec3 neck); // `neck`: the position of the character's neck in the town

const std::vector<gfx::Rect>& HudTouchAreas();

// Returns the farthest point on the way from the screen's centre to `place` that a mark of this size can reach without
// covering a HUD button.
Vec2 PointClearOfHud(Vec2 place, Vec2 size);
