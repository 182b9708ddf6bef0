#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"

// The offer in a slot of the currency shop. Scripts of the slot's template receive it too.
struct MultiShopSlotData final : Obj {
    int Index = 0;
    std::string Name, BgSpriteName, TextureName;
    Ref<Orvo::SaleItem> SaleItem; // set for coins and crystals
    int CostCrystal = 0;
    Ref<Orvo::RewardItem> CostTicket; // the price in tickets, instead of crystals
    int Amount = 0;
    int FameBonusDiaQty = 0;
    Action<> OnClick; // buys the offer; null if the platform's store sells it
};

class MultiShopSlot final : public Component {
public:
    void OnEnable() override;
    void UpdateData(Ref<MultiShopSlotData> cellData);
    void OnClickBuy();
    Ptr<SceneObject> BuyButton() const { return price->object; }

private:
    void ShowPrice();

    Ref<MultiShopSlotData> slotData;
    Child<SpriteView> background{"ProductBG"};
    Child<TextureView> product{"ProductBG/Product"};
    Child<TextLabel> name{"Name"}, fameBonus{"FameBuffIcon/Label"};
    Child<SceneObject> fameIcon{"FameBuffIcon"};
    Child<PriceView> price{"Button"};
};
