#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// How all screens show what a reward, a task or an offer is to the player, as in the piece States: it glows when it is
// ready, bears a stamp when it is done, and lies under a veil while it is locked.
class StateMarks final : public Component {
public:
    NESTED_ENUM(State, Plain, Ready, Done, Locked)
    State state = State::Plain; // at first; later: Set

    void Set(State now);
    void Stamp(); // Done, with the stamp coming down: for the moment in which the player has done it
    void Awake() override { Set(state); }

private:
    Child<SceneObject> ready{"Ready"}, done{"Done"}, locked{"Locked"}, stamp{"Done/Stamp"};
};
