#pragma once
#include "foundation/states/state_base.h"

class AnimalObject;
enum class E_ANIMAL_STATE : int32_t;

// Base of what a wild animal does.
class AnimalState : public StateBase {
public:
    static Ref<AnimalState> Of(E_ANIMAL_STATE id, Ptr<AnimalObject> animal); // throws for one that no animal takes

protected:
    Ptr<AnimalObject> animal;
};
