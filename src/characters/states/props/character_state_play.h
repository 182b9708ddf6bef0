// Playing with a prop that the character has reached: beginning, playing, ending. The NPlay states do the same on a
// prop where several characters play independently. `playHandler` runs when the actor has settled, `endHandler` just
// before its last clip, and `unplayHandler` when it has left the prop.
#pragma once
#include "characters/states/props/character_state_on_prop.h"
#include "characters/states/props/play_slot.h"

// Base of the states of a character that starts to play, or is playing.
class CharacterStatePlaying : public CharacterStateOnProp {
public:
    CharacterStatePlaying(
        E_CHARACTER_STATE id, PlaySlot slot, Action<> playHandler, Action<> cancelHandler, Action<> endHandler)
        : CharacterStateOnProp(id, cancelHandler), slot(slot), playHandler(playHandler), endHandler(endHandler) {}
    void Enter() override;
    void OnPropAbandoned() override;

protected:
    PlaySlot slot;
    PlaySlot::Clips clips;
    Action<> playHandler, endHandler;
};

class CharacterStatePlayStart : public CharacterStatePlaying {
public:
    CharacterStatePlayStart(
        Ptr<TraitPropFXActorPlay> effect, Action<> playHandler, Action<> cancelHandler, Action<> endHandler)
        : CharacterStatePlaying(PLAY_START, PlaySlot(effect), playHandler, cancelHandler, endHandler) {}
    Routine Run() override;

protected:
    using CharacterStatePlaying::CharacterStatePlaying;
};

// The character plays. The state ends on its own unless the prop's `loopIdle` is true.
class CharacterStatePlayIdle : public CharacterStatePlaying {
public:
    CharacterStatePlayIdle(
        Ptr<TraitPropFXActorPlay> effect, Action<> playHandler, Action<> cancelHandler, Action<> endHandler)
        : CharacterStatePlaying(PLAY_IDLE, PlaySlot(effect), playHandler, cancelHandler, endHandler) {}
    Routine Run() override;

protected:
    using CharacterStatePlaying::CharacterStatePlaying;
};

// Stops playing after the current loop has finished.
class CharacterStatePlayEnd : public CharacterStateOffProp {
public:
    CharacterStatePlayEnd(
        Ptr<TraitPropFXActorPlay> effect, Ptr<SceneObject> actionPoint, Action<> unplayHandler, Action<> endHandler)
        : CharacterStatePlayEnd(PLAY_END, PlaySlot(effect), actionPoint, unplayHandler, endHandler) {}
    void Enter() override;
    Routine Run() override;
    void Leave() override;

protected:
    CharacterStatePlayEnd(
        E_CHARACTER_STATE id, PlaySlot slot, Ptr<SceneObject> actionPoint, Action<> unplayHandler, Action<> endHandler);

private:
    const PlaySlot slot;
    const PlaySlot::Clips clips;
    Action<> endHandler;
};

class CharacterStateNPlayStart final : public CharacterStatePlayStart {
public:
    CharacterStateNPlayStart(
        Ptr<TraitPropFXActorNPlay> effect, Action<> playHandler, Action<> cancelHandler, Action<> endHandler)
        : CharacterStatePlayStart(NPLAY_START, PlaySlot(effect), playHandler, cancelHandler, endHandler) {}
};

class CharacterStateNPlayIdle final : public CharacterStatePlayIdle {
public:
    CharacterStateNPlayIdle(
        Ptr<TraitPropFXActorNPlay> effect, Action<> playHandler, Action<> cancelHandler, Action<> endHandler)
        : CharacterStatePlayIdle(NPLAY_IDLE, PlaySlot(effect), playHandler, cancelHandler, endHandler) {}
};

class CharacterStateNPlayEnd final : public CharacterStatePlayEnd {
public:
    CharacterStateNPlayEnd(Ptr<TraitPropFXActorNPlay> effect, Ptr<SceneObject> actionPoint, int index,
        Action<> unplayHandler, Action<> endHandler)
        : CharacterStatePlayEnd(NPLAY_END, PlaySlot(effect, index), actionPoint, unplayHandler, endHandler) {}
};
