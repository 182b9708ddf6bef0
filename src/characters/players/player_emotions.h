// Plays the emotions that the player chooses. Each is aimed at the nearest other player, or at the nearest NPC if there
// are no other players in the town, but only if the target is close. The other players are notified.
#pragma once
#include "engine/object/scene_object.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace EngineUtil {
// Both functions do nothing while the player's character is busy.
void RunEmotion(Ref<Blueprint::Emotion> emotion);
void RunEmotion(Ptr<SceneObject> slot); // plays the emotion in the object's EmotionSlot, if there is any

// Notifies the other players immediately and returns the job that shows the emotion.
Routine SendAimedEmotion(Ref<Blueprint::Emotion> emotion);
}
