#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A mystery box. The player drags it upwards to open it in the first empty place.
class DragDropRandomBoxSlot final : public DragDropFlickSlot {
public:
    DragDropRandomBoxSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};
