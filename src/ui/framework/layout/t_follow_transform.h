#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class SpriteView;

// Keeps its object on a widget. Its child "Child" is seen as long as the widget is, unless it is the view of a hidden popup.
class TFollowTransform : public Component {
public:
    Ptr<SceneObject> target;
    Ptr<SceneObject> selfTarget; // is moved in place of the own object
    Vec2 offset;                 // pixels
    Ptr<SpriteView> sprite;      // as large as what is to find room beside a slot
    float padding = 0;           // between the two

    void SetTarget(Ptr<SceneObject> newTarget, Vec2 newOffset = {});
    Vec3 GetAboveSlotLocalPosition(Vec3 slot) const; // or at its side, when there is no room above
    void UpdatePosition();
    void Start() override;
    void Update() override;

private:
    bool IsHidden() const;
    Child<SceneObject> view{"Child", optional};
};
