#pragma once
#include "features/shops/road_shop/advert_wait.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows one offer in the stall. The stall's owner can advertise it or take it back. The player for whom a trade is
// meant can accept it.
class RoadShopItemWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RoadShopItem Widget";
    Ref<Orvo::RoadShopItem> shopItem; // set by the code that opens the popup

    void OnClickOk(); // advertises the offer
    void DumpItem();
    void AcceptItem();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void CloseIfOfferGone(); // called when anyone changes the stall
    void ShowSale();
    void ShowTrade();
    void SetAdState();
    void RequestItemAdvert();
    bool CloseIfSoldOut();
    void SendAcceptance();

    Child<SceneObject> sellView{"Child/Sell"}, tradeView{"Child/Trade"};
    Child<TItemView> goods{"Child/Sell/Item"};
    Child<PriceView> price{"Child/Sell/Price"}, dumpCost{"Child/Sell/Trash"};
    Child<SceneObject> advertise{"Child/Sell/AD"}, advertised{"Child/Sell/Advertised"};
    Child<AdvertWait> wait{"Child/Sell/ADTime"};
    Child<TItemView> given{"Child/Trade/Goods/Sell"}, wanted{"Child/Trade/Goods/Buy"};
    Child<SceneObject> givenNeed{"Child/Trade/Goods/Sell/Need"}, arrow{"Child/Trade/Goods/Arrow"};
    Child<SceneObject> takeBack{"Child/Trade/Trash"};
    Child<TButtonEnabler> accept{"Child/Trade/Accept"};
};
