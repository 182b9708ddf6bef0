#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Dragged copies stand below the object with this component, in its panel; without one they cover all of the UI root.
class DragRoot : public Component {};

// Lets its object be dragged: a copy follows the finger, its hooks say what that means, and it is gone at the release.
// Switched off it drags nothing until some code switches it on and begins.
// A drag that is cut short (its screen closes, the finger or the window's focus is lost) ends with OnCancel instead.
class DragItem : public Component {
public:
    NESTED_ENUM(Begins, AtOnce, Sideways, UpOrDown, AfterHold) // the other way the finger scrolls the list
    Begins begins = Begins::AtOnce;
    float holdTime = 0.5f;
    bool outlivesScreen = false; // the drag goes on when what it was taken from closes

    void StartDragging(); // with the finger that presses this object
    bool IsDragged() const { return dragged_; }
    void Cancel(); // of the copy: it goes without being dropped

    void OnDragStart();
    void OnDrag(Vec2 pixels);
    void OnDragEnd();
    void Awake() override;
    void Update() override;
    void OnDisable() override { Cancel(); }
    void OnApplicationFocus(bool gained) override;

protected:
    virtual bool CanBeTaken() const { return true; } // now, by the finger that drags it
    // Of the copy, in this order.
    virtual void OnClone(Ptr<SceneObject> /*source*/) {}
    virtual void OnBegin() {}
    virtual void OnMove(Vec2 /*delta*/) {}                  // in units; the copy has moved
    virtual void OnRelease(Ptr<SceneObject> /*surface*/) {} // below the finger, or none
    virtual void OnCancel() {}                              // in place of OnRelease

private:
    bool IsCutShort() const;

    bool dragged_ = false;
    Ptr<SceneObject> home_; // the parent of the source, which itself may hide while its copy is dragged
};
