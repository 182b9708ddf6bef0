#pragma once
#include "foundation/log/not_built.h"
#include "world/effects/trait_prop_fx_actor.h"

// A prop at which several characters play, each by himself. An index is that of a point of its action point.
class TraitPropFXActorNPlay : public TraitPropFXActor { // TODO the prop's own clips
public:
    struct ActorPlay {
        std::string animSet, startClip, idleClip, endClip;
    };
    struct PropPlay {
        bool loopIdle = false;
    };
    std::vector<ActorPlay> actorPlaySets;
    std::vector<PropPlay> propPlaySets;

    // Empty ones for a point that has none.
    ActorPlay GetActorPlayInfo(int index) const;
    PropPlay GetPropPlayInfo(int index) const;
    PropPlay GetPropPlayInfo(Ptr<CharacterBase> actor) const;

    void Play(int /*index*/) { NotBuilt("TraitPropFXActorNPlay::Play"); }
    void PlayIdle(int /*index*/) { NotBuilt("TraitPropFXActorNPlay::PlayIdle"); }
    void Stop(int /*index*/) { NotBuilt("TraitPropFXActorNPlay::Stop"); }
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName);
};
