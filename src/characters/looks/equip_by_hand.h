// For a body or a hair that a template puts below a character: makes it that character's own.
#pragma once
#include "characters/looks/equipment_resource.h"
#include "engine/object/component.h"

class EquipBody final : public Component {
public:
    Color skinTintColor;
    bool updateNow = false; // in the next frame, once

    void Update() override;
};

class EquipHair final : public Component {
public:
    Color color1{0, 0, 0, 1}, color2{0, 0, 0, 1}, color3{0, 0, 0, 1}, rimColor{0, 0, 1, 1};
    float rimPower = 0;
    bool updateNow = false; // in the next frame, once

    void Update() override;
};
