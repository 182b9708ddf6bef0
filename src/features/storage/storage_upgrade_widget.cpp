#include "features/storage/storage_upgrade_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/chance_offer.h"
#include "features/storage/storage_fill.h"
#include "features/storage/storage_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "requests/town/material_requests.h"
#include "requests/town/storage_requests.h"
#include "state/data_manager.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(StorageUpgradeWidget, PopupBaseType1, (), (OnClickCrystal, OnClickUpgradeConfirm))

namespace {
struct MissingMaterials { // those of them that crystals can buy
    List<Ref<Orvo::MaterialItem>> goods = New<List<Ref<Orvo::MaterialItem>>>();
    int crystals = 0;
};

Ref<StorageStuffData> TheBarn() { return SiloOrBarn(/*isSeed=*/false); }

MissingMaterials MissingFor(const Blueprint::WareHouse& grade) {
    MissingMaterials missing;
    for (auto& material : MaterialsFor(grade)) {
        auto lack = New<Orvo::MaterialItem>();
        lack->ItemRef = material->ItemRef;
        lack->Count = int16_t(material->Count - TheBarn()->FindItemByRefID(material->ItemRef));
        int price = DataHelper::CalcCrystalOnItemPrice(lack->ItemRef, lack->Count);
        if (price < 1) continue;
        missing.goods.push_back(lack);
        missing.crystals += price;
    }
    return missing;
}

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
    nextStorageRef = NextGradeOf(isSeed);
    title->StringID = isSeed ? "Storage_Upgrade_Silo" : "Storage_Upgrade_Barn";
    emblem->spriteName = isSeed ? "StorageSilo" : "StorageBarn";
    picture->spriteName = isSeed ? "StorageSiloLarge" : "StorageBarnLarge";
    from->text = ToNumberString(Row<Blueprint::WareHouse>(SiloOrBarn(isSeed)->WareHouseRef())->Capacity);
    to->text = ToNumberString(nextStorageRef->Capacity);
    UpdateAllMaterialItems();
    UpdateAvailability();
}

void StorageUpgradeWidget::UpdateAllMaterialItems() {
    TItems needed;
    for (auto& material : MaterialsFor(*nextStorageRef)) needed.Add(TItemType::Stuff, material);
    materials->SetItems(needed);
    for (auto& slot : materials->Views()) {
        auto showMe = slot->Find("ShowMe");
        bool isShort = slot->Item().Owned() < slot->ItemCount;
        showMe->SetActive(isShort && ShortCutHelper::Stuff(slot->ItemRefID, /*onlyTest=*/true));
        showMe->Get<PushButton>()->onClick = [screen = Ptr(this), slot] { screen->OnClickShowMe(slot->object); };
    }
    crystalButton->Set(TItem::Crystals(MissingFor(*nextStorageRef).crystals));
}

void StorageUpgradeWidget::UpdateAvailability() {
    bool isReady = State() == Expanded && !TheBarn()->IsLocked();
    upgradeButton->SetActive(isReady && HasMaterialsFor(*nextStorageRef));
    crystalButton->SetActive(isReady && !MissingFor(*nextStorageRef).goods.empty());
}

// ---- the buttons

void StorageUpgradeWidget::OnClickCrystal() {
    if (!IsExpanded() || !TheBarn()->TryLock()) return;
    UpdateAvailability();
    auto missing = MissingFor(*nextStorageRef);
    auto refill = GOAction<>::New(object)->OnLive([SELF] { ForceUpdateView(); });
    NetworkHelper::SendBarnMaterialItemBuy(missing.goods, missing.crystals)
        ->Unlock(TheBarn())
        ->OnSuccess(object, [SELF] { OnBought(); })
        ->OnUnderflowCrystal(object, [refill] { UIManager::Instance().ShowDiamondShopWidget(refill); })
        ->Then(object, [SELF](std::string) { UpdateAvailability(); });
}

void StorageUpgradeWidget::OnBought() {
    UpdateAllMaterialItems();
    OnClickUpgradeConfirm();
}

void StorageUpgradeWidget::OnClickUpgradeConfirm() {
    auto barn = TheBarn();
    if (!IsExpanded() || !HasMaterialsFor(*nextStorageRef) || !barn->TryLock()) return;
    UpdateAvailability();
    auto onAnswer = GOAction<>::New(object)->OnLive([SELF] { OnClickClose(); })->OnAlways([barn] { barn->Unlock(); });
    auto onSuccess = GOAction<>::New(object)->OnAlways([isSeed = isSeed] {
        ChanceOffer::ForgetHesitations(ChanceActionOf(isSeed));
        WidgetManager::Instance().TryWith<StorageWidget>(
            [=](auto storage) { storage->ShowExpandCompleteView(isSeed); });
    });
    auto send = isSeed ? NetworkHelper::SendSiloCapacityIncrease : NetworkHelper::SendBarnCapacityIncrease;
    send(nextStorageRef->ID, onAnswer, onSuccess);
}

void StorageUpgradeWidget::OnClickShowMe(Ptr<SceneObject> slot) {
    int stuffRefID = slot->Get<TItemView>()->ItemRefID;
    OnClickClose();
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::Stuff(stuffRefID, /*onlyTest=*/false);
}

void StorageUpgradeWidget::OnClickClose() {
    if (!IsExpanded()) return;
    PopupBaseType1::OnClickClose();
    WidgetManager::Instance().TryWith<StorageWidget>([](auto storage) { storage->UpdateItemView(); });
    if (DataManager::Instance().IsInMyTown()) ChanceOffer::CountHesitation(ChanceActionOf(isSeed));
}
