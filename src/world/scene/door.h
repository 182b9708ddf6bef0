#pragma once
#include "engine/object/component.h"

// A building's door, whose object is at the hinge. It swings open to -90 degrees and closes by itself.
class Door final : public Component {
public:
    void OnEnable() override { object->rotation = {}; }
    void OpenTheDoor(Action<> openedHandler); // `openedHandler` is called two seconds later, when the way in is clear

private:
    Routine OpenAndShut();
    Routine Swing(float from, float to);
    Action<> onOpened;
};
