// What is dragged from one part of a screen to another. They call the components beside them and their screens by the
// names of methods, which those list in their COMPONENT lines.
#pragma once
#include "ui/framework/dragging/t_drag_drop_item.h"

// While it is dragged, the town hears no touches.
class DragDropSlot : public TDragDropItem {
public:
    int64_t thingID = 0; // what it stands for, as its screen knows it; a copy keeps it

    // To be called whenever the slot is filled: a late answer may do that while it is pressed, or while its copy is dragged.
    // What lies in the hand stays what it was. A finger that has only pressed the slot came for the last thing, and takes
    // nothing.
    void StandFor(int64_t id);

protected:
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override; // its source is seen again
};

// Is dropped wherever the finger lets go, if that is far enough down, or up. As long as it is, the screen is told in each
// frame to show the place that it would take. The component beside it has the method SwitchToDragView.
class DragDropFlickSlot : public DragDropSlot {
public:
    void Update() override;

protected:
    struct Rule {
        const char* screen;
        int partsOfHeight; // the way, as this part of the screen's height; below 0: downwards
        // Methods of the screen. showPossible and drop get thingID.
        const char *onStart, *showPossible, *hidePossible, *onRelease, *drop;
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
