// Helpers for the toolkit's widgets.
#pragma once
#include "engine/ui/controls.h"
#include "foundation/go_action.h"

void SetFulfilled(Ptr<TextLabel> label, bool isFulfilled); // false: shows red text, as for a price that is too high
inline void SetGrayscaledShader(Ptr<TextureView> texture, float ratio) { texture->gray = ratio; }
inline void SetColoredShader(Ptr<TextureView> texture) { texture->gray = 0; }
// Shows the animation, plays it once and hides it. If it is disabled before it ends, `playFinishHandler` isn't called.
void PlayOnce(Ptr<SpriteLoop> anim, Ref<GOAction<>> playFinishHandler = nullptr);
