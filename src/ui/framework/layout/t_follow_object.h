#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// Keeps its widget above an object in the town, or at the edge of the screen while that object is off the screen.
class TFollowObject : public Component {
public:
    Ptr<SceneObject> Target;      // if it is a PhysicalObject, the widget is hidden while the target is inactive
    Ptr<SceneObject> selfTarget;  // the object to show and hide; null: this widget
    Vec3 pos;                     // if not 0: a fixed position in the town, used instead of the target's
    float height = 2, side = 0;   // position of the widget: above the target, and along the town's x axis
    Vec2 size;                    // the area that stays fully visible at the screen's edge
    bool isPositionFixed = false; // true: the widget may leave the screen

    void Show() { ShownObject()->SetActive(true); }
    void Hide() { ShownObject()->SetActive(false); }
    void UpdatePosition();
    void Start() override;
    void Update() override;

private:
    Ptr<SceneObject> ShownObject() const { return selfTarget ? selfTarget : object; }
    bool HideWhileInactive(Ptr<SceneObject> thing);
};
