#pragma once
#include "engine/ui/drag_item.h"

// Base of all that the player drags out of a screen. Its copy stands under the finger, and can pan the town's camera
// while it is held at an edge of the screen. He has one thing in hand: a second finger takes nothing meanwhile.
class TDragDropItem : public DragItem {
public:
    bool cameraMoveAtEdge = false;

    void Update() override;

protected:
    bool CanBeTaken() const override;
    void OnClone(Ptr<SceneObject> source) override;
    void OnMove(Vec2) override { PlaceAtTouch(); }
    void OnRelease(Ptr<SceneObject> surface) final;
    void OnCancel() final;

    // Whichever way the drag ends, OnEnd puts back what it has changed. Then follows OnDrop, or OnAbort when it was cut short.
    virtual void OnEnd() {}
    virtual void OnDrop(Ptr<SceneObject> /*surface*/) {}
    virtual void OnAbort() {}

    void PlaceAtTouch();
    static void HideChild(Ptr<SceneObject> parent, std::string_view path); // if it has one

    Ptr<SceneObject> orginObject; // of the copy: what it was taken from; it may be gone

private:
    void End();
};

// A drag along a list scrolls it. One across it takes the cell out, once the finger has gone far enough.
enum class Pull { Up, Down };
bool IsPulledOut(Ptr<SceneObject> cell, Pull way);

// How far the town is to move in a second, in units, for a copy at this point of the UI: not at all off the edges.
Vec2 PanAtEdge(Vec2 point);
