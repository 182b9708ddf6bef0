// Takes the player to the pond and begins a cast. Used by all code that lets the player fish there.
#pragma once
#include "engine/object/scene_object.h"

namespace PondCast {
// Makes the player walk to the bank next to that spot in the water. A player who is already close enough only steps
// aside if another player is standing there. Exactly one of the two actions runs, immediately or later.
void WalkToShore(Vec3 spot, Action<> onReached, Action<> onCanceled);
// Marks the spot, or a place beside it that is further from the bank. The caller must pass the mark to Begin, or
// destroy it.
Ptr<SceneObject> MarkSpot(Vec3 spot);
void Begin(Ptr<SceneObject> fishingSpotFX, bool isGuideMode, bool isAutoMode); // enters UIStatePondFishing
}
