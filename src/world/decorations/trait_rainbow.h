#pragma once
#include "engine/object/component.h"

class TraitRainbow final : public Component { // TODO it fades by its ratio and by the angle to the camera
public:
    float ratio = 0;
};
