/*
 * Draws one cell of a storage list and handles its touches. The grid reuses slots, so UpdateData
 * swaps the data and UpdateView sets the visibility and colours again, or traces of the previous
 * item would remain. Drawing also yields two results that the touch handlers need: IsExchange,
 * written into the cell for the tooltip, and isEnableTouch, which decides whether a tap reaches
 * the cell's OnClick.
 */
#include "features/storage/storage_item_slot.h"
#include "core/game/instance_id.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/prop_store/theme_draw.h"
#include "protocol/factory.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"

COMPONENT(StorageItemSlot, UIReuseScrollViewCell, (), (OnPressItemSlot, OnDragOutItemSlot, OnClickItemSlot))

TItem StorageCellData::Item() const {
    // The default covers the cells of both the silo and the barn, whose goods share one item type.
    switch (StorageType) {
    case ::StorageType::Ticket: return {TItemType::Ticket, RefID, TotalCount};
    case ::StorageType::Specialty: return {TItemType::Specialty, RefID, TotalCount};
    case ::StorageType::Artifact: return {TItemType::Artifact, RefID, TotalCount};
    default: return {TItemType::Stuff, RefID, TotalCount};
    }
}

bool StorageItemSlot::IsPiece() const {
    return data->StorageType == StorageType::Specialty || data->StorageType == StorageType::Artifact;
}

void StorageItemSlot::UpdateData(Ref<IReuseCellData> cellData) {
    data = As<StorageCellData>(cellData);
    UpdateView();
}

void StorageItemSlot::UpdateView() {
    // A cell with a count of 0 keeps its place in the list, but its contents are hidden.
    view->SetActive(data->TotalCount > 0);
    GUIUtil::SetSlotChosen(background, data->IsChosen);
    icon->texture = data->Item().Icon();
    name->text = data->Item().Name();
    UpdateLevel();
    UpdateLevelLimit();
    ShowCount();
}

// Shows the level of a specialty maker, because makers with the same name and look can have different levels. Their
// pieces have no level.
void StorageItemSlot::UpdateLevel() {
    // The row is looked up for specialties only, because the RefID of another type belongs to a
    // different table.
    auto maker = data->StorageType == StorageType::Specialty ? Row<Blueprint::Specialty>(data->RefID) : nullptr;
    level->SetActive(maker && maker->Level > 0);
    if (maker) levelValue->text = std::to_string(maker->Level);
}

// Greys out goods that can't be sent, because the recipient's level is too low.
void StorageItemSlot::UpdateLevelLimit() {
    // Outside a parcel the limit is 0 and the resident isn't read at all. For a parcel, goods with
    // a limit of 8 are greyed out if the resident's level is 5, and stay enabled from level 8.
    int limit = data->PackageMode ? Row<Blueprint::Stuff>(data->RefID)->LevLimit : 0;
    isEnableTouch = !data->PackageMode || DataManager::Instance().Resident->Level >= limit;
    background->gray = isEnableTouch ? 0 : 1;
    dim->SetActive(!isEnableTouch);
    if (!isEnableTouch) limitLevel->text = StringUtil::GetUIString("Storage_LevelLimit", std::to_string(limit));
}

void StorageItemSlot::ShowCount() {
    // If 4 pieces make an exchange, 3 are shown against 4 in red and IsExchange is false; the
    // fourth makes it true. Items that need no pieces just show their count.
    const int needed = IsPiece() ? ThemeStore::PiecesPerExchange(data->RefID) : 0;
    data->IsExchange = needed > 0 && data->TotalCount >= needed;
    count->text = needed > 0 ? CountText(data->TotalCount, needed, /*isRed=*/!data->IsExchange)
                             : ToNumberString(data->TotalCount);
}

void StorageItemSlot::HideTooltip() {
    WidgetManager::Instance().Hide(TooltipPropAction::Id);
    WidgetManager::Instance().Hide(TooltipStorageItem::Id);
}

void StorageItemSlot::OnPressItemSlot() {
    // The tooltip of a piece has a button, so it opens on a tap instead and isn't tied to the
    // press.
    if (IsPiece()) return;
    auto tooltip = WidgetManager::Instance().Show<TooltipStorageItem>();
    tooltip->UpdateViewHideCount(data->RefID, background->object, data->StorageType, /*shortCut=*/true);
}

void StorageItemSlot::OnClickItemSlot() {
    if (IsPiece()) {
        auto kind =
            data->StorageType == StorageType::Artifact ? IdentifierType::FieldDeco : IdentifierType::SpecialtyMaker;
        WidgetManager::Instance().Show<TooltipPropAction>()->UpdateView(
            data->RefID, background->object, kind, data->IsExchange);
    }
    // For a parcel, OnClick selects the goods. Greyed goods ignore the tap, though pressing them
    // still shows their tooltip.
    if (isEnableTouch) Call(data->OnClick, data);
}
