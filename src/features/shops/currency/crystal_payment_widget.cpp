/*
 * Works out which of the needed goods the player lacks, offers them for crystals and continues
 * with the caller's action once they are there. UpdateMissingGoods splits the shortage into goods
 * for the barn and for the silo, and the price, the buttons and the purchases all use its latest
 * result. Each store has its own request, and every success checks again what is missing. Both
 * ways of closing take the handlers out before hiding the popup, so neither can run twice.
 */
#include "features/shops/currency/crystal_payment_widget.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/town/material_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(CrystalPaymentWidget, PopupBaseType1, (), (OnOkClick, ClickAdPaper))

static bool IsNewspaperUnlocked() {
    return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::RoadShopAdvertPaper);
}

static void OpenCrystalShop() { Screens::ShowDiamondShopWidget(); }

void CrystalPaymentWidget::SetNeedGoods(Materials needItems) {
    needGoods = needItems;
    SetDirtyView();
}

TItems CrystalPaymentWidget::UpdateMissingGoods() {
    lackItem = {};
    lackSeed = {};
    TItems shown;
    for (auto& needed : OrEmpty(needGoods)) {
        auto row = Row<Blueprint::Stuff>(needed->ItemRef);
        auto item = TItem::Of(TItemType::Stuff, *needed);
        // Goods without a table row are skipped, so they neither cost anything nor keep the popup
        // open.
        if (!row || item.PlayerHasEnough()) continue;
        auto missing = New<Orvo::MaterialItem>();
        missing->ItemRef = row->ID;
        // If 10 are needed and 7 are owned, 3 are bought and priced, while the grid still gets the
        // item with its full count of 10.
        missing->Count = int16_t(item.count - item.OwnedCount());
        auto& lack = row->Type == Blueprint::StuffType::Silo ? lackSeed : lackItem;
        lack.goods.push_back(missing);
        lack.crystals += DataHelper::CalcCrystalOnItemPrice(row->ID, missing->Count);
        shown.Add(item);
    }
    return shown;
}

int CrystalPaymentWidget::TotalCrystalsToPay() const {
    return overrideCrystalCost != 0 ? overrideCrystalCost : lackItem.crystals + lackSeed.crystals;
}

void CrystalPaymentWidget::OnUpdateView() {
    // Has to run first, because the price and the newspaper button depend on what it finds
    // missing.
    grid->SetItems(UpdateMissingGoods());
    crystalButton->Set(TItem::Crystals(TotalCrystalsToPay()));
    adPaperButton->SetActive(showFLEAMarket && !lackSeed.goods.empty() && IsNewspaperUnlocked());
    buttons->Reposition();
}

void CrystalPaymentWidget::OnOkClick() {
    if (!IsExpanded()) return;
    if (!skipBuyMaterial) {
        // Goods may have arrived since the popup opened, such as those that the player bought in an earlier one.
        const int shownPrice = TotalCrystalsToPay();
        // Everything has arrived by now, so the player pays nothing.
        if (UpdateMissingGoods().empty()) return CloseAndCallOk();
        // The player agreed to the old price, so the new one is shown and needs another tap.
        if (TotalCrystalsToPay() != shownPrice) return ForceUpdateView();
    }
    auto me = DataManager::Instance().MyAvatar;
    // Checks the total before either purchase, so the player isn't left with only half of the
    // goods for lack of crystals.
    if (me->Money->Crystal() < TotalCrystalsToPay()) return OpenCrystalShop();
    if (skipBuyMaterial) return CloseAndCallOk();
    Buy(lackItem, me->Stuff, NetworkHelper::SendBarnMaterialItemBuy);
    Buy(lackSeed, me->Seed, NetworkHelper::SendSiloMaterialItemBuy);
}

void CrystalPaymentWidget::Buy(
    const Lack& lack, Ref<StorageStuffData> store, Ref<NetMessageContext> (*send)(Materials, int)) {
    // The store stays locked until the response, so a second tap can't buy the same goods twice.
    // The two stores have separate locks and don't hold each other up.
    if (lack.goods.empty() || !store->TryLock()) return;
    send(lack.goods, lack.crystals)
        ->Unlock(store)
        ->OnSuccess(object, [SELF] { OnMissingGoodsBought(); })
        ->OnUnderflowCrystal(OpenCrystalShop);
}

// Closes the popup once nothing is missing. The goods for the barn and those for the silo are bought separately.
void CrystalPaymentWidget::OnMissingGoodsBought() {
    if (!IsExpanded()) return; // the player has cancelled in the meantime
    // If both stores lacked something, the first response normally finds the other's goods still
    // missing and only redraws the popup. The second one closes it.
    if (UpdateMissingGoods().empty())
        CloseAndCallOk();
    else
        ForceUpdateView();
}

void CrystalPaymentWidget::CloseAndCallOk() {
    // Taken out before the call, because the handler may show this popup again and set new
    // handlers, which clearing them afterwards would erase.
    auto next = std::exchange(okHandler, nullptr);
    cancelHandler = nullptr;
    Hide(); // closes first, because the handler may show this popup again for other goods
    Call(next);
}

void CrystalPaymentWidget::OnClickClose() { // doesn't call the base function, because this popup is never a GUI view
    // Ignores taps while the popup isn't open, so cancelHandler isn't called after the popup has
    // already been closed.
    if (!IsExpanded()) return;
    auto next = std::exchange(cancelHandler, nullptr);
    okHandler = nullptr;
    Hide();
    Call(next);
}

void CrystalPaymentWidget::ClickAdPaper() {
    // Leaving for the newspaper counts as cancelling, so cancelHandler runs before the other
    // screen opens.
    OnClickClose();
    if (!IsNewspaperUnlocked()) return;
    UIManager::Instance().DeselectObject();
    UIManager::Instance().ChangeToGUIView("AdPaper Widget", GUIViewOption::NoHUD);
}
