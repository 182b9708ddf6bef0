#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A block that the player drags onto the guild's puzzle. Calls OnItemOnPuzzle(Drop) or OnDragReleaseItemSlot on the
// screen.
class DragDropPuzzleItemSlot final : public DragDropSlot {
public:
    struct Drop {
        int64_t blockRef;
        Vec3 position; // a UI screen point
    };
    void ChangeSelect();

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnDrop(Ptr<SceneObject> surface) override;
    void OnAbort() override;

private:
    Child<SceneObject> normal{"Normal"}, select{"Select"};
};
