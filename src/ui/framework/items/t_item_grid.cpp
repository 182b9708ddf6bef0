/*
 * Shows a list of items in slots and shrinks the whole grid to fit its limits. UpdateView adds
 * missing slots, fills them in order, deactivates spare ones and then calls Arrange. AddItem
 * changes only the list, so UpdateView has to follow it.
 */
#include "ui/framework/items/t_item_grid.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(TItemGrid, Component, (slotTemplate, maxWidth, maxHeight))

void TItemGrid::SetItems(TItems all) {
    items = std::move(all);
    UpdateView();
}

std::vector<Ptr<TItemView>> TItemGrid::Views() const {
    auto views = object->GetAllInChildren<TItemView>();
    // This cuts off spare slots. If there are too few slots, the result is shorter than `items`.
    views.resize(std::min(views.size(), items.size()));
    return views;
}

void TItemGrid::UpdateView() {
    // With 3 slots and 5 items, this adds slots named "3" and "4".
    for (size_t slots = Views().size(); slotTemplate && slots < items.size(); ++slots)
        Instantiate(slotTemplate, object)->name = std::to_string(slots);
    for (size_t index = 0; auto& view : object->GetAllInChildren<TItemView>()) {
        view->SetActive(index < items.size());
        if (index < items.size()) view->SetItem(items[index]);
        ++index;
    }
    Arrange();
}

// Returns the scale at which the items fit, with this many of them side by side; 1: full size.
float TItemGrid::FittingScale(size_t perLine) const {
    const Vec3 cell = Get<GridLayout>()->cell;
    // Rounds up: 7 items with 3 per line need 3 lines.
    const size_t lines = (items.size() + perLine - 1) / perLine;
    // Taking the larger width keeps the scale at 1 or below: 400 in a maximum of 200 gives 0.5.
    const float byWidth = maxWidth / std::max(maxWidth, cell.x * float(perLine));
    return maxHeight > 0 ? std::min(byWidth, maxHeight / std::max(maxHeight, cell.y * float(lines))) : byWidth;
}

void TItemGrid::BreakLines() {
    size_t best = items.size();
    for (size_t lines = 2; lines <= items.size(); ++lines) {
        const size_t perLine = (items.size() + lines - 1) / lines;
        // A tie keeps the earlier choice, which has fewer lines.
        if (FittingScale(perLine) > FittingScale(best)) best = perLine;
    }
    Get<GridLayout>()->perLine = int(best);
}

void TItemGrid::Arrange() {
    auto layout = Get<GridLayout>();
    if (!layout) return;
    if (maxHeight > 0) BreakLines();
    layout->Reposition();
    // Without items, FittingScale would divide by 0 per line.
    if (maxWidth <= 0 || items.empty()) return;
    const float scale =
        FittingScale(layout->perLine > 0 ? std::min(items.size(), size_t(layout->perLine)) : items.size());
    object->scale = {scale, scale, 1};
}
