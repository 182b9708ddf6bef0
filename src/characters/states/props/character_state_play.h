// Getting off a play prop. TODO the clips, and getting on
#pragma once
#include "characters/states/character_state.h"
#include "world/effects/prop_effects.h"

struct CharacterStatePlayEnd : CharacterState {
    CharacterStatePlayEnd(Ptr<TraitPropFXActorPlay>, Ptr<SceneObject>, Action<>, Action<>) : CharacterState(PLAY_END) {}
};
struct CharacterStateNPlayEnd : CharacterState {
    CharacterStateNPlayEnd(Ptr<TraitPropFXActorNPlay>, Ptr<SceneObject>, int, Action<>, Action<>)
        : CharacterState(NPLAY_END) {}
};
