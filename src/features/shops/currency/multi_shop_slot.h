#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"

// What a slot of the currency shop sells. Scripts of the slot's template are given it too.
struct MultiShopSlotData final : Obj {
    int Index = 0;
    std::string Name, BgSpriteName, TextureName;
    Ref<Orvo::SaleItem> SaleItem; // of coins and crystals
    int CostCrystal = 0;
    Ref<Orvo::RewardItem> CostTicket; // instead of crystals
    int Amount = 0;
    int FameBonusDiaQty = 0;
    Action<> OnClick; // buys it; not for what the platform's store sells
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
