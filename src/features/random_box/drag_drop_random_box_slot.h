#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A mystery box that the player can drag to an empty place, where it opens.
class DragDropRandomBoxSlot final : public DragDropFlickSlot {
public:
    DragDropRandomBoxSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};
