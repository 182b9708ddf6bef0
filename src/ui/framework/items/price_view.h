#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

// A price in any money or goods, as in the pieces Price and PriceButton. The amount is red while the player can't pay it,
// and reads "Free" when it is 0. It keeps icon and amount together in its middle, whoever fills them.
//   price->Set(TItem::Crystals(3));
class PriceView final : public Component {
public:
    bool warns = true; // false: for what the player gets, not pays
    Color shortColor = Color::Of(0xE0341F);

    void Set(TItem price);
    void SetWords(const std::string& words); // in place of a price: that of a store, or "Paid"
    TItem Price() const { return price; }
    bool CanPay() const { return price.IsHeld(); }

    void OnClick(); // of a button with a price: unless it asks first, it pays no more than once in half a second
    void AfterUpdate() override;

private:
    void ShowAmount();
    void Center();

    Child<SpriteView> icon{"Icon"};
    Child<TextureView> goods{"Icon/Goods"}; // what is no money has no sprite
    Child<TextLabel> amount{"Price"};
    TItem price;
    bool shownShort = false;
};
