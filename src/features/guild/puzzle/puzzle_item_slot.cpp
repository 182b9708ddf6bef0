/*
 * Shows one kind of block with its goods, and starts its drag. UpdateView gives the block's ID to
 * the DragDropPuzzleItemSlot on the same object, which passes it to the screen on a drop.
 */
#include "features/guild/puzzle/puzzle_item_slot.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/guild/puzzle/drag_drop_puzzle_item_slot.h"
#include "features/guild/puzzle/puzzle_colors.h"
#include "protocol/guild_puzzle.h"
#include "ui/framework/items/t_item.h"

COMPONENT(PuzzleItemSlot, Component, (), (OnDrag))

void PuzzleItemSlot::UpdateView(Ref<Blueprint::GuildPuzzleBlock> block, bool locked) {
    Get<DragDropPuzzleItemSlot>()->SetThingID(block->ID);
    isLock = locked;
    TItem good{TItemType::Stuff, block->StuffID, 1};
    icon->texture = good.Icon();
    count->text = ToNumberString(good.OwnedCount());
    // A joker takes the joker colour whatever its row ID is; for other blocks, the ID is the
    // colour.
    color->spriteName = dragged->spriteName = PuzzleColors::SpriteOf(block->Joker ? PuzzleColors::Joker : block->ID);
    veil->SetActive(isLock);
}

void PuzzleItemSlot::OnDrag(Vec2) {
    auto drag = Get<DragDropPuzzleItemSlot>();
    if (isLock || drag->IsDragged()) return;
    if (IsPulledOut(object, Pull::Up)) drag->StartDragging();
}
