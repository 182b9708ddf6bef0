#pragma once
#include "world/effects/touchable_fx.h"

// The cue that invites a visitor to lend a hand. It is hidden on the other side of the doors, and from the bird's eye.
class SpecialtyHandWidget final : public TouchableFX {
public:
    void SetData(Ptr<SceneObject> followed, float height, bool outdoor, float width);

    void OnClick() override; // hands are lent on the maker's screen
    void AfterUpdate() override;

private:
    Child<SceneObject> drt{"Child"};
    Ptr<SceneObject> target;
    bool isOutdoor = true;
};
