#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// Keeps its object over a thing of the town, and on the screen when the thing leaves it.
class TFollowObject : public Component {
public:
    Ptr<SceneObject> Target;      // while it is switched off, so is the own object
    Ptr<SceneObject> selfTarget;  // is switched in place of the own object
    Vec3 pos;                     // a fixed place in the town, when it is not 0
    float height = 2, side = 0;   // above the target, and to its right
    Vec2 size;                    // of what stays whole at the screen's edge
    bool isPositionFixed = false; // it may leave the screen

    void Show() { Self()->SetActive(true); }
    void Hide() { Self()->SetActive(false); }
    void UpdatePosition();
    void Start() override;
    void Update() override;

private:
    Ptr<SceneObject> Self() const { return selfTarget ? selfTarget : object; }
    bool FollowsHidden(Ptr<SceneObject> thing);
};
