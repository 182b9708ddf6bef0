#pragma once
#include "world/effects/trait_prop_fx_actor.h"

// A prop that several characters can play with independently. Each `index` refers to a point in `actionPoint`.
class TraitPropFXActorNPlay final : public TraitPropFXActor {
public:
    struct ActorPlay {
        std::string animSet, startClip, idleClip, endClip;
    };
    std::vector<ActorPlay> actorPlaySets;
    std::vector<PropPlay> propPlaySets;

    // These functions return empty values for a point without an entry.
    ActorPlay GetActorPlayInfo(int index) const;
    ActorPlay GetActorPlayInfo(Ptr<CharacterBase> actor) const;
    PropPlay GetPropPlayInfo(int index) const;
    PropPlay GetPropPlayInfo(Ptr<CharacterBase> actor) const;

    void Play() override { Play(0); }
    void Play(int index) { BeginAt(index, GetPropPlayInfo(index), /*withStartClip=*/true); }
    void PlayIdle(int index) { BeginAt(index, GetPropPlayInfo(index), /*withStartClip=*/false); }
    void Stop() override; // stops playing at all points
    void Stop(int index) { EndAt(index); }
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName);
};
