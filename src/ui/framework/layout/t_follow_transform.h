#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class SpriteView;

// Keeps its object on another widget and shows its child "Child" while that widget is active. On a popup, the child is
// also hidden while the popup is hidden.
class TFollowTransform : public Component {
public:
    Ptr<SceneObject> target;
    Ptr<SceneObject> selfTarget; // the object to move; null: this object
    Vec2 offset;                 // pixels
    Ptr<SpriteView> sprite;      // GetAboveSlotLocalPosition makes room for its size
    float padding = 0;           // between the slot and the sprite

    void SetTarget(Ptr<SceneObject> newTarget, Vec2 newOffset = {});
    Vec3 GetAboveSlotLocalPosition(Vec3 slot) const; // a place above the slot, or beside it if there is no room
    void UpdatePosition();
    void Start() override;
    void Update() override;

private:
    bool IsHidden() const;
    Child<SceneObject> view{"Child", optional};
};
