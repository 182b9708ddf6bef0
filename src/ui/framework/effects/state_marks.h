#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Shows the state of a reward, a task or an offer in the same way on all screens: it glows when it is ready, has a
// stamp when it is done, and is veiled while it is locked. Its template is the States piece in assets/templates.
class StateMarks final : public Component {
public:
    NESTED_ENUM(State, Plain, Ready, Done, Locked)
    State state = State::Plain; // the initial state; later, call Set

    void Set(State now);
    void SetDoneAnimated(); // like Set(State::Done), but with an animated stamp, for the moment of completion
    void Awake() override { Set(state); }

private:
    Child<SceneObject> ready{"Ready"}, done{"Done"}, locked{"Locked"}, stamp{"Done/Stamp"};
};
