/*
 * Gathers the rewards of one step into a single list, shows them as a row of slots and sizes the
 * frame by their number. The public reward fields are read when the view updates, so they have to
 * be set by then.
 */
#include "ui/framework/tooltips/tooltip_reward_preview.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(TooltipRewardPreview, Tooltip)

TItems TooltipRewardPreview::Rewards() const {
    // The order here is the order of the slots: money first, then goods by kind, then the
    // additional items.
    TItems all = TItems()
                     .Add(TItem::Hearts(Heart))
                     .Add(TItem::Coins(Coin))
                     .Add(TItem::Crystals(Crystal))
                     .Add(TItemType::Artifact, ArtifactReward)
                     .Add(TItemType::Ticket, TicketReward)
                     .Add(TItemType::Furniture, FurnitureReward)
                     .Add(TItemType::Stuff, StuffReward)
                     .Add(TItemType::Equipment, EquipmentReward)
                     .Add(TItemType::HeadImageFrame, HeadImageFrameReward);
    all.insert(all.end(), Items.begin(), Items.end());
    return all;
}

void TooltipRewardPreview::OnUpdateView() {
    constexpr float SlotWidth = 120, Margin = 20, BelowTarget = 72, ShiftOfLongRow = 55;
    constexpr size_t LongRow = 4;
    if (!HasTargetOrHide()) return;
    auto row = grid->Get<TItemGrid>();
    row->SetItems(Rewards());
    // A reference ID of 0 marks the items that are money.
    for (auto& slot : row->Views())
        // Money shows its count even if that is 1.
        if (slot->ItemRefID == 0) slot->uiCount->text = ToNumberString(slot->ItemCount);

    size_t count = row->items.size();
    // Three slots give 3 * 120 + 20 = 380.
    frame->size.x = SlotWidth * float(count) + Margin;
    // Rows of four or more slots also move 55 units to the left.
    PlaceAt(target->WorldPosition() - Vec3{count >= LongRow ? ShiftOfLongRow : 0, BelowTarget, 0}, frame);
}
