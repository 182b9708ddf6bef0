// What the player can drag on the factory screen.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/dragging/drag_drop_slots.h"

// A recipe, which is dragged down to the queue. Each move calls the screen's UpdateTooltipPos method with the dragged
// copy.
class DragDropFactorySlot final : public DragDropFlickSlot {
public:
    DragDropFactorySlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnMove(Vec2 delta) override;
};

// A product, which is dragged to another position in the queue. The screen must have the methods
// OnDragFactoryProductSlot(int64_t), OnMoveFactoryProductSlot(Move) and OnReleaseFactoryProductSlot(int64_t).
class DragDropFactoryProductSlot final : public DragDropSlot {
public:
    struct Move {
        float worldX;
        int64_t productID;
    };

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override;

private:
    Child<TextureView> icon{"Child/Icon"};
    float deltaABSX = 0; // the distance dragged sideways since the screen was last notified
};
