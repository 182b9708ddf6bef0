// Clothes dragged between the closet and the bags.
#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// Makes a cell with clothes draggable. The cell needs another component, whose DragEnd(Drop) is called after a drop.
class DragDropClothSlot : public DragDropSlot {
public:
    struct Drop {
        int64_t equipmentRef;
        Ptr<SceneObject> surface; // what the piece was dropped on; may be null
    };
    void Update() override;

protected:
    struct Goal {
        const char *slotType, *frameName;        // a drop target has this component or this name
        const char *showPossible, *hidePossible; // methods of the screen; showPossible gets the equipment's ID
    };
    explicit DragDropClothSlot(const Goal& goal) : goal(goal) {}

    void OnClone(Ptr<SceneObject> source) override;
    void OnDrop(Ptr<SceneObject> surface) override;
    void OnAbort() override;

private:
    bool IsOverDropTarget() const;

    Goal goal;
};

class DragDropCabinetSlot final : public DragDropClothSlot {
public:
    DragDropCabinetSlot();
};

class DragDropClothBagSlot final : public DragDropClothSlot {
public:
    DragDropClothBagSlot();
};
