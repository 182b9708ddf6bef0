/*
 * Sells the clothes and furniture on display in a shop. SetDisplay must come first: it stores the
 * slot and ref from which OnUpdateView looks up the table row. OnUpdateView turns that row into an
 * Offer, and ShowOffer stores and draws it. OnClickBuy then checks and sends that stored offer, so
 * the request carries the price on the screen. Clothes also change the character's look, so
 * TryOnWidget tracks its request until the response arrives, while the furniture screen leaves at
 * once.
 */
#include "features/shops/try_on/display_widgets.h"
#include "characters/players/own_look.h"
#include "core/game/world_scene_data.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/currency/money_shop.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "requests/shops/shop_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/shop_states.h"
#include "world/interiors/shop_display.h"

COMPONENT(TryOnWidget, PopupBaseSlideH, (), (OnClickBuy))
COMPONENT(DisplayFurnitureWidget, PopupBaseSlideH, (), (OnClickBuy))

// ---- the base class

void DisplayPurchaseWidget::SetDisplay(const ShopDisplay& display) {
    slotNo = display.slotNo;
    refId = display.refId;
    isSoldOut = display.sellingState == Orvo::ShopItemState::SoldOut;
}

void DisplayPurchaseWidget::MarkSoldOut(int soldSlotNo) {
    // Redrawing through ShowOffer instead of OnUpdateView leaves a running purchase and the
    // previewed outfit untouched. ShowOffer takes its argument by value, so it can be given the
    // member that it overwrites.
    if (soldSlotNo != slotNo || isSoldOut) return;
    isSoldOut = true;
    ShowOffer(offer);
}

void DisplayPurchaseWidget::ShowOffer(Offer shown) {
    offer = shown;
    int owned = offer.item.OwnedCount();
    // Being sold out takes precedence over the level limit. With a limit of 15, a player at level
    // 12 sees a gray icon and the required level, but if the goods are sold out, they see only the
    // sold-out mark.
    bool isLocked = !isSoldOut && DataManager::Instance().MyAvatar->Level < offer.levLimit;
    itemName->text = offer.item.Name();
    icon->texture = offer.item.Icon();
    icon->gray = isLocked ? 1 : 0;
    soldOut->SetActive(isSoldOut);
    price->Set(offer.price);
    have->SetActive(owned > 0);
    have->text = StringUtil::GetUIString("Npc_Possessing", ToNumberString(owned));
    level->object->Parent()->SetActive(isLocked);
    level->text = StringUtil::GetLevel(offer.levLimit);
    // Owning some blocks the purchase only for goods marked isOneEnough. For other goods the owned
    // count is shown, and the player can buy more.
    bool hasEnough = offer.isOneEnough && owned > 0;
    if (hasEnough) question->text = StringUtil::GetUIString("Display_OneIsEnough");
    btnBuy->Get<TButtonEnabler>()->enableButton = !isSoldOut && !isLocked && !hasEnough;
    // This is stored as a function, so the balance is read when the button asks, not when the
    // offer is drawn. Confirmation is wanted only for crystals that the player can really pay;
    // without enough of them, OnClickBuy leads to the money shop instead.
    auto asks = [price = offer.price] { return price.type == TItemType::Crystal && price.PlayerHasEnough(); };
    btnBuy->Get<TDoubleClickButton>()->shouldConfirmOnClick = asks;
}

// Gives the currency names used in the purchase request. Anything other than crystals and hearts
// becomes "coin".
static std::string PublishersNameOfMoney(TItemType money) {
    return money == TItemType::Crystal ? "dia" : money == TItemType::Heart ? "heart" : "coin";
}

// Builds the request from the offer last stored by ShowOffer, so an offer must have been shown
// before. Callers that chain callbacks must check for null first.
Ref<NetMessageContext> DisplayPurchaseWidget::SendBuy(const std::string& itemType) const {
    auto shop = CurrentShop();
    if (!shop) return nullptr;
    return NetworkHelper::SendShopItemBuy({
        .shopNo = int32_t(shop->BuildingId.No),
        .slotNo = slotNo,
        .itemRef = refId,
        .itemType = itemType,
        .currencyType = PublishersNameOfMoney(offer.price.type),
        .currencyCount = offer.price.count,
    });
}

// ---- clothes

