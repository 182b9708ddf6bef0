/*
 * Runs the list that both craft shop screens share. UpdateView only stores a tab and a product,
 * which OnUpdateView and ResetLayout apply later. ResetLayout filters the design table by tab and
 * category, lets the subclass sort the result and chooses a design. SelectDesignSlot, which taps
 * on cells also reach, stores that choice and has the subclass fill in the details.
 */
#include "features/craft_shop/craft_list_widget.h"
#include "engine/object/component_type.h"
#include "protocol/craft.h"
#include "protocol/lookup.h"
#include "ui/framework/items/item_categories.h"
#include "ui/framework/items/t_item_view.h"
#include <array>

COMPONENT(CraftListWidget, PopupBaseType1, (), (OnClickTab, SelectCategory))

namespace {
struct CraftKind {
    Blueprint::CraftDesignType type;
    TItemType itemType;
};

// The position in this array is the tab index. The subclasses' arrays of text keys follow the same
// order, so change them together.
constexpr std::array<CraftKind, 3> CraftKinds{{
    {Blueprint::CraftDesignType::Equipment, TItemType::Equipment},
    {Blueprint::CraftDesignType::Furniture, TItemType::Furniture},
    {Blueprint::CraftDesignType::Artifact, TItemType::Artifact},
}};

int TabOfKind(Blueprint::CraftDesignType type) { // the first tab if the type has none
    auto kind = std::ranges::find(CraftKinds, type, &CraftKind::type);
    return kind == CraftKinds.end() ? 0 : int(kind - CraftKinds.begin());
}
}

TItem CraftListWidget::ProductOf(const Blueprint::CraftDesign& design) {
    return {CraftKinds[size_t(TabOfKind(design.Type))].itemType, design.Product, 1};
}

int CraftListWidget::OwnedDesignCount(const Blueprint::CraftDesign& design) {
    // An owned design is a Ticket item whose reference is the design's ID.
    return TItem{TItemType::Ticket, design.ID}.OwnedCount();
}

size_t CraftListWidget::TabIndex() const { return size_t(curTabIndex); }

void CraftListWidget::UpdateView(Blueprint::CraftDesignType designType, int32_t itemRef) {
    curTabIndex = TabOfKind(designType);
    selectedItemRefId = itemRef;
}

void CraftListWidget::OnUpdateView() {
    tabs->Select(curTabIndex);
    title->StringID = TitleKey();
    // Must come before ResetLayout, because IsListed reads the current category.
    SetCategoryOptions(*category, CraftKinds.at(TabIndex()).itemType);
    ResetLayout();
}

void CraftListWidget::OnBeginShrink() { look->Clear(); }

void CraftListWidget::OnClickTab() {
    curTabIndex = tabs->Current();
    list->ScrollToStart();
    OnUpdateView();
}

void CraftListWidget::SelectCategory() {
    // Without this, a design that is also in the new category would stay selected instead of the
    // first one.
    selectedDesign = nullptr;
    list->ScrollToStart();
    ResetLayout();
}

bool CraftListWidget::IsListed(const Blueprint::CraftDesign& design) const {
    if (design.Type != CraftKinds.at(TabIndex()).type) return false;
    // Category 0 lists the whole tab.
    return category->Current() == 0 || category->Current() == CategoryOf(ProductOf(design));
}

void CraftListWidget::ResetLayout() {
    std::vector<Design> listed;
    for (auto [id, design] : Table<Blueprint::CraftDesign>()) {
        if (!IsListed(*design)) continue;
        listed.push_back(design);
        // If several designs make the product, the last one in the table is selected.
        if (design->Product == selectedItemRefId) selectedDesign = design;
    }
    Sort(listed);
    list->Fill(listed, [SELF](Ptr<SceneObject> cell, Design design) { ShowCell(cell, design); });
    details->SetActive(!listed.empty());
    if (listed.empty()) return SelectDesignSlot(nullptr);

    auto chosen = std::ranges::find(listed, selectedDesign);
    if (chosen == listed.end()) chosen = listed.begin();
    // Clears the requested item, so that later refills, such as the one after a purchase, don't
    // scroll again. An empty list returns earlier and keeps the request for the next refill.
    if (std::exchange(selectedItemRefId, 0) != 0) list->ScrollToCell(size_t(chosen - listed.begin()));
    SelectDesignSlot(*chosen);
}

void CraftListWidget::ShowCell(Ptr<SceneObject> cell, Design design) {
    cell->Get<PushButton>()->onClick = [SELF, design] { SelectDesignSlot(design); };
    cell->Get<TItemView>()->SetItem(ProductOf(*design));
    cell->Find("Select")->SetActive(design == selectedDesign);
    ShowCellDetails(cell, *design);
}

void CraftListWidget::SelectDesignSlot(Design design) {
    // Set before the cells are refreshed, because ShowCell compares each design with it to place
    // the selection mark.
    selectedDesign = design;
    list->Refresh();
    if (!design) return;
    productName->text = ProductOf(*design).Name();
    UpdateLView();
    look->Show(ProductOf(*selectedDesign));
}
