/*
 * Shows what the next grade of a store costs and carries out the upgrade. There are two requests:
 * one buys the missing materials with crystals, and its success leads straight into the other,
 * which raises the capacity. Both hold the barn's lock while they are pending, and
 * UpdateAvailability hides the buttons meanwhile. OnUpdateView sets nextStorageRef, on which the
 * other methods rely.
 */
#include "features/storage/storage_upgrade_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/chance_offer.h"
#include "features/storage/storage_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "requests/town/material_requests.h"
#include "requests/town/storage_requests.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(StorageUpgradeWidget, PopupBaseType1, (), (OnClickCrystal, OnClickUpgradeConfirm))

namespace {
// The barn's lock also guards upgrades of the silo. StorageWidget checks the same lock before it
// opens this popup.
Ref<StorageStuffData> TheBarn() { return SiloOrBarn(/*isSeed=*/false); }

Shortfall MissingFor(const Blueprint::WareHouse& grade) { return Shortfall::Of(MaterialsOf(grade)); }

Blueprint::ChanceShopAction ChanceActionOf(bool isSeed) {
    using enum Blueprint::ChanceShopAction;
    return isSeed ? SiloCapacityIncrease : BarnCapacityIncrease;
}
}

// ---- the view

void StorageUpgradeWidget::OnSetupView() {
    UseBackscreen([SELF] { Hide(); });
}

void StorageUpgradeWidget::OnUpdateView() {
    nextStorageRef = NextStoreGrade(isSeed);
    title->StringID = isSeed ? "Storage_Upgrade_Silo" : "Storage_Upgrade_Barn";
    emblem->spriteName = isSeed ? "StorageSilo" : "StorageBarn";
    picture->spriteName = isSeed ? "StorageSiloLarge" : "StorageBarnLarge";
    from->text = ToNumberString(Row<Blueprint::WareHouse>(SiloOrBarn(isSeed)->WareHouseRef())->Capacity);
    to->text = ToNumberString(nextStorageRef->Capacity);
    UpdateAllMaterialItems();
    UpdateAvailability();
}

void StorageUpgradeWidget::UpdateAllMaterialItems() {
    materials->Show(MaterialsOf(*nextStorageRef));
    crystalButton->Set(TItem::Crystals(MissingFor(*nextStorageRef).CrystalPrice()));
}

void StorageUpgradeWidget::UpdateAvailability() {
    // The buttons stay hidden while the popup is still opening. OnEndExpand calls this method
    // again to bring them in.
    bool isReady = State() == Expanded && !TheBarn()->IsLocked();
    // The upgrade button needs all the materials, the crystal button at least one missing material
    // that can be bought. If the missing ones can't be bought, neither button appears.
    upgradeButton->SetActive(isReady && HasMaterialsFor(*nextStorageRef));
    crystalButton->SetActive(isReady && !MissingFor(*nextStorageRef).BuyableMaterials().empty());
}

// ---- the buttons

void StorageUpgradeWidget::OnClickCrystal() {
    if (!IsExpanded() || !TheBarn()->TryLock()) return;
    UpdateAvailability();
    // Computed once, so that the materials ordered and the price sent with them belong together.
    auto missing = MissingFor(*nextStorageRef);
    // After a visit to the crystal shop the view is built again, but only if this popup still
    // exists.
    auto refill = GOAction<>::New(object)->OnLive([SELF] { ForceUpdateView(); });
    // The lock must be free by the time OnMaterialsBought runs, because OnClickUpgradeConfirm
    // takes it again. With the lock still held, the upgrade would silently not start.
    NetworkHelper::SendBarnMaterialItemBuy(missing.BuyableMaterials(), missing.CrystalPrice())
        ->Unlock(TheBarn())
        ->OnSuccess(object, [SELF] { OnMaterialsBought(); })
        ->OnUnderflowCrystal(object, [refill] { Screens::ShowDiamondShopWidget(refill); })
        ->Then(object, [SELF] { UpdateAvailability(); });
}

void StorageUpgradeWidget::OnMaterialsBought() {
    UpdateAllMaterialItems();
    // The confirmation repeats its own checks, so if materials are still lacking after the
    // purchase, nothing is sent.
    OnClickUpgradeConfirm();
}

void StorageUpgradeWidget::OnClickUpgradeConfirm() {
    auto barn = TheBarn();
    // TryLock comes last on purpose: if an earlier check failed after the lock was taken, no
    // request would follow to release it.
    if (!IsExpanded() || !HasMaterialsFor(*nextStorageRef) || !barn->TryLock()) return;
    UpdateAvailability();
    // Copies isSeed and isn't bound to this popup's object, unlike the closing step below. The
    // celebration therefore doesn't depend on the popup being alive when the answer arrives.
    auto onSuccess = [isSeed = isSeed] {
        ChanceOffer::ResetHesitations(ChanceActionOf(isSeed));
        WidgetManager::Instance().TryWith<StorageWidget>(
            [=](auto storage) { storage->ShowExpandCompleteView(isSeed); });
    };
    auto send = isSeed ? NetworkHelper::SendSiloCapacityIncrease : NetworkHelper::SendBarnCapacityIncrease;
    send(nextStorageRef->ID)->Unlock(barn)->OnSuccess(onSuccess)->Then(object, [SELF] { OnClickClose(); });
}

void StorageUpgradeWidget::OnClickClose() {
    // Taps that come before the popup is fully open are ignored, and so aren't recorded as
    // hesitations.
    if (!IsExpanded()) return;
    PopupBaseType1::OnClickClose();
    // The storage screen behind shows the same stock and capacity, which a purchase or an upgrade
    // may have changed.
    WidgetManager::Instance().TryWith<StorageWidget>([](auto storage) { storage->UpdateItemView(); });
    // An upgrade also closes the screen. This then counts as the first hesitation before the next offer.
    if (DataManager::Instance().IsInMyTown()) ChanceOffer::RecordHesitation(ChanceActionOf(isSeed));
}
