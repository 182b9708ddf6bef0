// The emotions that the player chooses. Each is aimed at the nearest friend, or alone in the town at the nearest NPC,
// if that one stands close by; the other players are told.
#pragma once
#include "engine/object/scene_object.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace EngineUtil {
// Both do nothing while the player's character is busy.
void RunEmotion(Ref<Blueprint::Emotion> emotion);
void RunEmotion(Ptr<SceneObject> slot); // with an EmotionSlot; nothing happens without one, or when that is empty

Routine AimEmotion(Ref<Blueprint::Emotion> emotion); // tells the others now, and gives the job that shows it
}
