/*
 * Sets up two kinds of draggable slot by giving the base class a screen name and a method name for
 * each stage of a drag, from start to drop. As these are plain strings, a renamed screen or method
 * must be changed here too. The overrides only change what is visible during the drag.
 */
#include "features/dwellers/dweller_drags.h"
#include "engine/object/component_type.h"

COMPONENT(DragDropDwellerActionSlot, DragDropSlot)
COMPONENT(DragDropDwellerOrderSlot, DragDropSlot)

DragDropDwellerActionSlot::DragDropDwellerActionSlot()
    : DragDropFlickSlot({
          .screen = "Dweller Widget",
          .heightDivisor = -8,
          .onStart = "OnDragStartActionSlot",
          .showPossible = "ShowPossibleActionSlot",
          .hidePossible = "HidePossibleActionSlot",
          .onRelease = "OnDragReleaseActionSlot",
          .drop = "RunDwellerActionSlot",
      }) {}

void DragDropDwellerActionSlot::OnBegin() {
    orginObject->SendRequired("SwitchToDragHideFace", true);
    DragDropFlickSlot::OnBegin();
}

void DragDropDwellerActionSlot::OnEnd() {
    // The original object may be gone when the drag ends, so its face is restored only if it still
    // exists.
    if (orginObject) orginObject->SendRequired("SwitchToDragHideFace", false);
    DragDropFlickSlot::OnEnd();
}

DragDropDwellerOrderSlot::DragDropDwellerOrderSlot()
    : DragDropFlickSlot({
          .screen = "Dweller Order Supply Widget",
          .heightDivisor = -12,
          .onStart = "OnDragStartSlot",
          .showPossible = "ShowPossibleSlot",
          .hidePossible = "HidePossibleSlot",
          .onRelease = "OnDragReleaseSlot",
          .drop = "AddDwellerOrder",
      }) {}

void DragDropDwellerOrderSlot::OnClone(Ptr<SceneObject> source) {
    DragDropFlickSlot::OnClone(source);
    HideChild(object, "Child/BG");
}
