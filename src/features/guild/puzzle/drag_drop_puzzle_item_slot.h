#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A block that is dragged onto the guild's puzzle. The screen has OnItemOnPuzzle(Drop) and OnDragReleaseItemSlot.
class DragDropPuzzleItemSlot final : public DragDropSlot {
public:
    struct Drop {
        int64_t blockRef;
        Vec3 position; // a point of the UI
    };
    void ChangeSelect();

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnDrop(Ptr<SceneObject> surface) override;
    void OnAbort() override;

private:
    Child<SceneObject> normal{"Normal"}, select{"Select"};
};
