#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

// A price in any currency or in goods. The amount is red while the player can't pay it, and reads "Free" if it is 0.
// The icon and the amount stay centred together, even if other code changes them. Its templates are the Price and
// PriceButton pieces in assets/templates.
//   price->Set(TItem::Crystals(3));
class PriceView final : public Component {
public:
    bool isCost = true; // false: never red, because the player receives this amount
    Color shortColor = Color::Of(0xE0341F);

    void Set(TItem price);
    void SetText(const std::string& text); // shown instead of a price, such as a store's own price text, or "Paid"
    TItem Price() const { return price; }
    bool CanPay() const { return price.PlayerHasEnough(); }

    // After a click, the button ignores further clicks for half a second. If the price is in crystals, it ignores them
    // until half a second has passed without a tap.
    void OnClick();
    void AfterUpdate() override;

private:
    void ShowAmount();
    void Center();

    Child<SpriteView> icon{"Icon"};
    Child<TextureView> goods{"Icon/Goods"}; // for goods, which have no sprite
    Child<TextLabel> amount{"Price"};
    TItem price;
    bool isShownRed = false;
};
