// What a routine waits for: YIELD(WaitForSeconds(0.3f)); A wait that nobody yields is a warning.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"

[[nodiscard]] Ref<Wait> WaitForSeconds(float sec); // of game time
[[nodiscard]] Ref<Wait> WaitForRealSeconds(float sec);
[[nodiscard]] Ref<Wait> WaitUntil(Fn<bool()> f); // asked every frame
[[nodiscard]] Ref<Wait> WaitWhile(Fn<bool()> f);
[[nodiscard]] Ref<Wait> WaitForEndOfFrame(); // after all hooks of the frame, before destruction
