// What shines at night.
#pragma once
#include "engine/object/component.h"

class VFXLight : public Component { // TODO lamps that follow the time of day
public:
    void UpdateRatio(float /*ratio*/) {}
};

class VFXGlow : public Component { // TODO windows that do
public:
    void UpdateRatio(float /*ratio*/) {}
};
