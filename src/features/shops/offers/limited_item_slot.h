#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"

// A package on the page of an event: what is in it, how many times the player has bought it, and its price.
class LimitedItemSlot final : public Component {
public:
    // `paid` is null if the player has never bought the package. `onBuy` sends the purchase. It is called only if the
    // player can pay.
    void UpdateSlot(
        Ref<Orvo::SpecialItemEventSlot> package, Ref<Orvo::AvatarSpecialItemEventSlot> paid, Action<> onBuy);
    void OnClickGetItem();

private:
    Child<TItemGrid> goods{"Grid"};
    Child<TextLabel> bought{"Text"};
    Child<PriceView> price{"Button"};
    Ref<Orvo::SaleItem> offer;
    Action<> buy;
};
