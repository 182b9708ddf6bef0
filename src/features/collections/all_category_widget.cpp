/*
 * Builds the collection book from the game's tables and the player's records. Each update reads
 * the selected category and its sub-tab, gathers the matching table rows, shows the progress for
 * the category and for the page, and fills the grid with the page's items. Nothing is cached
 * between updates, so changing a tab or the sorting simply runs UpdateCategory again.
 */
#include "features/collections/all_category_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/collections/collected_piece.h"
#include "foundation/text/format.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/tables/category_tabs.h"
#include <algorithm>
#include <array>

COMPONENT(AllCategoryWidget, PopupBaseType1, (), (UpdateCategory, OnClickSort))

namespace {
struct BookEntry {
    TItem item;
    int page; // the index of its sub-tab; -1: none
    int32_t decoOrder;
};

// The order of the array must match the category tabs and the children of subTabs, since one index
// selects from all three.
struct BookCategory {
    TItemType kind;
    const char *textPrefix, *icon;
};
constexpr std::array<BookCategory, 3> BookCategories{{
    {TItemType::Equipment, "AllCategory_Cloth_", "IcShirt"},
    {TItemType::Furniture, "AllCategory_Furniture_", "IcChair"},
    {TItemType::Artifact, "AllCategory_Artifact_", "IcFlower"},
}};
}

// Gathers the rows of one table that belong in the book: marked as collectable, with a DecoOrder
// other than 0, and of a sort that isn't in leftOut. tabOf counts from 1, so its result 1 becomes
// page 0. A result of 0 becomes -1, and such an item counts towards the total but appears on no
// page.
template<class R, class Sort>
static std::vector<BookEntry> BookEntriesOf(
    TItemType kind, Sort R::* sort, int (*tabOf)(Sort), std::vector<Sort> leftOut) {
    std::vector<BookEntry> entries;
    for (auto [id, row] : Table<R>()) {
        if (!row->Collect || row->DecoOrder == 0 || std::ranges::count(leftOut, (*row).*sort)) continue;
        entries.push_back({{kind, id, 1}, tabOf((*row).*sort) - 1, row->DecoOrder});
    }
    // Items with the same decoOrder keep the order of the table.
    std::ranges::stable_sort(entries, {}, &BookEntry::decoOrder);
    return entries;
}

static std::vector<BookEntry> BookEntriesOf(TItemType kind) {
    using namespace DataHelper;
    if (kind == TItemType::Equipment)
        return BookEntriesOf(kind, &Blueprint::Equipment::Socket, ConvertClothSocketToNum,
            {Blueprint::Socket::Hair, Blueprint::Socket::Face});
    if (kind == TItemType::Furniture)
        return BookEntriesOf(kind, &Blueprint::Furniture::Fillter, ConvertFurnitureTypeToNum, {});
    // Any kind other than equipment and furniture is treated as an artifact.
    return BookEntriesOf(
        kind, &Blueprint::Artifact::Type, ConvertArtifactTypeToNum, {Blueprint::ArtifactType::NamePlate});
}

static std::string CountOfRecorded(const std::vector<BookEntry>& entries) {
    return Format("{0}/{1}", int(std::ranges::count_if(entries, IsRecorded, &BookEntry::item)), int(entries.size()));
}

static void ShowBookRecord(Ptr<SceneObject> panel, const std::string& titleKey, const std::vector<BookEntry>& entries) {
    auto have = std::ranges::count_if(entries, IsRecorded, &BookEntry::item);
    // An empty page shows 0 instead of dividing by zero. With 3 of 8 items recorded, the rate is
    // 0.375 and the label reads 37.5%.
    float rate = entries.empty() ? 0 : float(have) / float(entries.size());
    panel->Find("Title")->Get<TextLabel>()->text = StringUtil::GetUIString(titleKey);
    panel->Find("Label")->Get<TextLabel>()->text = CountOfRecorded(entries);
    panel->Find("Gauge")->Get<SlideBar>()->Set(rate);
    panel->Find("Gauge/Rate")->Get<TextLabel>()->text = Format("{0:0.###}%", rate * 100);
}

void AllCategoryWidget::UpdateCategory() {
    auto category = BookCategories.at(size_t(categoryTabs->Current()));
    Ptr<SceneObject> pages = subTabs->Children().at(size_t(categoryTabs->Current()));
    // Hidden bars aren't reset, so returning to a category reopens its last page.
    for (Ptr<SceneObject> bar : subTabs->Children()) bar->SetActive(bar == pages);
    int page = pages->Get<TabBar>()->Current();

    for (int tab = 0; auto& each : BookCategories)
        categoryTabs->SetText(tab++, CountOfRecorded(BookEntriesOf(each.kind)));
    auto entries = BookEntriesOf(category.kind);
    // The total must be shown before the next step removes the entries of the other pages.
    ShowBookRecord(totalRecord, category.textPrefix + std::string("Title"), entries);
    totalRecord->Find("Icon")->Get<SpriteView>()->spriteName = category.icon;
    std::erase_if(entries, [=](auto& entry) { return entry.page != page; });
    ShowBookRecord(subRecord, category.textPrefix + std::to_string(page), entries);
    // Taken before the partition below, so the icon is the page's first item by decoOrder,
    // whichever way the grid is sorted.
    subRecord->Find("Icon/Piece")->Get<TextureView>()->texture = entries.empty() ? nullptr : entries[0].item.Icon();

    // The partition is stable, so recorded and unrecorded items each stay in decoOrder.
    if (isSort) std::ranges::stable_partition(entries, IsRecorded, &BookEntry::item);
    uiGrid->Fill(entries, [](Ptr<SceneObject> cell, auto& entry) { cell->Get<CollectedPiece>()->Show(entry.item); });
    uiGrid->ScrollToStart();
    labelSort->text = StringUtil::GetUIString(isSort ? "collection_default" : "collection_Sort");
}

void AllCategoryWidget::OnClickSort() {
    isSort = !isSort;
    UITouches->IgnoreSecondTap(labelSort->object->Parent());
    UpdateCategory();
}
