#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/object/vec2.h"

// Dragged copies stand below the object with this component, in its panel; without one they cover all of the UI root.
class DragRoot : public Component {};

// Lets its object be dragged: a copy follows the finger, its hooks say what that means, and it is gone at the release.
// Switched off it drags nothing until some code switches it on and begins.
class DragItem : public Component {
public:
    NESTED_ENUM(Begins, AtOnce, Sideways, UpOrDown, AfterHold) // the other way the finger scrolls the list
    Begins begins = Begins::AtOnce;
    float holdTime = 0.5f;

    void StartDragging(); // with the finger that presses this object
    bool IsDragged() const { return bool(source_); }

    void OnDragStart();
    void OnDrag(Vec2 pixels);
    void OnDragEnd();
    void Awake() override;
    void Update() override;

protected:
    // Of the copy, in this order.
    virtual void OnClone(Ptr<SceneObject> /*source*/) {}
    virtual void OnBegin() {}
    virtual void OnMove(Vec2 /*delta*/) {}                  // in units; the copy has moved
    virtual void OnRelease(Ptr<SceneObject> /*surface*/) {} // below the finger, or none

private:
    Ptr<SceneObject> source_;
};
