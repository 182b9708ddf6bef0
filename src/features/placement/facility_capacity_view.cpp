/*
 * Shows how many facilities are stored against the capacity, and sells more capacity for crystals.
 * Opening the confirmation works out a price from the current capacity and puts it in the price
 * view, and confirming checks that same price before it sends the request. The confirm handler
 * changes no numbers itself: the subscription to Capacity redraws them.
 */
#include "features/placement/facility_capacity_view.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "requests/town/facility_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(FacilityCapacityView, Component, (expandView, price),
    (OnClickExpandFacilityCapacity, OnClickExpandConfirm, OnClickCancelExpand))

using BlueprintStorage::GetConstantInt;

static StorageFacilityData& FacilityStorage() { return *DataManager::Instance().MyAvatar->Facility; }

void FacilityCapacityView::OnEnable() {
    Component::OnEnable();
    FacilityStorage().Capacity.Subscribe(WhileOn(), [this](int32_t) {
        expandView->SetActive(false); // its price is outdated
        UpdateFacilityCapacity();
    });
}

void FacilityCapacityView::UpdateFacilityCapacity() {
    int32_t used = 0, capacity = FacilityStorage().Capacity;
    // Adds up the Count of each entry, not the number of entries: two entries with counts 3 and 1
    // give 4.
    for (auto& [id, item] : FacilityStorage().Items) used += item->Count;
    count->text = Format("{0}/{1}", ToNumberString(used), ToNumberString(capacity));
    add->SetActive(capacity < GetConstantInt(Blueprint::ConstantType::FacilityStorageCapacityMax));
}

void FacilityCapacityView::OnClickExpandFacilityCapacity() {
    using enum Blueprint::ConstantType;
    // Counts units of capacity beyond the default, not purchases. With a first cost of 10, a step
    // of 2 and 5 extra units, the price is 10 + 5 * 2 = 20.
    int32_t bought = FacilityStorage().Capacity - GetConstantInt(FacilityStorageCapacityDefault);
    expandView->SetActive(true);
    price->Set(TItem::Crystals(GetConstantInt(FacilityStorageCapacityIncrementFirstCostCrystal) +
                               bought * GetConstantInt(FacilityStorageCapacityIncrementCostCrystal)));
}

void FacilityCapacityView::OnClickExpandConfirm() {
    auto purchase = LockStorage->FacilityPlace;
    if (!price->CanPay()) return Screens::ShowDiamondShopWidget();
    // Taken only after the payment check, so the detour to the shop leaves no lock held. While a
    // purchase holds the lock, another confirmation ends here without a second request.
    if (!purchase->TryLock()) return;
    expandView->SetActive(false);
    NetworkHelper::SendFacilityStorageCapacityIncrease()->Unlock(purchase);
}
