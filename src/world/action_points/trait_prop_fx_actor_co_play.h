#pragma once
#include "world/effects/trait_prop_fx_actor.h"

// A prop with which several characters play together: they start when all are there, and all end when one does.
class TraitPropFXActorCoPlay : public TraitPropFXActor { // TODO the prop's own clips, the time-out of the hold, CanJoin
public:
    enum class CoPlayState { None, Hold, Play, End };
    struct ActorPlay {
        std::string animSet, readyClip, holdClip, startClip, idleClip, endClip;
    };
    std::vector<ActorPlay> actorPlaySets; // one for each point
    bool loopIdle = false;

    CoPlayState GetState() const { return playState; }
    void Play();
    void Stop();
    void Stop(Ptr<CharacterBase> actor, Action<> unplayHandler); // which follows when the end is over

private:
    Routine StartWhenAllHold();
    Routine EndForAll();

    CoPlayState playState = CoPlayState::None;
    std::vector<Action<>> stopHandlers;
};
