#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"
#include "engine/render/layer_mask.h"

class Camera;

// A sun, which shines along the z axis of its object, or a lamp. What a camera sees is lit by one sun, and by the lamps
// that are nearest to what it looks at.
class Light : public Component {
public:
    NESTED_ENUM(Kind, Sun, Lamp);

    Kind kind = Kind::Sun;
    Color color;
    float intensity = 1;
    float range = 10;      // only for lamps
    LayerMask cullingMask; // shines only for cameras that show one of these layers

    bool ShinesFor(const Camera& camera) const;
    // Returns the sun whose layers are most similar to the camera's, or the nearest of several such suns. Null: no sun
    // shines for this camera.
    static const Light* SunFor(const Camera& camera);

    static const std::vector<Light*>& All() { return on_; } // only the active lights

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static inline std::vector<Light*> on_;
};
