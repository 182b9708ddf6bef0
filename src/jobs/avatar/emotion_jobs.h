// An avatar's emotions, the player's own and those that other players send.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

class CharacterBase;

namespace Jobs {
// actee: at whom it is aimed, who stands at acteePos; may be none.
Routine SyncEmotion(int64_t avatarID, Ref<Blueprint::Emotion> emotion, float angle, Ptr<CharacterBase> actee,
    Vec2 acteePos, bool speak);
}