const char* TryOnWidget::WhyItDoesNotFit(int32_t equipmentRef) {
    using enum Blueprint::Gender;
    auto piece = Row<Blueprint::Equipment>(equipmentRef);
    auto mine = DataManager::Instance().MyAvatar->Appearence->Gender;
    // An unknown ref counts as fitting here; OnUpdateView deals with a missing row by leaving the
    // screen.
    if (!piece || piece->Gender == mine) return nullptr;
    // A piece whose gender is neither Male nor Female fits everyone, so it gives null as well.
    return piece->Gender == Male ? "Alert_ItemForMan" : piece->Gender == Female ? "Alert_ItemForWoman" : nullptr;
}

void TryOnWidget::OnUpdateView() {
    // A screen that is shown again starts without a pending purchase; otherwise OnClickBuy would
    // ignore clicks and OnBeginShrink would keep the preview on.
    isBuying = false;
    auto piece = Row<Blueprint::Equipment>(refId);
    if (!piece) return UIManager::Instance().ChangeToBasicState();

    // The first price that isn't zero wins, in the order hearts, crystals, coins. A row with 0
    // hearts, 20 crystals and 900 coins costs 20 crystals. Furniture checks crystals before
    // hearts.
    ShowOffer({
        .item = {TItemType::Equipment, refId, 1},
        .price = piece->DisplayShopHeart     ? TItem::Hearts(piece->DisplayShopHeart)
                 : piece->DisplayShopCrystal ? TItem::Crystals(piece->DisplayShopCrystal)
                                             : TItem::Coins(piece->DisplayShopCoin),
        .levLimit = piece->LevLimit,
    });
    if (offer.item.OwnedCount() == 0) OwnLook::PreviewWith(piece);
}

void TryOnWidget::OnBeginShrink() {
    // Once a purchase is sent, closing must not undo the look, because the response decides
    // whether the clothes stay on.
    if (!isBuying) OwnLook::Restore();
}

void TryOnWidget::OnClickBuy() {
    if (!IsExpanded() || isBuying) return;
    if (!price->CanPay()) {
        // Closing happens while isBuying is still false, so OnBeginShrink takes the previewed
        // clothes off before the money shop opens.
        OnClickClose();
        return ShowMoneyShop(offer.price.type);
    }
    auto request = SendBuy("equipment");
    if (!request) return;
    // Set only once a request exists. If it were set earlier, a null request would leave the
    // button dead, with no response to clear the flag.
    isBuying = true;
    // The ref is captured by value, so the bought piece can be put on without reading this screen.
    // On failure the flag is cleared, which lets a later close restore the old look.
    request->OnSuccess([bought = refId] { NetworkHelper::SendOutfitAdd(bought); })
        ->OnFailure(object, [SELF] { isBuying = false; })
        ->OnFailure(&OwnLook::RestoreUnlessTryingOn) // the player may have closed this screen
        ->Then(object, [SELF] { OnClickClose(); });
}

// ---- furniture

void DisplayFurnitureWidget::OnUpdateView() {
    using enum Blueprint::FurnitureType;
    auto piece = Row<Blueprint::Furniture>(refId);
    if (!piece) return UIManager::Instance().ChangeToBasicState();
    ShowOffer({
        .item = {TItemType::Furniture, refId, 1},
        .price = piece->DisplayShopCrystal ? TItem::Crystals(piece->DisplayShopCrystal)
                 : piece->DisplayShopHeart ? TItem::Hearts(piece->DisplayShopHeart)
                                           : TItem::Coins(piece->DisplayShopCoin),
        .levLimit = piece->LevLimit,
        .isOneEnough = piece->Type == Wallpaper || piece->Type == Linoleum || piece->Type == Partition,
    });
    points->text = "+" + ToNumberString(piece->InteriorPoint);
}

void DisplayFurnitureWidget::OnClickBuy() {
    if (!IsExpanded()) return;
    if (!price->CanPay()) {
        // The state is looked up on each call rather than kept, because it can change while the
        // money shop is open. The result is null once another state is active.
        auto display = [] { return As<UIStateDisplayFurniture>(UIManager::Instance().GetUIStateBase()); };
        ShowMoneyShop(offer.price.type, GOAction<>::New(object)->OnLive([display] {
            if (auto state = display()) state->ShowApplyDisplyItem();
        }));
        // The displayed piece is removed only if the money shop really opened and the furniture
        // state is still current. The callback above applies it again.
        if (display() && WidgetManager::Instance().IsActive(MultiShopWidget::Id)) display()->RemoveInterior();
        return;
    }
    SendBuy("furniture");
    // The state changes without waiting for a response, whether or not SendBuy sent anything.
    UIManager::Instance().ChangeToBasicState();
}
