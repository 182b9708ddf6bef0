/*
 * Colours labels by whether a condition is met, and plays sprite animations once, with a routine
 * that hides them at the end.
 */
#include "foundation/widget_kit_extensions.h"

static Routine WaitForSpriteAnim(Ptr<SpriteLoop> anim, Ref<GOAction<>> playFinishHandler) {
    while (anim->IsPlaying()) YIELD();
    anim->SetActive(false); // also ends this routine, but only after the handler
    if (playFinishHandler) playFinishHandler->Do();
}

void SetFulfilled(Ptr<TextLabel> label, bool isFulfilled) {
    label->color = isFulfilled ? Color() : Color::Of(0xFF0000);
    label->effectColor = Color::Of(isFulfilled ? 0x4D2D00 : 0x4D0005);
}

void PlayOnce(Ptr<SpriteLoop> anim, Ref<GOAction<>> playFinishHandler) {
    // A looping animation would keep the routine waiting for its end.
    anim->loop = false;
    anim->SetActive(true);
    // If it still isn't on after activation, nothing plays and the handler isn't called.
    if (!anim->On()) return;
    anim->ResetToBeginning();
    anim->Play();
    anim->StartRoutine(WaitForSpriteAnim(anim, playFinishHandler));
}
