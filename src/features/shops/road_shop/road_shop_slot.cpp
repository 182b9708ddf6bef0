/*
 * Draws one cell of a roadside stall and turns taps on it into screens or requests. UpdateData
 * stores the cell's content and UpdateView picks the view for it. Both kinds of offer go through
 * ShowThing, which sets a common starting look that the caller then adjusts, with the level lock
 * applied last. Purchases and collections first take the stall lock through the parent screen and
 * pass it on to the request for release, so a second one can't start meanwhile. Nothing here marks
 * goods as sold after a request; the cell changes when the screen hands it new data.
 */
#include "features/shops/road_shop/road_shop_slot.h"
#include "core/config/game_config.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/shops/currency/money_shop.h"
#include "features/shops/road_shop/road_shop_item_widget.h"
#include "features/shops/road_shop/road_shop_widget.h"
#include "net/net_message_context.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/road_shop.h"
#include "protocol/specialty.h"
#include "requests/shops/road_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RoadShopSlot, Component, (), (OnClickSlot, OnClickThing, OnClickBuy, OnClickInfo))

using Blueprint::ConstantType;
using Orvo::NpcTownRoadShopItemMoneyType;
using Orvo::NpcTownRoadShopItemState;
using Orvo::RoadShopItemState;

// A trade is addressed to one player, whose ID is in TraderId. This is true only for that player,
// so it is false for the stall's owner looking at their own trade.
static bool IsMine(const Orvo::RoadShopItem& trade) { return IsMe(trade.TraderId()); }

Ptr<RoadShopWidget> RoadShopSlot::Screen() const { return object->GetInParents<RoadShopWidget>(); }

Vec2 RoadShopSlot::PointOnScreen() const { return GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition()); }

// ---- what it shows

void RoadShopSlot::UpdateData(RaodShopCellData data) {
    cellData = std::move(data);
    UpdateView();
}

// Exactly one of the four views is active: an add-slot cell doesn't count as empty, and an empty
// slot invites the owner to add goods but shows visitors a plain view.
void RoadShopSlot::UpdateView() {
    bool isEmpty = !cellData.AddSlotCell && !cellData.RoadShopItem && !cellData.NpcRoadShopItem;
    bool isAtHome = DataManager::Instance().IsInMyTown();
    saleView->SetActive(!isEmpty && !cellData.AddSlotCell);
    addSlotView->SetActive(cellData.AddSlotCell);
    addItemView->SetActive(isEmpty && isAtHome);
    emptyView->SetActive(isEmpty && !isAtHome);
    if (cellData.AddSlotCell)
        SetAddSlot();
    else if (cellData.RoadShopItem)
        SetShopItem(*cellData.RoadShopItem);
    else if (cellData.NpcRoadShopItem)
        SetNpcShopItem(*cellData.NpcRoadShopItem);
}

void RoadShopSlot::SetAddSlot() {
    // The price rises by a fixed step for each slot bought beyond the default capacity. With a
    // first cost of 10 and a step of 5, a stall with 2 extra slots asks 10 + 2 * 5 = 20 for the
    // next. RoadShop must exist here, which holds because Cells adds this cell only if it does.
    int bought = DataManager::Instance().Town->RoadShop->Capacity -
                 BlueprintStorage::GetConstantInt(ConstantType::RoadShopCapacityDefault);
    slotPrice->Set(
        TItem::Crystals(BlueprintStorage::GetConstantInt(ConstantType::RoadShopCapacityIncrementFirstCostCrystal) +
                        bought * BlueprintStorage::GetConstantInt(ConstantType::RoadShopCapacityIncrementCostCrystal)));
}

// Must run before the rest of SetShopItem and SetNpcShopItem: it clears the lock and the state
// mark left by the cell's previous content, and they override the name and the visibility of the
// price.
void RoadShopSlot::ShowThing(TItem item, TItem price, bool isSold) {
    thing->SetActive(!isSold);
    thing->SetItem(item);
    name->text = item.Name();
    buyer->SetActive(isSold);
    lockView->SetActive(false);
    priceButton->isCost = !DataManager::Instance().IsInMyTown() && !isSold;
    priceButton->Set(price);
    state->Set(StateMarks::State::Plain);
    const bool isForCrystals = price.type == TItemType::Crystal && price.count > 0;
    // Only goods for crystals that the player can afford ask for confirmation. If crystals are
    // short, the tap goes on to OnClickBuy, which opens the money shop. The balance is read when
    // the button asks, not when the cell is drawn.
    buyButton->Get<TDoubleClickButton>()->shouldConfirmOnClick = [=] {
        return isForCrystals && price.PlayerHasEnough();
    };
    TDoubleClickButton::ForceDisable(buyButton);
}

