/*
 * Runs the popup for a single stall offer, which is either a sale or, if it names a trader, a
 * trade. OnUpdateView picks the matching half of the popup. While it is open, changes of the stall
 * go through CloseIfOfferGone, which closes the popup or refreshes the advert buttons. Advertising
 * leaves the popup open under its request lock, while accepting or taking back sends the request
 * and hides the popup without waiting for the response.
 */
#include "features/shops/road_shop/road_shop_item_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/road_shop/road_shop_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/road_shop.h"
#include "requests/shops/road_shop_requests.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RoadShopItemWidget, PopupBaseType1, (), (OnClickOk, DumpItem, AcceptItem))

static void OfferCrystals() { Screens::ShowDiamondShopWidget(); }

void RoadShopItemWidget::OnSetupView() {
    UseBackscreen();
    DataManager::Instance().Town->RoadShopUpdatedAt.Subscribe(this, [this](DateTime) { CloseIfOfferGone(); });
}

void RoadShopItemWidget::OnUpdateView() {
    if (!shopItem) return;
    bool isTrade = shopItem->TraderId() != 0;
    sellView->SetActive(!isTrade);
    tradeView->SetActive(isTrade);
    isTrade ? ShowTrade() : ShowSale();
}

void RoadShopItemWidget::CloseIfOfferGone() {
    if (!shopItem || !IsExpanded() || CloseIfSoldOut()) return;
    auto& stall = DataManager::Instance().Town->RoadShop;
    // The offer in the slot has to be the one shown here, so the popup also closes if the slot now
    // holds another offer.
    if (FindBy(stall->RoadShopItemList, &Orvo::RoadShopItem::SlotNo, shopItem->SlotNo) == shopItem) return SetAdState();
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_GoneMeanwhile"); // the owner has taken it back
    Hide();
}

// ---- a sale

void RoadShopItemWidget::ShowSale() {
    goods->SetItem({TItemType::Stuff, shopItem->StuffRef, shopItem->Count});
    price->Set(TItem::Coins(shopItem->Price));
    dumpCost->Set(
        TItem::Crystals(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::RoadShopItemDeleteCostCrystal)));
    SetAdState();
}

void RoadShopItemWidget::SetAdState() {
    if (!shopItem || shopItem->TraderId() != 0) return;
    bool isAdvertised = shopItem->AdvertState == Orvo::RoadShopItemAdvertState::Advert;
    advertised->SetActive(isAdvertised);
    // A sale that isn't advertised shows either the button or the countdown. The end of the
    // countdown brings the button back through this method, while a paid skip requests the advert
    // at once.
    advertise->SetActive(!isAdvertised && AdvertWait::IsOver());
    if (isAdvertised)
        wait->SetActive(false);
    else
        wait->Show(/*onOver=*/[SELF] { SetAdState(); }, /*onSkipped=*/[SELF] { RequestItemAdvert(); });
}

bool RoadShopItemWidget::CloseIfSoldOut() {
    if (shopItem->SellingState != Orvo::RoadShopItemState::SoldOut) return false;
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "RoadShop_Alert_SoldOut");
    Hide();
    return true;
}

void RoadShopItemWidget::OnClickOk() {
    if (IsExpanded() && !CloseIfSoldOut()) RequestItemAdvert();
}

void RoadShopItemWidget::RequestItemAdvert() {
    if (shopItem->AdvertState == Orvo::RoadShopItemAdvertState::Advert || !requests->TryLock()) return;
    NetworkHelper::SendRoadShopItemAdvert(shopItem->SlotNo)->Unlock(requests);
}

// ---- a trade

// What the player gives is on the left, and what they get is on the right.
void RoadShopItemWidget::ShowTrade() {
    const TItem offered{TItemType::Stuff, shopItem->StuffRef, shopItem->Count};
    const TItem inReturn{TItemType::Stuff, shopItem->TradeItemRef, shopItem->TradeItemCount};
    // A trade that asks for nothing is a present: only one side is shown, and it can be accepted
    // without a check of the player's goods.
    bool isAtHome = DataManager::Instance().IsInMyTown(), isPresent = shopItem->TradeItemRef == 0;
    auto show = [](Ptr<TItemView> slot, TItem item) {
        slot->SetActive(item.itemRef != 0);
        if (item.itemRef != 0) slot->SetItem(item);
    };
    // For 2 bread against 3 eggs, the owner sees bread on the left and eggs on the right, and the
    // visitor sees the reverse. A visitor with 2 eggs can't accept.
    show(given, isAtHome ? offered : inReturn);
    show(wanted, isAtHome ? inReturn : offered);
    arrow->SetActive(!isPresent);
    givenNeed->SetActive(!isAtHome && !isPresent);
    if (!isAtHome && !isPresent) givenNeed->Get<NeedView>()->Set(inReturn);
    takeBack->SetActive(isAtHome);
    accept->SetActive(!isAtHome);
    accept->enableButton = isPresent || inReturn.PlayerHasEnough();
}

void RoadShopItemWidget::AcceptItem() {
    if (!IsExpanded()) return;
    auto inReturn = New<Orvo::MaterialItem>();
    inReturn->ItemRef = shopItem->TradeItemRef;
    inReturn->Count = shopItem->TradeItemCount;
    WidgetManager::Instance().CropSeedConfirm({inReturn}, [SELF] { SendAcceptance(); });
}

void RoadShopItemWidget::SendAcceptance() {
    auto goodsRow = Row<Blueprint::Stuff>(shopItem->StuffRef);
    auto stall = WidgetManager::Instance().Get<RoadShopWidget>();
    // The popup may have closed while the confirmation was open. The stall's lock is tried last,
    // so that no other failed check leaves it held.
    if (!IsExpanded() || !goodsRow || (stall && !stall->TryLock())) return;
    bool isTrade = IsMe(shopItem->TraderId());
    auto send = isTrade ? NetworkHelper::SendRoadShopItemTradeBuy : NetworkHelper::SendRoadShopItemBuy;
    auto request = send({
        .slotNo = shopItem->SlotNo,
        .from = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition()),
        .stuffType = goodsRow->Type,
        .onLackOfMoney = OfferCrystals,
    });
    if (stall) request->Unlock(LockStorage->Stall);
    Hide();
}

// ---- taking back

void RoadShopItemWidget::DumpItem() {
    if (!IsExpanded() || CloseIfSoldOut()) return;
    bool isTrade = shopItem->TraderId() != 0;
    // Only a sale costs crystals to take back. ShowTrade doesn't set dumpCost, so its price must
    // not be tested for a trade.
    if (!isTrade && !dumpCost->CanPay()) return OfferCrystals();
    auto send = isTrade ? NetworkHelper::SendRoadShopItemTradeRemove : NetworkHelper::SendRoadShopItemRemove;
    send(shopItem, OfferCrystals);
    Hide();
}
