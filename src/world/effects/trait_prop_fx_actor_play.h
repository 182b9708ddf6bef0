#pragma once
#include "foundation/log/not_built.h"
#include "world/effects/trait_prop_fx_actor.h"

// A prop that one character plays with.
class TraitPropFXActorPlay : public TraitPropFXActor { // TODO the prop's own clips
public:
    std::string actorAnimSet, actorStartClip, actorIdleClip, actorEndClip;
    bool loopIdle = false; // false: the play ends after one round

    void Play() { NotBuilt("TraitPropFXActorPlay::Play"); }
    void PlayIdle() { NotBuilt("TraitPropFXActorPlay::PlayIdle"); }
    void Stop() { NotBuilt("TraitPropFXActorPlay::Stop"); }
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName);
};
