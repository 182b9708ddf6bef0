#pragma once
#include "world/effects/trait_prop_fx_actor.h"

// A prop that one character plays with.
class TraitPropFXActorPlay final : public TraitPropFXActor {
public:
    std::string actorAnimSet, actorStartClip, actorIdleClip, actorEndClip;
    bool loopIdle = false; // false: ends after one round of the idle clip
    Ptr<ClipPlayer> anim;
    std::string startClip, idleClip, endClip;

    void Play() override { BeginAt(0, OwnClips(), /*withStartClip=*/true); }
    void PlayIdle() { BeginAt(0, OwnClips(), /*withStartClip=*/false); } // for an actor who is already playing
    void Stop() override { EndAt(0); }                                   // stops after the current round
    bool PausesIdle() const override { return true; }
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName);

private:
    PropPlay OwnClips() const { return {loopIdle, anim, startClip, idleClip, endClip}; }
};
