// What is dragged out of a screen onto the town. Each drag goes on when its screen closes behind it.
#pragma once
#include "ui/framework/dragging/drag_drop_slots.h"

// An action that is run by dragging its button onto things of the town.
struct ITargetActionDraggable {
    virtual void DragStart() = 0;
    virtual void DragMove(Ptr<SceneObject> handle) = 0;     // the dragged copy of the button
    virtual void DragRelease(Ptr<SceneObject> surface) = 0; // the widget below it, or none
    virtual void DragCancel() { DragRelease(nullptr); }     // the drag was cut short
    virtual bool HasEnded() const { return false; }         // nothing more comes of it: the button leaves the finger

protected:
    ~ITargetActionDraggable() = default;
};

// The button of an action, beside the component that drags it.
struct IDraggedActionButton {
    virtual void CopyActionOf(Ptr<SceneObject> source) = 0; // on the copy: takes over the action, and its target
    virtual void SwitchToDragView() = 0;
    virtual ITargetActionDraggable* GetDraggable() = 0; // of its action, which it keeps alive; null: it has none

protected:
    ~IDraggedActionButton() = default;
};

// Hands the whole drag to the action of its button.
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

// A button of the menu of actions.
class DragDropTargetActionItem final : public DragDropActionItem {
protected:
    void OnBegin() override;
    void OnMove(Vec2 delta) override;
};

// A seed or a float, out of a chooser.
class DragDropStorageItemChooseItem final : public DragDropActionItem {
protected:
    void OnBegin() override;
};

// An emotion, onto the player's own avatar. Its object is named by the emotion's index.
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
