#pragma once
#include "engine/ui/drag_item.h"

// Base of everything that the player can drag out of a screen. A copy of it follows the finger, and can move the town's
// camera while it is held at an edge of the screen. Only one item can be dragged at a time, even with two fingers.
class TDragDropItem : public DragItem {
public:
    bool cameraMoveAtEdge = false;

    void Update() override;

protected:
    bool CanStartDrag() const override;
    void OnClone(Ptr<SceneObject> source) override;
    void OnMove(Vec2) override { PlaceAtTouch(); }
    void OnRelease(Ptr<SceneObject> surface) final;
    void OnCancel() final;

    // However the drag ends, OnEnd is called first, to undo what the drag has changed. Then OnDrop is called, or
    // OnAbort if the drag was cancelled.
    virtual void OnEnd() {}
    virtual void OnDrop(Ptr<SceneObject> /*surface*/) {}
    virtual void OnAbort() {}

    void PlaceAtTouch();
    static void HideChild(Ptr<SceneObject> parent, std::string_view path); // does nothing if there is no such child

    Ptr<SceneObject> orginObject; // if this is a copy: its original, which may have been destroyed

private:
    void End();
};

// IsPulledOut returns true once the finger has dragged the cell far enough up or down to take it out of its list.
enum class Pull { Up, Down };
bool IsPulledOut(Ptr<SceneObject> cell, Pull direction);

// Returns how fast the town scrolls while a dragged item is held at this UI point, in pixels per second. It only scrolls
// if the point is near an edge of the screen.
Vec2 EdgePanSpeed(Vec2 point);
