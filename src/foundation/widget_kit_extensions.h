// What many screens do with the toolkit's widgets.
#pragma once
#include "engine/ui/controls.h"
#include "foundation/go_action.h"

void SetFulfilled(Ptr<TextLabel> label, bool isFulfilled); // a price in red when the player can't pay it
inline void SetGrayscaledShader(Ptr<TextureView> texture, float ratio) { texture->gray = ratio; }
inline void SetColoredShader(Ptr<TextureView> texture) { texture->gray = 0; }
// Shown while it plays. Nobody hears of the end when it is switched off before.
void PlayOnce(Ptr<SpriteLoop> anim, Ref<GOAction<>> playFinishHandler = nullptr);
