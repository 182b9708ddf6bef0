// Fishing in the river or the sea, for a character that holds the rod. The server decides the catch before the cast.
//   Casting > Hold >> Shake > Fight > Looping > LoopingTake >> Strike > Nice > Storage > idle
//             Hold >> Cancel, LoopingTake >> Cancel > idle                   (>>: changed by the Fishingrod)
#pragma once
#include "characters/states/character_state.h"
#include "engine/math/vec3.h"

class FishObject;

// Base of all states with a rod, including those at the pond.
class CharacterStateWithRod : public CharacterState {
protected:
    using CharacterState::CharacterState;
    void PlayRodClip(const std::string& clip);
    // Plays the rod's and the body's clip of a move, for example "hold". Returns the seconds until the next clip.
    float PlayBodyAndRodClips(const std::string& move);
    void PlaySound(const std::string& name, float volume);
};

// Casts the line. The cork lands when this state ends, even if it is interrupted. The effect that marks the spot, if
// any, disappears at the end of the hold state.
class CharacterStateFishingCasting : public CharacterStateWithRod {
public:
    struct Cast {
        Vec3 corkTargetPos;
        int32_t targetFishRefID = 0; // 0: nothing is caught
        Blueprint::FishHabitat habitat = {};
        Ptr<SceneObject> fishingSpotFX;
    };
    explicit CharacterStateFishingCasting(Cast cast) : CharacterStateFishingCasting(FISHING_CASTING, cast) {}
    Routine Run() override;
    void Leave() override;

protected:
    CharacterStateFishingCasting(E_CHARACTER_STATE id, Cast cast) : CharacterStateWithRod(id), cast(cast) {}

private:
    const Cast cast;
};

// A cast that is only for show: nothing is caught.
class CharacterStateFishingPseudoCasting final : public CharacterStateFishingCasting {
public:
    CharacterStateFishingPseudoCasting(Vec3 corkTargetPos, Blueprint::FishHabitat habitat, Ptr<SceneObject> spotFX)
        : CharacterStateFishingCasting(FISHING_PSEUDO_CASTING, {corkTargetPos, 0, habitat, spotFX}) {}
};

class CharacterStateFishingShake final : public CharacterStateWithRod {
public:
    CharacterStateFishingShake() : CharacterStateWithRod(FISHING_SHAKE) {}
    Routine Run() override;
};

// Pulls the fish out of the water. Afterwards, the player shows the fish and decides what to do with it. Other
// characters keep showing it.
class CharacterStateFishingStrike final : public CharacterStateWithRod {
public:
    explicit CharacterStateFishingStrike(Ptr<FishObject> target)
        : CharacterStateWithRod(FISHING_STRIKE), target(target) {}
    Routine Run() override;

private:
    const Ptr<FishObject> target;
};

// The fish has got away, and the character puts the rod away. The player also comments on it, and can move again.
class CharacterStateFishingCancel final : public CharacterStateWithRod {
public:
    CharacterStateFishingCancel() : CharacterStateWithRod(FISHING_CANCEL) {}
    Routine Run() override;
    void Leave() override;
};
