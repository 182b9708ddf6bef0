/*
 * Shows a prop's base idle while no other effect pauses it. Effects on the same object report
 * through OnPropFXPlay and OnPropFXStop, and those with `PausesIdle` set and clear `pauseIdle`.
 * When another effect ends, the base idle is selected afresh, so it follows the current
 * conditions. The clip kind can also play a selective clip once and then return to the base idle
 * through `Stop`.
 */
#include "world/effects/trait_prop_fx_idle.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/particle_system.h"
#include "world/traits/prop_conditions.h"

FIELDS(ConditionalParticle, ps, selectIf)
COMPONENT(TraitPropFXIdle, TraitPropFX, (), (OnPropFXPlay, OnPropFXStop))
COMPONENT(TraitPropFXAnimIdle, TraitPropFXIdle, (anim, baseIdleClips, selectiveIdleClips))
COMPONENT(TraitPropFXParticleIdle, TraitPropFXIdle, (baseIdleParticles))

void TraitPropFXIdle::OnLoadPool() {
    TraitPropFX::OnLoadPool();
    PlayBaseIdle();
}

// Waits a frame, because a ClipPlayer on a child may not be enabled yet.
void TraitPropFXIdle::OnEnablePool() {
    After(0, [SELF] { PlayBaseIdle(); });
}

void TraitPropFXIdle::PlayBaseIdle() {
    if (!pauseIdle && On()) ShowBaseIdle();
}

void TraitPropFXIdle::OnPropFXPlay(Ptr<TraitPropFX> effect) {
    if (effect->PausesIdle()) pauseIdle = true;
}

void TraitPropFXIdle::OnPropFXStop(Ptr<TraitPropFX> effect) {
    // An idle effect gets its own message too. TraitPropFXAnimIdle returns to the base idle at the
    // end of its `Stop`, so reacting here would do that twice.
    if (&effect->Type() == &Type()) return;
    if (effect->PausesIdle()) pauseIdle = false;
    PlayBaseIdle();
}

// ---- clips

void TraitPropFXAnimIdle::Awake() {
    if (anim) anim->posesOnlyWhenSeen = true;
}

void TraitPropFXAnimIdle::ShowBaseIdle() {
    // If no clip is selected, the player is left as it is.
    if (auto* clip = PropConditions::Select(baseIdleClips)) PlayClip(anim, clip->clipName);
}

float TraitPropFXAnimIdle::PlaySelectiveIdle() {
    auto* clip = IsPaused() ? nullptr : PropConditions::Select(selectiveIdleClips);
    return clip ? PlayClip(anim, clip->clipName) : 0;
}

void TraitPropFXAnimIdle::Play() {
    TraitPropFX::Play();
    // Cancels the `StopAfter` of an earlier `Play`, which would cut the new clip short.
    StopAllRoutines();
    // The length is 0 if the idle is paused, or if no clip is selected or found. The effect then
    // ends at once, which also frees its key.
    float length = PlaySelectiveIdle();
    if (length > 0)
        StartRoutine(StopAfter(length));
    else
        Stop();
}

Routine TraitPropFXAnimIdle::StopAfter(float seconds) {
    YIELD(WaitForRealSeconds(seconds));
    Stop();
}

void TraitPropFXAnimIdle::Stop() {
    StopAllRoutines();
    TraitPropFX::Stop();
    FreeCoordKey();
    PlayBaseIdle();
}

void TraitPropFXAnimIdle::Reset() {
    TraitPropFXIdle::Reset();
    StopAllRoutines();
    ResetAnimation(anim);
}

// ---- particles

void TraitPropFXParticleIdle::ShowBaseIdle() {
    // Stopped before the choice, so that the old particles don't go on if no entry is selected.
    if (activePs) activePs->Stop();
    auto* chosen = PropConditions::Select(baseIdleParticles);
    activePs = chosen ? chosen->ps : nullptr;
    if (activePs) activePs->Play();
}
