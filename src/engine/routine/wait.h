// What routines can wait for: YIELD(WaitForSeconds(0.3f)); The compiler warns if the result isn't used.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"

[[nodiscard]] Ref<Wait> WaitForSeconds(float sec); // waits for `sec` seconds of game time
[[nodiscard]] Ref<Wait> WaitForRealSeconds(float sec);
[[nodiscard]] Ref<Wait> WaitUntil(Fn<bool()> f); // `f` is called every frame
[[nodiscard]] Ref<Wait> WaitWhile(Fn<bool()> f);
[[nodiscard]] Ref<Wait> WaitForEndOfFrame(); // continues after AfterUpdate, before objects are destroyed
