#pragma once
#include "world/effects/touchable_fx.h"

// The cue that invites a visitor to lend a hand, which he does on the maker's screen. It is hidden on the other side of the
// doors, from the bird's eye, in photos, and before a camera that has come close.
class SpecialtyHandWidget final : public PictureOfThing {
public:
    void SetData(Ptr<SceneObject> followed, float height, bool outdoor, float width); // a point of the maker's
    void AfterUpdate() override;

private:
    Child<SceneObject> drt{"Child"};
    Ptr<SceneObject> target;
    bool isOutdoor = true;
};
