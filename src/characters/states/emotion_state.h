// The emotions that characters can show. The clip of SMILE is called "smile01", and so on.
#pragma once
#include "engine/object/enum_type.h"
#include "foundation/states/state_manager.h"

class CharacterBase;

NAMED_ENUM(E_EMOTION_STATE, DEFAULT, SMILE, JOY, ANGRY, SAD, CONFUSION, QUESTION, BORING, PAIN, LONELINESS, YES, NO,
    LAUGHTER, ROLLING, KISS, HANDKISS, PRETTY, GREETING, BOW, FRUSTRATION, SHY, THINK, TEASE, SCARE, SURPRISE, APPLAUD,
    APOLOGY, LOVE, LIMPID, SERIOUS, GO, BLESS, CLASH)

// How long an emotion lasts. ONCE: as long as its clip. DEFAULT: for the given seconds, or like ONCE if `length` is 0.
enum class E_EMOTION_LOOP_TYPE { DEFAULT, ONCE, LOOP };

std::string ClipOfEmotion(E_EMOTION_STATE emotion);

// Plays the clip of its emotion, then changes to the default emotion.
class EmotionState : public StateBaseEx {
public:
    EmotionState(E_EMOTION_STATE emotion, E_EMOTION_LOOP_TYPE loopType, float length = 0)
        : StateBaseEx(int(emotion)), loopType(loopType), length(length) {}
    void Setup(Ptr<CharacterBase> owner) { character = owner; }
    Routine Run() override;

private:
    float CalculateStateLength(float animLength) const;

    Ptr<CharacterBase> character;
    const E_EMOTION_LOOP_TYPE loopType;
    const float length;
};

class EmotionStateDefault final : public EmotionState {
public:
    EmotionStateDefault() : EmotionState(E_EMOTION_STATE::DEFAULT, E_EMOTION_LOOP_TYPE::LOOP) {}
    Routine Run() override { return nullptr; }
};

class EmotionStateManager final : public StateManager {
public:
    explicit EmotionStateManager(Ptr<CharacterBase> owner) : character(owner) {}

protected:
    void OnSetupState(Ref<StateBase> state, bool /*reset*/) override { As<EmotionState>(state)->Setup(character); }

private:
    Ptr<CharacterBase> character;
};
