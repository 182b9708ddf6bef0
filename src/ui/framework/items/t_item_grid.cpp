#include "ui/framework/items/t_item_grid.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(TItemGrid, Component, (slotTemplate, maxWidth))

void TItemGrid::SetItems(TItems all) {
    items = std::move(all);
    UpdateView();
}

std::vector<Ptr<TItemView>> TItemGrid::Views() const {
    auto views = object->GetAllInChildren<TItemView>();
    views.resize(std::min(views.size(), items.size()));
    return views;
}

void TItemGrid::UpdateView() {
    for (size_t slots = Views().size(); slotTemplate && slots < items.size(); ++slots)
        Instantiate(slotTemplate, object)->name = std::to_string(slots);
    for (size_t index = 0; auto& view : object->GetAllInChildren<TItemView>()) {
        view->SetActive(index < items.size());
        if (index < items.size()) view->SetItem(items[index]);
        ++index;
    }
    Arrange();
}

void TItemGrid::Arrange() {
    auto layout = Get<GridLayout>();
    if (!layout) return;
    layout->Reposition();
    if (maxWidth <= 0) return;
    size_t across = layout->perLine > 0 ? std::min(items.size(), size_t(layout->perLine)) : items.size();
    float shrunk = maxWidth / std::max(maxWidth, layout->cell.x * float(across));
    object->scale = {shrunk, shrunk, 1};
}
