#pragma once
#include "features/shops/road_shop/advert_wait.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// One offer of the stall. Its owner advertises it or takes it back; for whom a trade is meant, accepts it.
class RoadShopItemWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RoadShopItem Widget";
    Ref<Orvo::RoadShopItem> shopItem; // its opener's

    void OnClickOk(); // advertises it
    void DumpItem();
    void AcceptItem();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void FollowOffer(); // after a change of the stall, by whomever
    void ShowSale();
    void ShowTrade();
    void SetAdState();
    void RequestItemAdvert();
    bool RefuseSoldOut();

    Child<SceneObject> sellView{"Child/Sell"}, tradeView{"Child/Trade"};
    Child<TItemView> goods{"Child/Sell/Item"};
    Child<PriceView> price{"Child/Sell/Price"}, dumpCost{"Child/Sell/Trash"};
    Child<SceneObject> advertise{"Child/Sell/AD"}, advertised{"Child/Sell/Advertised"};
    Child<AdvertWait> wait{"Child/Sell/ADTime"};
    Child<TItemView> given{"Child/Trade/Sell"}, wanted{"Child/Trade/Buy"};
    Child<SceneObject> givenNeed{"Child/Trade/Sell/Need"};
    Child<SceneObject> takeBack{"Child/Trade/Trash"};
    Child<TButtonEnabler> accept{"Child/Trade/Accept"};
};
