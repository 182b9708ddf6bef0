// The way to a cast at the pond, for whoever lets the player fish there.
#pragma once
#include "engine/object/scene_object.h"

namespace PondCast {
// The player walks to the bank before that spot in the water; where he is near enough already, he stays. Exactly one of
// the two runs, at once or later.
void GoToBank(Vec3 spot, Action<> onReached, Action<> onCanceled);
Ptr<SceneObject> MarkSpot(Vec3 spot); // or beside it, off the bank; for Begin, or for the caller to destroy
void Begin(Ptr<SceneObject> fishingSpotFX, bool isGuideMode, bool isAutoMode); // enters UIStatePondFishing
}
