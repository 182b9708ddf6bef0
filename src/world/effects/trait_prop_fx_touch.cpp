/*
 * Runs a touch effect as one routine. Play sets `playing` and starts PerformAndStop, which waits
 * for the subclass's Perform and then calls Stop. Perform picks the first thing to play by its
 * condition and waits for as long as the clips last. Stop clears the flag, and only then can
 * another touch start the routine again.
 */
#include "world/effects/trait_prop_fx_touch.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "world/traits/prop_conditions.h"

FIELDS(ConditionalAnimSeq, beginClip, holdClip, holdTime, endClip, selectIf)
COMPONENT(TraitPropFXTouch, TraitPropFX, (anim))
COMPONENT(TraitPropFXAnimTouch, TraitPropFXTouch, (touchClips))
COMPONENT(TraitPropFXAnimSeqTouch, TraitPropFXTouch, (touchSeqs))

void TraitPropFXTouch::Play() {
    if (!On()) return;
    TraitPropFX::Play();
    if (!std::exchange(playing, true)) StartRoutine(PerformAndStop());
}

Routine TraitPropFXTouch::PerformAndStop() {
    YIELD(Perform());
    Stop();
}

void TraitPropFXTouch::Stop() {
    StopAllRoutines();
    playing = false;
    TraitPropFX::Stop();
}

void TraitPropFXTouch::Reset() {
    StopAllRoutines();
    // Resets the pose only if this effect was playing, so that Reset leaves it alone otherwise.
    if (std::exchange(playing, false)) ResetAnimation(anim);
}

Routine TraitPropFXAnimTouch::Perform() {
    if (auto* clip = PropConditions::Select(touchClips)) YIELD(WaitForRealSeconds(PlayClip(anim, clip->clipName)));
}

Routine TraitPropFXAnimSeqTouch::Perform() {
    auto* sequence = PropConditions::Select(touchSeqs);
    if (!sequence) co_return;
    if (!sequence->beginClip.empty()) YIELD(WaitForSeconds(PlayClip(anim, sequence->beginClip)));
    if (!sequence->holdClip.empty()) {
        float length = PlayClip(anim, sequence->holdClip);
        // A hold clip of 2 seconds with holdTime 5 is held for 5 seconds, with holdTime 0 for 2.
        YIELD(WaitForSeconds(sequence->holdTime > 0 ? sequence->holdTime : length));
    }
    if (!sequence->endClip.empty()) YIELD(WaitForSeconds(PlayClip(anim, sequence->endClip)));
}

void TraitPropFXAnimSeqTouch::Stop() {
    // Also stops the hold clip, which would loop forever if there is no end clip.
    for (auto& sequence : touchSeqs)
        if (IsPlaying() && anim && anim->IsPlaying(sequence.holdClip)) ResetAnimation(anim);
    // Must come last, because it clears the flag that IsPlaying tests in the loop.
    TraitPropFXTouch::Stop();
}
