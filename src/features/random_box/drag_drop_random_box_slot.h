#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A random box, which the player drags up to a place where it opens.
class DragDropRandomBoxSlot final : public DragDropFlickSlot {
public:
    DragDropRandomBoxSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};
