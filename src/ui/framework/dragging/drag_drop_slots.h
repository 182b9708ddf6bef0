// What is dragged from one part of a screen to another. They call the components beside them and their screens by the
// names of methods, which those list in their COMPONENT lines; a slot goes as its Ptr<SceneObject>.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/dragging/t_drag_drop_item.h"

// While it is dragged, the town hears no touches.
class DragDropSlot : public TDragDropItem {
protected:
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override; // its source is seen again
};

// Is dropped wherever the finger lets go, if that is far enough down, or up. As long as it is, the screen shows the place
// that the slot would take. The component beside it has the method SwitchToDragView.
class DragDropFlickSlot : public DragDropSlot {
protected:
    struct Rule {
        const char* screen;
        int partsOfHeight; // the way, as this part of the screen's height; below 0: downwards
        const char *onStart, *showPossible, *hidePossible, *onRelease, *drop; // methods of the screen
    };
    explicit DragDropFlickSlot(const Rule& rule) : rule(rule) {}

    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override;
    void OnDrop(Ptr<SceneObject> surface) override;

private:
    bool IsFarEnough() const;

    Rule rule;
    float deltaY = 0;
};

// A waiting dweller, down to a place of work. It also has SwitchToDragHideFace(bool).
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

// A random box, up to where it is opened.
class DragDropRandomBoxSlot final : public DragDropFlickSlot {
public:
    DragDropRandomBoxSlot();

protected:
    void OnClone(Ptr<SceneObject> source) override;
};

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
    int64_t productID = 0; // of the slot beside it, which sets it

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override;

private:
    Child<TextureView> icon{"Child/Icon"};
    float deltaABSX = 0; // since the screen was last told
};

// A block, onto the guild's puzzle. The screen has OnItemOnPuzzle(Drop) and OnDragReleaseItemSlot.
class DragDropPuzzleItemSlot final : public DragDropSlot {
public:
    struct Drop {
        Ptr<SceneObject> slot;
        Vec3 position; // a point of the UI
    };
    void ChangeSelect();

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnDrop(Ptr<SceneObject> surface) override;
    void OnAbort() override;

private:
    Child<SceneObject> normal{"Normal"}, select{"Select"};
};

// Clothes between the cabinet and the bag. Each has DragEnd(surface) beside it.
class DragDropClothSlot : public DragDropSlot {
protected:
    struct Goal {
        const char *slotType, *frameName;        // by either of which it is known
        const char *showPossible, *hidePossible; // methods of the screen
    };
    explicit DragDropClothSlot(const Goal& goal) : goal(goal) {}

    void OnClone(Ptr<SceneObject> source) override;
    void OnMove(Vec2 delta) override;
    void OnDrop(Ptr<SceneObject> surface) override;
    void OnAbort() override;

private:
    bool IsOverGoal() const;

    Goal goal;
};

class DragDropCabinetSlot final : public DragDropClothSlot {
public:
    DragDropCabinetSlot();

protected:
    void OnBegin() override {} // the town is not told of this one
};

class DragDropClothBagSlot final : public DragDropClothSlot {
public:
    DragDropClothBagSlot();
};
