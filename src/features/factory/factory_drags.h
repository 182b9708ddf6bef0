// What is dragged on a factory's screen.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/dragging/drag_drop_slots.h"

// A recipe, down to a factory's queue. The screen also has UpdateTooltipPos(the copy).
class DragDropFactorySlot final : public DragDropFlickSlot {
public:
    DragDropFactorySlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnMove(Vec2 delta) override;
};

// A product, to another place in a factory's queue. The screen has OnDragFactoryProductSlot(int64_t),
// OnMoveFactoryProductSlot(Move) and OnReleaseFactoryProductSlot(int64_t).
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
    float deltaABSX = 0; // since the screen was last told
};
