// What is dragged from one part of a screen to another. They call the components beside them and their screens by the
// names of methods, which those list in their COMPONENT lines; a slot goes as its Ptr<SceneObject>.
#pragma once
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
