#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A random box that is dragged up to where it is opened.
class DragDropRandomBoxSlot final : public DragDropFlickSlot {
public:
    DragDropRandomBoxSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};
