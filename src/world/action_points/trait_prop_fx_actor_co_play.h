#pragma once
#include "world/effects/trait_prop_fx_actor.h"

// A prop that several characters play with together. It waits until every point is taken or the time is up, and then
// starts for all characters at once. When one of them leaves, all of them stop.
class TraitPropFXActorCoPlay final : public TraitPropFXActor {
public:
    enum class CoPlayState { None, Hold, Play, End };
    struct ActorPlay {
        std::string animSet, readyClip, holdClip, startClip, idleClip, endClip;
    };
    std::vector<ActorPlay> actorPlaySets; // one for each action point
    bool loopIdle = false;                // false: ends after one round of the idle clip
    Ptr<ClipPlayer> anim;
    std::string readyClip, holdClip, startClip, idleClip, endClip;
    float holdTimeOutInSec = 10; // seconds to wait for more characters, by the server's clock

    CoPlayState GetState() const { return playState; }
    bool SetState(CoPlayState state); // false: the prop was already in that state
    bool CanJoin() const;
    // Resets the prop if all characters have left while it was playing. Call this before CanJoin.
    void ClearNoActorPlay();
    void OnHoldTimeOut() { SetState(CoPlayState::Play); }

    void Play() override; // called when a character has arrived
    void Stop() override { Stop(nullptr, nullptr); }
    // Calls the handler after the end animation, or earlier if the prop is disabled. Doesn't call it if the actor has
    // been destroyed.
    void Stop(Ptr<CharacterBase> actor, Action<> unplayHandler);
    void Reset() override;
    bool PausesIdle() const override { return true; }

private:
    void StartHoldPhase();
    void ClearTimeOut();
    void CallStopHandlers();
    bool IsFull() const;
    bool AreAllActorsHolding() const;
    Routine HoldUntilFull();
    Routine PlayWhenAllHold();
    Routine EndPlayForAll();

    CoPlayState playState = CoPlayState::None;
    std::vector<std::pair<Ptr<CharacterBase>, Action<>>> stopHandlers;
};
