#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Dragged copies become children of the object with this component, and belong to its panel. If no object has one, they
// become children of the UI root and cover everything else.
class DragRoot : public Component {};

// Makes its object draggable: a copy follows the finger, and is destroyed when the finger is lifted. Derived classes
// override the hooks to react to the drag. While this component is disabled, only StartDragging begins a drag. OnCancel
// is called if a drag is interrupted: its screen closes, or the finger or the window's focus is lost.
class DragItem : public Component {
public:
    // Sideways, UpOrDown: a movement along the other axis scrolls the list instead.
    NESTED_ENUM(Begins, AtOnce, Sideways, UpOrDown, AfterHold)
    Begins begins = Begins::AtOnce;
    float holdTime = 0.5f;
    bool outlivesScreen = false; // the drag continues when the screen where it began closes

    void StartDragging(); // begins a drag with the finger pressing this object
    bool IsDragged() const { return dragged_; }
    void Cancel(); // called on the copy: destroys it without dropping it

    void OnDragStart();
    void OnDrag(Vec2 pixels);
    void OnDragEnd();
    void Awake() override;
    void Update() override;
    void OnDisable() override { Cancel(); }
    void OnApplicationFocus(bool gained) override;

protected:
    virtual bool CanStartDrag() const { return true; }
    // These hooks are called on the copy, in this order.
    virtual void OnClone(Ptr<SceneObject> /*source*/) {}
    virtual void OnBegin() {}
    virtual void OnMove(Vec2 /*delta*/) {}                  // in units of the UIRoot; the copy has already moved
    virtual void OnRelease(Ptr<SceneObject> /*surface*/) {} // surface: what is under the finger, or null
    virtual void OnCancel() {}                              // called instead of OnRelease

private:
    bool IsInterrupted() const;

    bool dragged_ = false;
    Ptr<SceneObject> home_; // the source's parent; the source itself may be hidden during the drag
};
