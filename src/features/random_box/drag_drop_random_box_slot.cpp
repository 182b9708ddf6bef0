/*
 * Sets up the upward flick of a mystery box and hides the dragged copy's background; the strings
 * must match RandomBoxWidget's Id and the handler names in its COMPONENT list.
 */
#include "features/random_box/drag_drop_random_box_slot.h"
#include "engine/object/component_type.h"

COMPONENT(DragDropRandomBoxSlot, DragDropSlot)

DragDropRandomBoxSlot::DragDropRandomBoxSlot()
    : DragDropFlickSlot({
          .screen = "RandomBox Widget",
          .heightDivisor = 6,
          .onStart = "OnDragStartSlot",
          .showPossible = "ShowPossibleSlot",
          .hidePossible = "HidePossibleSlot",
          .onRelease = "OnDragReleaseSlot",
          .drop = "SetNewRandomBox",
      }) {}

void DragDropRandomBoxSlot::OnClone(Ptr<SceneObject> source) {
    DragDropFlickSlot::OnClone(source);
    HideChild(object, "BG");
}
