// Gestures, and interactions between two characters.
#pragma once
#include "characters/states/character_state.h"

// Hands something to the target and sends CHARACTER_APPROACH_TO_GIVE when their hands meet.
class CharacterStateGive final : public CharacterState {
public:
    explicit CharacterStateGive(Ptr<SceneObject> target) : CharacterState(GIVE), target(target) {}
    Routine Run() override;

private:
    Ptr<SceneObject> target;
};

// Takes something from the seller. However the state ends, it sends CHARACTER_GAVE and CHARACTER_RECEIVED.
class CharacterStateReceive final : public CharacterState {
public:
    explicit CharacterStateReceive(Ptr<SceneObject> seller) : CharacterState(RECEIVE), seller(seller) {}
    Routine Run() override;
    void Leave() override;

private:
    Ptr<SceneObject> seller;
};

// Faces the other character in a conversation, until another state follows.
class CharacterStateTalking final : public CharacterState {
public:
    static constexpr int Listens = 0, Speaks = 1;

    CharacterStateTalking(Ptr<CharacterBase> target, int animType)
        : CharacterState(TALKING), target(target), animType(animType) {}
    void Enter() override;
    void Update() override;

private:
    Ptr<CharacterBase> target;
    const int animType;
};

class CharacterStateWelcome final : public CharacterState {
public:
    CharacterStateWelcome() : CharacterState(WELCOME) {}
    Routine Run() override;
};

// Holds the phone for as long as a dialog is open.
class CharacterStatePhoneAnswer final : public CharacterState {
public:
    CharacterStatePhoneAnswer() : CharacterState(PHONE_ANSWER) {}
    void Enter() override;
    void Update() override;
    void Leave() override;
};

// Celebrates a new level. When the state ends, the HUD shows the changes that wait for `levelUpFxID`.
class CharacterStateLevelUp final : public CharacterState {
public:
    explicit CharacterStateLevelUp(int64_t levelUpFxID) : CharacterState(LEVEL_UP), levelUpFxID(levelUpFxID) {}
    Routine Run() override;
    void Leave() override;

private:
    const int64_t levelUpFxID;
};

// Plays any clip, either once or until another state follows. Meanwhile, the character doesn't talk, unless it is the
// player's own.
class CharacterStatePlayAnim final : public CharacterState {
public:
    CharacterStatePlayAnim(std::string animName, bool playOnce)
        : CharacterStatePlayAnim("", std::move(animName), playOnce) {}
    CharacterStatePlayAnim(std::string animSet, std::string animName, bool playOnce)
        : CharacterState(PLAY_ANIM), animSet(std::move(animSet)), animName(std::move(animName)), playOnce(playOnce) {}
    void Enter() override { SetSilent(true); }
    Routine Run() override;
    void Leave() override { SetSilent(false); }

private:
    void SetSilent(bool silent);

    const std::string animSet, animName;
    const bool playOnce;
};
