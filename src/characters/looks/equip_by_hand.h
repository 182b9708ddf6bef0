// Components for use in templates. Each turns its object into the body or hair of the character that contains it.
#pragma once
#include "characters/looks/equipment_resource.h"
#include "engine/object/component.h"

class EquipBody final : public Component {
public:
    Color skinTintColor;
    bool updateNow = false; // true: the character puts this body on in the next frame

    void Update() override;
};

class EquipHair final : public Component {
public:
    Color color1{0, 0, 0, 1}, color2{0, 0, 0, 1}, color3{0, 0, 0, 1}, rimColor{0, 0, 1, 1};
    float rimPower = 0;
    bool updateNow = false; // true: the character puts this hair on in the next frame

    void Update() override;
};