void RoadShopSlot::SetShopItem(const Orvo::RoadShopItem& offer) {
    bool isAtHome = DataManager::Instance().IsInMyTown(), isSold = offer.SellingState == RoadShopItemState::SoldOut;
    // At home, a trade that the player has offered counts as one for others, because its TraderId
    // is the other player's.
    bool isTrade = offer.TraderId() != 0, isForOthers = isTrade && !IsMine(offer);
    ShowThing({TItemType::Stuff, offer.StuffRef, offer.Count}, TItem::Coins(offer.Price), isSold);
    priceButton->SetActive(!isTrade);
    trade->SetActive(isTrade && !isSold);
    advert->SetActive(offer.AdvertState == Orvo::RoadShopItemAdvertState::Advert);
    buyButton->SetActive(!isSold && !isAtHome && !isForOthers);
    buyLabel->text = StringUtil::GetUIString(isTrade ? "RoadShop_Trade" : "RoadShop_Buy");
    // This condition is the exact opposite of the one for buyButton, so the label and the button
    // never show together. Change both or neither.
    onSaleLabel->SetActive(isSold || isAtHome || isForOthers);
    // The first match wins, so being sold outranks being a trade: a sold trade reads "Collect" at
    // home and "Sold" elsewhere, and only an unsold one reads "Trade".
    onSaleLabel->text = StringUtil::GetUIString(isSold && isAtHome ? "RoadShop_Collect"
                                                : isSold           ? "RoadShop_Sold"
                                                : isForOthers      ? "RoadShop_Trade"
                                                                   : "RoadShop_OnSale");
    if (isForOthers && !isSold) name->text = offer.Nickname;
    if (isSold) ShowBuyer(offer);
    if (isSold && isAtHome) state->Set(StateMarks::State::Ready);
    auto goods = Row<Blueprint::Stuff>(offer.StuffRef);
    // Comes last because SetLock hides the price, trade and buy views that the lines above may
    // have turned on. Sold goods are never locked, so the owner can still collect.
    if (!isSold && goods) SetLock(goods->LevLimit);
}

// Shows who has bought the goods: a player, or Hazel, an NPC who comes by now and then.
void RoadShopSlot::ShowBuyer(const Orvo::RoadShopItem& offer) {
    // A sold offer with a buyer ID of 0 went to the NPC, not to a player.
    if (offer.BuyerId() != 0) {
        buyer->SetHead(offer.BuyerId(), offer.BuyerInfo->Head);
        name->text = offer.Nickname;
    } else if (auto npc = Row<Blueprint::Npc>(GameConfig::Contents::NpcRefID_Tent)) {
        buyer->SetPicture(ResourceHelper::GetNpcIconTexture(npc->Name));
        name->text = L10N(npc)->ExtName;
    }
}

static TItem ThingOf(const Orvo::NpcTownRoadShopItem& offer) {
    TItemType type = TItemType::None;
    // The two enums are matched by the names of their values, not by their numbers, so renaming a
    // value in one requires the same change in the other.
    Parse(Name(offer.ItemType), type);
    return {type, offer.ItemRef, offer.ItemCount};
}

template<class R> static int LevelOfRow(int32_t ref) {
    auto row = Row<R>(ref);
    return row ? row->LevLimit : 0;
}

// Gives 0 for a missing row and for types without a level limit, which SetLock takes as no lock.
static int LevelOf(TItem thing) {
    switch (thing.type) {
    case TItemType::Stuff: return LevelOfRow<Blueprint::Stuff>(thing.itemRef);
    case TItemType::Equipment: return LevelOfRow<Blueprint::Equipment>(thing.itemRef);
    case TItemType::Furniture: return LevelOfRow<Blueprint::Furniture>(thing.itemRef);
    case TItemType::Artifact: return LevelOfRow<Blueprint::Artifact>(thing.itemRef);
    case TItemType::Specialty: return LevelOfRow<Blueprint::Specialty>(thing.itemRef);
    case TItemType::Ticket: return LevelOfRow<Blueprint::Ticket>(thing.itemRef);
    default: return 0;
    }
}

void RoadShopSlot::SetNpcShopItem(const Orvo::NpcTownRoadShopItem& offer) {
    bool isSold = offer.SellingState == NpcTownRoadShopItemState::SoldOut;
    bool isForCoins = offer.MoneyType == NpcTownRoadShopItemMoneyType::Coin;
    ShowThing(ThingOf(offer), isForCoins ? TItem::Coins(offer.Price) : TItem::Crystals(offer.Price), isSold);
    priceButton->SetActive(true);
    trade->SetActive(false);
    advert->SetActive(false);
    buyButton->SetActive(!isSold);
    buyLabel->text = StringUtil::GetUIString("RoadShop_Buy");
    onSaleLabel->SetActive(isSold);
    onSaleLabel->text = StringUtil::GetUIString("RoadShop_Sold");
    if (isSold) {
        // A sold NPC offer is presented as bought by the local player, so the portrait is their
        // own and the name is blank.
        buyer->SetHead(DataManager::Instance().MyAvatarID, nullptr);
        name->text = "";
    } else
        SetLock(LevelOf(ThingOf(offer)));
}

