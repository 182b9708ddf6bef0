#pragma once
#include "engine/object/component.h"

// Says in a few words what it stands beside, when it is pressed.
class RaceHint final : public Component {
public:
    std::string textID;
    void OnPress(bool down);
};
