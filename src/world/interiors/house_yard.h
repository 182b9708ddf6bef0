#pragma once
#include "engine/object/component.h"

class Renderer;
class VFXGlow;
class VFXLight;

// The scenery outside a house's windows, which is drawn before the room. In its first frame, it collects the lights and
// renderers that the room changes with the time of day.
class HouseYard final : public Component {
public:
    Ptr<SceneObject> target; // the scenery's root
    std::vector<Ptr<VFXLight>> lights;
    std::vector<Ptr<VFXGlow>> glows;
    std::vector<Ptr<Renderer>> renderers;

    void SetSnow(float snow);
    void Start() override;
};
