// Jobs that show the emotions of avatars: the player's own, and those that other players send.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

class CharacterBase;

namespace Jobs {
// The avatar walks to `actee`, or to `actorPos` if that is null, and expresses the emotion there. If it is already at
// `actorPos`, it turns to `angle`. Does nothing if there is no emotion, no character or no ground at `actorPos`.
Routine SyncEmotion(
    int64_t actorID, Ref<Blueprint::Emotion> emotion, float angle, Ptr<CharacterBase> actee, Vec2 actorPos, bool speak);
}
