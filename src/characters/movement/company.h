// Who else is on his feet nearby: people pass beside each other, and don't stand in each other.
#pragma once
#include "engine/math/vec2.h"
#include "engine/math/vec3.h"
#include <optional>

class CharacterBase;
class PhysicalObject;

namespace Company {
// For who follows a way to `goal`, now along `stretch`, and would head for `aim`. Gives a point that leads past those before
// him, or `aim` when there is no room beside them: then he walks through them, as nobody may be shut in.
Vec2 HeadPastOthers(const CharacterBase& walker, Vec2 aim, Vec2 stretch, Vec2 goal);

// To stand there, and nobody else does or is about to. Where `uncounted` goes doesn't matter.
bool IsRoomAt(const CharacterBase& character, Vec2 place, const PhysicalObject* uncounted = nullptr);
bool CanStepTo(const CharacterBase& character, Vec2 place); // there is room, and nothing in the way

Vec3 RightOfPlayersView(); // who steps to this side, or to the other, is neither hidden by whom he leaves nor hides him

// Where to step when somebody has come to stand in the character; for the player already while he comes. None: nobody has,
// or there is no room around.
std::optional<Vec2> PlaceAside(const CharacterBase& character, bool mindsPlayer);
}
