#pragma once
#include "world/effects/trait_prop_fx_actor.h"

// A prop with which several characters play together. It holds until all points are taken or its time is out, lets all
// start at once, and ends for all when one leaves.
class TraitPropFXActorCoPlay final : public TraitPropFXActor {
public:
    enum class CoPlayState { None, Hold, Play, End };
    struct ActorPlay {
        std::string animSet, readyClip, holdClip, startClip, idleClip, endClip;
    };
    std::vector<ActorPlay> actorPlaySets; // one for each point
    bool loopIdle = false;                // false: it ends after one round
    Ptr<ClipPlayer> anim;
    std::string readyClip, holdClip, startClip, idleClip, endClip;
    float holdTimeOutInSec = 10; // by the server's clock

    CoPlayState GetState() const { return playState; }
    bool SetState(CoPlayState state); // false: it is in that state
    bool CanJoin() const;
    void ClearNoActorPlay(); // forgets a play whose actors have all gone; to be called before CanJoin
    void OnHoldTimeOut() { SetState(CoPlayState::Play); }

    void Play() override; // an actor has arrived
    void Stop() override { Stop(nullptr, nullptr); }
    // The handler follows when the end is over or the prop goes off, if the actor still exists.
    void Stop(Ptr<CharacterBase> actor, Action<> unplayHandler);
    void Reset() override;
    bool PausesIdle() const override { return true; }

private:
    void BeginToHold();
    void ClearTimeOut();
    void CallStopHandlers();
    bool IsFull() const;
    bool DoAllHold() const;
    Routine GetReady();
    Routine PlayTogether();
    Routine EndForAll();

    CoPlayState playState = CoPlayState::None;
    std::vector<std::pair<Ptr<CharacterBase>, Action<>>> stopHandlers;
};
