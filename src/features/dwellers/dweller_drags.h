// What the player can drag on the dwellers' screens.
#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A waiting dweller, who is dragged down to a workplace. Another component on the same object must have a
// SwitchToDragHideFace(bool) method.
class DragDropDwellerActionSlot final : public DragDropFlickSlot {
public:
    DragDropDwellerActionSlot();

protected:
    void OnBegin() override;
    void OnEnd() override;
};

// Goods, which are dragged down to a dweller's order.
class DragDropDwellerOrderSlot final : public DragDropFlickSlot {
public:
    DragDropDwellerOrderSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};
