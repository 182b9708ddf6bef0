// Slots that the player can drag, usually from one part of a screen to another. They call their screens, and other
// components on their object, by method name. Both must list these methods in their COMPONENT lines.
#pragma once
#include "ui/framework/dragging/t_drag_drop_item.h"

// A slot that can be dragged. During the drag, the town receives no touches.
class DragDropSlot : public TDragDropItem {
public:
    int64_t thingID = 0; // the ID of what the slot shows, as defined by its screen; a dragged copy keeps it

    // Call this whenever the slot gets new content. A late response can replace the content while the player is
    // pressing the slot or dragging its copy. The copy keeps its old `thingID`. A press that hasn't become a drag can't
    // become one any more, because it was meant for the old content.
    void SetThingID(int64_t id);

protected:
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override; // shows the original slot again
};

// A slot that can be dropped anywhere, but only after it has been dragged far enough up or down. Once it has been
// dragged that far, the screen is called every frame to show where the slot would go. Another component on the slot's
// object must have the method SwitchToDragView.
class DragDropFlickSlot : public DragDropSlot {
public:
    void Update() override;

protected:
    struct Rule {
        const char* screen;
        int heightDivisor; // the distance to drag is the standard screen height divided by this; negative: downwards
        // Names of the screen's methods. showPossible and drop get the slot's thingID.
        const char *onStart, *showPossible, *hidePossible, *onRelease, *drop;
    };
    explicit DragDropFlickSlot(const Rule& rule) : rule(rule) {}

    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnEnd() override;
    void OnDrop(Ptr<SceneObject> surface) override;

private:
    bool IsDraggedFarEnough() const;

    Rule rule;
    float deltaY = 0;
};
