#pragma once
#include "foundation/states/state_base.h"

class AnimalObject;
enum class E_ANIMAL_STATE : int32_t;

// Base of the states of a wild animal.
class AnimalState : public StateBase {
public:
    static Ref<AnimalState> Create(E_ANIMAL_STATE id, Ptr<AnimalObject> animal); // throws if no animal has this state

protected:
    Ptr<AnimalObject> animal;
};
