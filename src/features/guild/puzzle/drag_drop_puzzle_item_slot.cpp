/*
 * Turns the end of a block's drag into messages for the puzzle screen, which it addresses by name
 * rather than by pointer.
 */
#include "features/guild/puzzle/drag_drop_puzzle_item_slot.h"
#include "engine/object/component_type.h"
#include "ui/framework/screen_messages.h"

COMPONENT(DragDropPuzzleItemSlot, DragDropSlot)

static constexpr char PuzzleScreen[] = "Puzzle Widget";

void DragDropPuzzleItemSlot::ChangeSelect() {
    normal->SetActive(false);
    select->SetActive(true);
}

void DragDropPuzzleItemSlot::OnClone(Ptr<SceneObject> source) {
    DragDropSlot::OnClone(source);
    ChangeSelect();
}

void DragDropPuzzleItemSlot::OnDrop(Ptr<SceneObject>) {
    // thingID is the block's table ID, which PuzzleItemSlot has set.
    TellScreen(PuzzleScreen, "OnItemOnPuzzle", Drop{thingID, object->position});
}

void DragDropPuzzleItemSlot::OnAbort() { TellScreen(PuzzleScreen, "OnDragReleaseItemSlot"); }
