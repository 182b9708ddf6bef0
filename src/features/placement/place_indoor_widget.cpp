/*
 * Fills the catalogue strip with the stored furniture or coverings of one tab, and starts placing
 * a card's item. The selected tab is kept in UIManager, not in the widget, and ResetLayout reads
 * it from there each time it rebuilds the cards. Each card receives its item through UpdateData,
 * and BeginPlacing later uses that item to choose the next UI state.
 */
#include "features/placement/place_indoor_widget.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/indoor/ui_state_place_indoor.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_etc.h"

COMPONENT(PlaceIndoorWidget, CatalogueStrip, (), (ChangeTab, ChangeTabIndex))
COMPONENT(PlaceIndoorSlot, CatalogueSlot)

namespace {
struct FurnitureCellData final : IReuseCellData {
    explicit FurnitureCellData(Ref<StorageFurnitureItemData> item) : Data(item) {}
    Ref<StorageFurnitureItemData> Data;
};

bool IsOnIndoorTab(const StorageFurnitureItemData& item, int tab) {
    using enum Blueprint::FurnitureType;
    // Entries without a table row are left out, which is why the cards can read FurnitureRef
    // without a check.
    if (!item.FurnitureRef) return false;
    auto type = item.FurnitureRef->Type;
    // Furniture that has run out disappears from the list, while wallpaper, linoleum and
    // partitions stay listed even with a count of 0.
    if (type == Furniture && item.Count == 0) return false;
    switch (tab) {
    case PlaceIndoorWidget::TabFurniture: return type == Furniture;
    case PlaceIndoorWidget::TabWallpaper: return type == Wallpaper;
    case PlaceIndoorWidget::TabLinoleum: return type == Linoleum;
    case PlaceIndoorWidget::TabPartition: return type == Partition;
    default: return true;
    }
}
}

// ---- the strip

void PlaceIndoorWidget::ChangeTabIndex(int tab) {
    // Must come before ResetLayout, which reads the tab back from UIManager.
    UIManager::Instance().SetTabIndex(UITabs::Furniture, tab);
    UIManager::Instance().SetPanelOffset(0, 0);
    ResetLayout();
}

void PlaceIndoorWidget::ApplyFurnitureChanged() {
    // The position has to be saved before ResetLayout replaces the cards.
    SaveScrollPosition();
    ResetLayout();
}

void PlaceIndoorWidget::ResetLayout() {
    int tab = UIManager::Instance().GetTabIndex(UITabs::Furniture);
    std::vector<Ref<IReuseCellData>> cards;
    for (auto& [refId, item] : DataManager::Instance().MyAvatar->Furniture->Items)
        if (IsOnIndoorTab(*item, tab)) cards.push_back(New<FurnitureCellData>(item));
    tabs->Select(tab);
    ShowCards(cards);
    empty->SetActive(cards.empty());
    hint->SetActive(!cards.empty());
}

Ptr<SceneObject> PlaceIndoorWidget::FindSlot(int32_t refId) const {
    // Inactive cells are skipped, because a cell that is out of use can still hold the id of the
    // item it showed last.
    for (auto& cell : uiGrid->ViewCells())
        if (cell->object->ActiveSelf() && As<PlaceIndoorSlot>(cell)->GetRefId() == refId) return cell->object;
    return nullptr;
}

// ---- a card

PlaceIndoorSlot::PlaceIndoorSlot() = default;
// Defined here because the header only declares StorageFurnitureItemData, and this file includes
// its definition.
PlaceIndoorSlot::~PlaceIndoorSlot() = default;

void PlaceIndoorSlot::UpdateData(Ref<IReuseCellData> cellData) {
    auto card = As<FurnitureCellData>(cellData);
    if (!card) return;
    // The exchange stores the new item and returns the old one. The touch is released only if they
    // differ, so a refresh with the same item doesn't interrupt the player's touch.
    if (std::exchange(itemData, card->Data) != card->Data) OnReleaseSlot();
    auto row = itemData->FurnitureRef;
    iconTexture->texture = ResourceHelper::GetFurnitureIconTextureByName(row->BundleNumber, row->Name);
    itemNameLabel->text = L10N(row)->ExtName;
    itemCount->text = std::to_string(itemData->Count);
    // A single item shows no number; the label appears from 2 upwards.
    itemCount->SetActive(itemData->Count >= 2);
}

int32_t PlaceIndoorSlot::GetRefId() const { return itemData ? itemData->RefID : -1; }

std::string PlaceIndoorSlot::ShowDescription() {
    WidgetManager::Instance().Show<TooltipStorageItem>()->UpdateView(
        GetRefId(), object, StorageType::Furniture, /*isShowShortCut=*/true);
    return TooltipStorageItem::Id;
}

void PlaceIndoorSlot::BeginPlacing(Vec3 cardPixel) {
    // Only real furniture uses UIStatePlaceIndoor. Coverings of every kind go to the Etc state.
    if (itemData->FurnitureRef->Type == Blueprint::FurnitureType::Furniture)
        UIManager::Instance().ChangeState(New<UIStatePlaceIndoor>(GetRefId(), cardPixel));
    else
        UIManager::Instance().ChangeState(New<UIStatePlaceIndoorEtc>(GetRefId(), cardPixel));
}
