#pragma once
#include "foundation/states/state_base.h"

class AnimalObject;
enum class E_ANIMAL_STATE : int32_t;

// Base of the states of a wild animal.
class AnimalState : public StateBase {
public:
    static Ref<AnimalState> Create(
        E_ANIMAL_STATE id, Ptr<AnimalObject> animal); // throws for a state that no animal has

protected:
    Ptr<AnimalObject> animal;
};
