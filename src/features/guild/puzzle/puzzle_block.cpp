/*
 * Lets the player shift a block that isn't confirmed yet. PutOn records the cell and its place; a
 * drag moves only the object, and the release either finds a new cell through PuzzleWidget or
 * returns the block to the recorded one.
 */
#include "features/guild/puzzle/puzzle_block.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "features/guild/puzzle/puzzle_colors.h"
#include "features/guild/puzzle/puzzle_widget.h"

COMPONENT(PuzzleBlock, Component, (), (OnPress, OnDrag))

void PuzzleBlock::Show(int newBlockRef) {
    blockRef = newBlockRef;
    color->spriteName = PuzzleColors::SpriteOf(blockRef);
    SetActive(true);
}

void PuzzleBlock::PutOn(int newCell, Vec3 place) {
    cell = newCell;
    lastPlace = place;
    object->SetWorldPosition(place);
    buttons->SetActive(true);
}

void PuzzleBlock::OnDrag(Vec2 delta) {
    isMoved = true;
    buttons->SetActive(false);
    Vec2 way = delta / object->GetInParents<UIRoot>()->PixelsPerUnit();
    object->SetWorldPosition(object->WorldPosition() + Vec3{way.x, way.y, 0});
}

void PuzzleBlock::OnPress(bool down) {
    // exchange clears the flag while reading it, so a release without a drag before it does
    // nothing.
    if (down || !std::exchange(isMoved, false)) return;
    if (!object->GetInParents<PuzzleWidget>()->PutBlockAt(object->WorldPosition())) PutOn(cell, lastPlace);
}