void RoadShopSlot::SetLock(int itemLevel) { // shows the required level instead of the price
    // Reaching the level is enough: goods of level 12 are locked at level 11 and open at 12. This
    // return doesn't hide an old lock; it relies on ShowThing having done so.
    if (DataManager::Instance().MyAvatar->Level >= itemLevel) return;
    lockView->SetActive(true);
    level->text = StringUtil::GetLevel(itemLevel);
    priceButton->SetActive(false);
    trade->SetActive(false);
    buyButton->SetActive(false);
}

// ---- taps

void RoadShopSlot::OnClickSlot() {
    // Must be tested first. An add-slot cell holds no offer, so further down it would pass for an
    // empty slot and open the sell screen.
    if (cellData.AddSlotCell) return Screen()->AddSlotClicked();
    if (!DataManager::Instance().IsInMyTown()) return OnClickInfo();
    auto offer = cellData.RoadShopItem;
    if (!offer) return Screen()->AddItemClicked(cellData.SlotNo);
    if (offer->SellingState == RoadShopItemState::SoldOut) return Collect();
    WidgetManager::Instance().Show<RoadShopItemWidget>([=](auto screen) { screen->shopItem = offer; });
}

void RoadShopSlot::OnClickThing() {
    if (!thing->Get<TItemTooltip>()->HasShownTooltip()) OnClickSlot();
}

void RoadShopSlot::Collect() {
    if (!Screen()->TryLock()) return;
    auto offer = cellData.RoadShopItem;
    // A sold trade pays in goods and a sale in coins, and each has its own request with the same
    // signature.
    auto send = offer->TraderId() != 0 ? NetworkHelper::SendRoadShopItemTradeCollect
                                       : NetworkHelper::SendRoadShopItemIncomeCollect;
    send(offer, PointOnScreen())->Unlock(LockStorage->Stall);
}

void RoadShopSlot::OnClickInfo() {
    auto& data = DataManager::Instance();
    auto offer = cellData.RoadShopItem;
    // Leaves out sales to the NPC, whose buyer ID is 0, and the player's own purchases. NPC stalls
    // never get past the check for an offer.
    if (data.IsInMyTown() || !offer || offer->BuyerId() == 0 || offer->BuyerId() == data.MyAvatarID) return;
    WidgetManager::Instance().ShowAvatarInfo(
        offer->BuyerId(), /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
}

void RoadShopSlot::OnClickBuy() {
    auto offer = cellData.RoadShopItem;
    // Trades never reach the purchase code below. The addressed player gets the screen for the
    // offer, and for anyone else the tap is ignored.
    if (offer && offer->TraderId() != 0) {
        if (IsMine(*offer))
            WidgetManager::Instance().Show<RoadShopItemWidget>([=](auto screen) { screen->shopItem = offer; });
        return;
    }
    // Checked before the lock is taken, so the stall isn't left locked while the player is in the
    // money shop.
    if (!priceButton->CanPay()) {
        auto showAgain = GOAction<>::New(object)->OnLive([SELF] { Screen()->ResetLayout(/*keepPos=*/false); });
        return ShowMoneyShop(priceButton->Price().type, showAgain);
    }
    if (offer)
        Buy(*offer);
    else
        Buy(*cellData.NpcRoadShopItem);
}

static Action<> ShopOpener(TItemType money) {
    return [=] { ShowMoneyShop(money); };
}

void RoadShopSlot::Buy(const Orvo::RoadShopItem& offer) {
    auto goods = Row<Blueprint::Stuff>(offer.StuffRef);
    // The row is looked up before locking. If the lock came first, a missing row would return with
    // the lock held and no request to release it.
    if (!goods || !Screen()->TryLock()) return;
    NetworkHelper::Purchase purchase{
        .slotNo = offer.SlotNo,
        .from = PointOnScreen(),
        .stuffType = goods->Type,
        .onLackOfMoney = ShopOpener(TItemType::Coin),
    };
    NetworkHelper::SendRoadShopItemBuy(purchase)->Unlock(LockStorage->Stall);
}

void RoadShopSlot::Buy(const Orvo::NpcTownRoadShopItem& offer) {
    if (!Screen()->TryLock()) return;
    // Only Stuff has a StuffType; other kinds of goods send the default value.
    auto goods =
        offer.ItemType == Orvo::NpcTownRoadShopItemType::Stuff ? Row<Blueprint::Stuff>(offer.ItemRef) : nullptr;
    NetworkHelper::Purchase purchase{
        .slotNo = offer.SlotNo,
        .from = PointOnScreen(),
        .stuffType = goods ? goods->Type : Blueprint::StuffType{},
        .onLackOfMoney = ShopOpener(priceButton->Price().type),
    };
    NetworkHelper::SendNpcRoadShopItemBuy(purchase)->Unlock(LockStorage->Stall);
}
