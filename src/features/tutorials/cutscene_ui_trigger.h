// Closes the UI to every press but one while a tutorial runs.
#pragma once

namespace CutsceneUITrigger { // TODO the gate
inline void ClearTrigger(bool /*hideArrow*/) {}
inline void SetDummyExclusiveTouchTarget() {}
}
