#pragma once
#include "engine/object/component.h"
#include "engine/tween/tween_curve.h"

class Renderer;

// A rainbow on a transparent sheet. It fades out when the camera looks along the target's z axis, or is so close that
// the sheet wouldn't fit on the screen.
class TraitRainbow final : public Component {
public:
    Ptr<Renderer> rainbow;
    Ptr<SceneObject> target;
    TweenType tweenType = TweenType::linear;
    float ratio = 0; // maximum visibility of the sheet; 0: invisible

    void Start() override { Apply(); }
    void Update() override;

private:
    void Apply();
    float currentRatio = -1; // the ratio that is shown
    float visibility = 1;    // depends on where the camera is, 0 to 1
};
