/*
 * Follows a dragged piece of clothing and tells the closet screen, by method name, to show or
 * remove the preview at its destination. The two subclasses differ only in their Goal. A drop is
 * passed to the cell where the drag began, while an abort just removes the preview.
 */
#include "features/wardrobe/cloth_drags.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/screen_messages.h"
#include <algorithm>

COMPONENT(DragDropCabinetSlot, DragDropSlot)
COMPONENT(DragDropClothBagSlot, DragDropSlot)

static constexpr char ClosetScreen[] = "Closet Cabinet Widget";

void DragDropClothSlot::OnClone(Ptr<SceneObject> source) {
    DragDropSlot::OnClone(source);
    // In a ClothSlot, this holds the count, the check and the new mark, so the dragged copy shows
    // little more than the icon.
    HideChild(object, "Frame");
    HideChild(object, "Icon/BG");
}

bool DragDropClothSlot::IsOverDropTarget() const {
    auto under = UITouches->FindTouchOn(object)->under;
    auto isGoalSlot = [&](auto& component) { return std::string_view(component->TypeName()) == goal.slotType; };
    // The frame's name covers touches that hit the list itself, and the component type covers
    // those that hit a cell.
    return under && (under->name == goal.frameName || std::ranges::any_of(under->Components(), isGoalSlot));
}

void DragDropClothSlot::Update() {
    DragDropSlot::Update();
    if (!IsDragged()) return;
    if (IsOverDropTarget())
        TellScreen(ClosetScreen, goal.showPossible, thingID);
    else
        TellScreen(ClosetScreen, goal.hidePossible);
}

void DragDropClothSlot::OnDrop(Ptr<SceneObject> surface) {
    // Without the original cell nobody can receive DragEnd, so only the preview is removed.
    if (!orginObject) return OnAbort();
    orginObject->SendRequired("DragEnd", Drop{thingID, surface});
}

void DragDropClothSlot::OnAbort() { TellScreen(ClosetScreen, goal.hidePossible); }

// A piece from the closet goes to the bag, so the goal names the bag's cells and frame.
DragDropCabinetSlot::DragDropCabinetSlot()
    : DragDropClothSlot({
          .slotType = "AvatarClothSlot",
          .frameName = "BagFrame",
          .showPossible = "ShowPossibleClothBag",
          .hidePossible = "HidePossibleClothBag",
      }) {}

DragDropClothBagSlot::DragDropClothBagSlot()
    : DragDropClothSlot({
          .slotType = "AvatarCabinetSlot",
          .frameName = "FG",
          .showPossible = "ShowPossibleCabinet",
          .hidePossible = "HidePossibleCabinet",
      }) {}
