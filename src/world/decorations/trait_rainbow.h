#pragma once
#include "engine/object/component.h"
#include "engine/tween/tween_curve.h"

class Renderer;

// A see-through sheet that fades out as the camera comes to look along its target's z, or so near that it wouldn't fit the
// picture.
class TraitRainbow final : public Component {
public:
    Ptr<Renderer> rainbow;
    Ptr<SceneObject> target;
    TweenType tweenType = TweenType::linear;
    float ratio = 0; // its strength at best; 0: it is off

    void Start() override { Apply(); }
    void Update() override;

private:
    void Apply();
    float currentRatio = -1; // that is shown
    float visibility = 1;    // from where the camera stands
};
