// Fishing in the river or the sea, for a character that holds the rod. The server has decided the catch before the cast.
//   Casting > Hold >> Shake > Fight > Looping > LoopingTake >> Strike > Nice > Storage > idle
//             Hold >> Cancel, LoopingTake >> Cancel > idle                   >> is the Fishingrod's doing
#pragma once
#include "characters/states/character_state.h"
#include "engine/math/vec3.h"

class FishObject;

// What the states with a rod share, also at the pond.
class CharacterStateWithRod : public CharacterState {
protected:
    using CharacterState::CharacterState;
    void PlayRod(const std::string& clip);
    float PlayWithRod(const std::string& move); // "hold": the rod's clip and the body's; gives the body's time
    void PlaySound(const std::string& name, float volume);
};

// The cork lands when it ends, however that comes about. The effect that marks the spot, if any, goes with the hold.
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

// Only for show: nothing is caught.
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

// The player then shows the fish and decides what to do with it; anybody else goes on showing it.
class CharacterStateFishingStrike final : public CharacterStateWithRod {
public:
    explicit CharacterStateFishingStrike(Ptr<FishObject> target)
        : CharacterStateWithRod(FISHING_STRIKE), target(target) {}
    Routine Run() override;

private:
    const Ptr<FishObject> target;
};

// The fish has got away. The rod is put away; the player says so, and is free again.
class CharacterStateFishingCancel final : public CharacterStateWithRod {
public:
    CharacterStateFishingCancel() : CharacterStateWithRod(FISHING_CANCEL) {}
    Routine Run() override;
    void Leave() override;
};
