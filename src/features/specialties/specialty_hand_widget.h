#pragma once
#include "world/effects/touchable_fx.h"

// The icon above a specialty maker that invites visitors to help. They help on the maker's screen. It is visible only
// if the player and the maker are both outdoors, or both indoors. It is hidden in the bird's-eye view, in screenshots,
// and if the camera is too close.
class SpecialtyHandWidget final : public TouchProxy {
public:
    // Keeps the icon at `followed`, a point on the maker. `width` and `height` move it to the side and up.
    void SetData(Ptr<SceneObject> followed, float height, bool outdoor, float width);
    void AfterUpdate() override;

private:
    Child<SceneObject> drt{"Child"};
    Ptr<SceneObject> target;
    bool isOutdoor = true;
};
