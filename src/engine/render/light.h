#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"
#include "engine/render/layer_mask.h"

class Camera;

// The sun, which shines along the z axis of its object, or a lamp. Painters take one sun, and the lamps nearest to what
// the camera looks at.
class Light : public Component {
public:
    NESTED_ENUM(Kind, Sun, Lamp);

    Kind kind = Kind::Sun;
    Color color;
    float intensity = 1;
    float range = 10;      // of a lamp
    LayerMask cullingMask; // it shines for the cameras that show one of these layers

    bool ShinesFor(const Camera& camera) const;
    // Of those that shine for it, the one whose layers are most like the camera's, then the nearest. Null: none.
    static const Light* SunFor(const Camera& camera);

    static const std::vector<Light*>& All() { return on_; } // that are on

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static inline std::vector<Light*> on_;
};
