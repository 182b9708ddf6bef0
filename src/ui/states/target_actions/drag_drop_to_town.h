// What the player can drag from a screen onto the town. The drag continues even if the screen closes.
#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// An action that is run by dragging its button onto objects in the town.
struct ITargetActionDraggable {
    virtual void DragStart() = 0;
    virtual void DragMove(Ptr<SceneObject> handle) = 0;     // handle: the dragged copy of the button
    virtual void DragRelease(Ptr<SceneObject> surface) = 0; // surface: the widget below it, or null
    virtual void DragCancel() { DragRelease(nullptr); }     // the drag was cut short
    virtual bool HasEnded() const { return false; }         // true: the drag can't do anything more, and is cancelled

protected:
    ~ITargetActionDraggable() = default;
};

// The button of an action. The component that drags it is on the same object.
struct IDraggedActionButton {
    virtual void CopyActionOf(Ptr<SceneObject> source) = 0; // called on the copy: copies the action and its target
    virtual void SwitchToDragView() = 0;
    virtual ITargetActionDraggable* GetDraggable() = 0; // valid while the button exists; null: not draggable

protected:
    ~IDraggedActionButton() = default;
};

// Passes the whole drag on to the action of its button.
class DragDropActionItem : public TDragDropItem {
public:
    void Update() override;

protected:
    DragDropActionItem() { outlivesScreen = true; }

    void OnClone(Ptr<SceneObject> source) override;
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
    void OnDrop(Ptr<SceneObject> surface) override;
    void OnAbort() override;

private:
    ITargetActionDraggable* Draggable() const { return Get<IDraggedActionButton>()->GetDraggable(); }
};

// A button of the action menu.
class DragDropTargetActionItem final : public DragDropActionItem {
protected:
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
};

// Goods that an action uses, such as a seed, feed or a float.
class DragDropStorageItemChooseItem final : public DragDropActionItem {
protected:
    void OnBegin() override;
};

// An emotion, which is dragged onto the player's own avatar. The object's name is the emotion's index.
class DragDropEmotionSlot final : public DragDropSlot {
public:
    DragDropEmotionSlot() { outlivesScreen = true; }
    void RunEmotion();

protected:
    void OnClone(Ptr<SceneObject> source) override;
    void OnBegin() override;
    void OnDrop(Ptr<SceneObject> surface) override;

private:
    bool IsOverOwnAvatar() const;

    int index = 0;
};
