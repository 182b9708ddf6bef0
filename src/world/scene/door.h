#pragma once
#include "engine/object/component.h"

// A building's door, whose object stands at its hinge. It swings to -90 degrees, and shuts by itself.
class Door final : public Component {
public:
    void OnEnable() override { object->rotation = {}; }
    void OpenTheDoor(Action<> openedHandler); // called two seconds later, when one may go in

private:
    Routine OpenAndShut();
    Routine Swing(float from, float to);
    Action<> onOpened;
};
