#pragma once
#include "engine/object/component.h"

class Renderer;
class VFXGlow;
class VFXLight;

// The scenery outside a house's windows, drawn before the room. From its first frame on it lists what the interior
// lights and tints by the time of day.
class HouseYard final : public Component {
public:
    Ptr<SceneObject> target; // the scenery's root
    std::vector<Ptr<VFXLight>> lights;
    std::vector<Ptr<VFXGlow>> glows;
    std::vector<Ptr<Renderer>> renderers;

    void SetSnow(float snow); // how much lies there
    void Start() override;
};
