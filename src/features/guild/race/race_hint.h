#pragma once
#include "engine/object/component.h"

// Shows a short explanation while its object is pressed, for up to two seconds.
class RaceHint final : public Component {
public:
    std::string textID;
    void OnPress(bool down);
};
