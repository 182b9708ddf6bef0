#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"

// The sun, which shines along the z axis of its object, or a lamp. Painters take the first sun and the nearest lamps.
class Light : public Component {
public:
    NESTED_ENUM(Kind, Sun, Lamp);

    Kind kind = Kind::Sun;
    Color color;
    float intensity = 1;
    float range = 10; // of a lamp

    static const std::vector<Light*>& All() { return on_; } // that are on

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static inline std::vector<Light*> on_;
};
