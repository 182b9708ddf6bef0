// What is dragged on the screens of the dwellers.
#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// A waiting dweller, down to a place of work. The component beside it also has the method SwitchToDragHideFace(bool).
class DragDropDwellerActionSlot final : public DragDropFlickSlot {
public:
    DragDropDwellerActionSlot();

protected:
    void OnBegin() override;
    void OnEnd() override;
};

// Goods, down to a dweller's order.
class DragDropDwellerOrderSlot final : public DragDropFlickSlot {
public:
    DragDropDwellerOrderSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};
