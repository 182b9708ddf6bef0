#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;
class TraitPropActionPointPlay;

// Base of the effects of a prop that characters play with.
class TraitPropFXActor : public Component { // TODO a TraitPropFX, with its broadcasts
public:
    Ptr<TraitPropActionPointPlay> actionPoint;
    Blueprint::Gender actorGender = {};

    void SetActorHint(Blueprint::Gender gender) { actorGender = gender; }
    // Gives the actor the set, unless it has that clip of it. False: the prop belongs to nothing that could have it.
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& animSet, const std::string& clipName);
};
