// States for playing together. Each actor gets ready and waits until the prop lets all of them start. Later, the prop
// makes all of them stop. `playHandler` runs when the actor has started to play.
#pragma once
#include "characters/states/props/character_state_on_prop.h"
#include "world/action_points/trait_prop_fx_actor_co_play.h"

// Base of the states of a character that plays together with others: Ready, Hold, Start and Idle, in this order.
class CharacterStateCoPlaying : public CharacterStateOnProp {
public:
    CharacterStateCoPlaying(
        E_CHARACTER_STATE id, Ptr<TraitPropFXActorCoPlay> effect, Action<> playHandler, Action<> cancelHandler)
        : CharacterStateOnProp(id, cancelHandler), effect(effect), playHandler(playHandler) {}
    void Enter() override;
    void OnPropAbandoned() override;

protected:
    bool LoadClip(const std::string& clip); // false: there is no clip to play
    template<class Next> void GoOnTo() { ContinueWith(New<Next>(effect, playHandler, cancelHandler)); }

    Ptr<TraitPropFXActorCoPlay> effect;
    TraitPropFXActorCoPlay::ActorPlay clips; // for the character's place; empty without a place
    Action<> playHandler;
};

class CharacterStateCoPlayReady final : public CharacterStateCoPlaying {
public:
    CharacterStateCoPlayReady(Ptr<TraitPropFXActorCoPlay> effect, Action<> playHandler, Action<> cancelHandler)
        : CharacterStateCoPlaying(COPLAY_READY, effect, playHandler, cancelHandler) {}
    Routine Run() override;
    void ChangeToHold();
};

class CharacterStateCoPlayHold final : public CharacterStateCoPlaying {
public:
    CharacterStateCoPlayHold(Ptr<TraitPropFXActorCoPlay> effect, Action<> playHandler, Action<> cancelHandler)
        : CharacterStateCoPlaying(COPLAY_HOLD, effect, playHandler, cancelHandler) {}
    Routine Run() override;
    void Unhold(bool cancel); // starts playing, unless `cancel` is true
};

class CharacterStateCoPlayStart final : public CharacterStateCoPlaying {
public:
    CharacterStateCoPlayStart(Ptr<TraitPropFXActorCoPlay> effect, Action<> playHandler, Action<> cancelHandler)
        : CharacterStateCoPlaying(COPLAY_START, effect, playHandler, cancelHandler) {}
    Routine Run() override;
};

class CharacterStateCoPlayIdle final : public CharacterStateCoPlaying {
public:
    CharacterStateCoPlayIdle(Ptr<TraitPropFXActorCoPlay> effect, Action<> playHandler, Action<> cancelHandler)
        : CharacterStateCoPlaying(COPLAY_IDLE, effect, playHandler, cancelHandler) {}
    Routine Run() override;
};

// Gets the character off at `actionPoint`, one of the prop's end points. This point decides which actor's clips are
// played.
class CharacterStateCoPlayEnd final : public CharacterStateOffProp {
public:
    CharacterStateCoPlayEnd(Ptr<TraitPropFXActorCoPlay> effect, Ptr<SceneObject> actionPoint);
    Routine Run() override;
    void Leave() override;

private:
    Ptr<TraitPropFXActorCoPlay> effect;
    TraitPropFXActorCoPlay::ActorPlay clips;
};
