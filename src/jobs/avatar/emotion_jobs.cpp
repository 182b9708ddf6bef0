#include "jobs/avatar/emotion_jobs.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "protocol/avatar.h"

namespace Jobs {
// TODO of other players; getting off a prop first, turning to the actee, and the spoken line
Routine SyncEmotion(int64_t, Ref<Blueprint::Emotion> emotion, float, Ptr<CharacterBase> actee, Vec2, bool) {
    CharacterHelper::ExpressPlayerEmotion(emotion, actee ? actee->object : nullptr, /*lookAtCamera=*/!actee);
    co_return;
}
}
