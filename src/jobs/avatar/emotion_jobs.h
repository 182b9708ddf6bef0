// An avatar's emotions, the player's own and those that other players send.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

class CharacterBase;

namespace Jobs {
// The avatar walks up to `actee`, or without one to `actorPos`, and expresses it there; one that stands there already turns
// to `angle`. Nothing happens without an emotion, a character, or ground at that place.
Routine SyncEmotion(
    int64_t actorID, Ref<Blueprint::Emotion> emotion, float angle, Ptr<CharacterBase> actee, Vec2 actorPos, bool speak);
}
