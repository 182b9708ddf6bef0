// Lets characters walk around each other and keeps them from standing in the same spot. Only characters on foot are
// taken into account.
#pragma once
#include "engine/math/vec2.h"
#include "engine/math/vec3.h"
#include <optional>

class CharacterBase;
class PhysicalObject;

namespace Company {
// Returns the point to head for instead of `aim`, so that the walker passes the characters ahead. `segment` is the
// current segment of its path, and `goal` is the end of the path. If there is no room beside the others, returns `aim`:
// the walker then walks through them, because otherwise it could get trapped.
Vec2 PointPastOthers(const CharacterBase& walker, Vec2 aim, Vec2 segment, Vec2 goal);

// Returns true if the place is walkable and nobody but `ignored` stands there or is on the way there.
bool IsFreeAt(const CharacterBase& character, Vec2 place, const PhysicalObject* ignored = nullptr);
bool CanStepTo(const CharacterBase& character, Vec2 place); // true if there is room, and nothing is in the way

// Returns the direction to the camera's right. Two characters who stand apart in this direction don't hide each other.
Vec3 CameraRight();

// Returns where the character should step because another character stands in the same spot. With `countsPlayer`, the
// player counts too, even while still walking. Returns nullopt if nobody is in the way, or if there is no room nearby.
std::optional<Vec2> SpotToStepAside(const CharacterBase& character, bool countsPlayer);
}
