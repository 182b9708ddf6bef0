/*
 * Lets the player choose how many of the selected goods go into a parcel. Show binds the panel to
 * a cell; from then on SetCount stores each new count in that cell and refreshes the label and
 * buttons, so the click handlers need a cell to have been shown.
 */
#include "features/storage/package_item_choice.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(PackageItemChoice, Component, (), (OnClickPlusPackageItem, OnClickMinusPackageItem))

void PackageItemChoice::Show(Ref<StorageCellData> cell) {
    chosen = cell;
    description->SetActive(!chosen);
    item->SetActive(bool(chosen));
    if (!chosen) return;
    slot->SetItem(TItemType::Stuff, chosen->RefID, /*count=*/1);
    select->SetActive(!chosen->IsLock);
    // Goods that already have a count keep it when they are shown again. A count of 0 is replaced
    // by the highest possible one.
    SetCount(chosen->UsedCount > 0 ? chosen->UsedCount : MaxCount());
}

int PackageItemChoice::MaxCount() const {
    return std::min(chosen->TotalCount, BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PackageItemCountMax));
}

void PackageItemChoice::SetCount(int wanted) {
    // The limit is the smaller of the stock and the table's constant. With a limit of 10, a wanted
    // 11 becomes 10 and -1 becomes 0.
    chosen->UsedCount = std::clamp(wanted, 0, MaxCount());
    count->text = ToNumberString(chosen->UsedCount);
    plus->enableButton = chosen->UsedCount < MaxCount();
    minus->enableButton = chosen->UsedCount > 0;
    select->enableButton = chosen->UsedCount > 0;
}
