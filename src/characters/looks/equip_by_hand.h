// These components make a body or hair part of the outfit of the character above it, for use in templates.
#pragma once
#include "characters/looks/equipment_resource.h"
#include "engine/object/component.h"

class EquipBody final : public Component {
public:
    Color skinTintColor;
    bool updateNow = false; // takes effect in the next frame, once

    void Update() override;
};

class EquipHair final : public Component {
public:
    Color color1{0, 0, 0, 1}, color2{0, 0, 0, 1}, color3{0, 0, 0, 1}, rimColor{0, 0, 1, 1};
    float rimPower = 0;
    bool updateNow = false; // takes effect in the next frame, once

    void Update() override;
};
