#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"

class RoadShopWidget;

// The content of a slot in the stall: an offer by a player or by the NPCs, or nothing.
struct RaodShopCellData final {
    int16_t SlotNo = 0; // from 1
    Ref<Orvo::RoadShopItem> RoadShopItem = nullptr;
    Ref<Orvo::NpcTownRoadShopItem> NpcRoadShopItem = nullptr;
    bool AddSlotCell = false; // not a slot, but the button that buys one more
};

// A slot in the stall. Its owner offers goods in it, takes them back and collects the income. Other players buy them.
class RoadShopSlot final : public Component {
public:
    RaodShopCellData cellData;

    void UpdateData(RaodShopCellData data);
    void UpdateView();

    void OnClickSlot();
    void OnClickThing(); // like OnClickSlot, but ignores the end of a long press that has shown the tooltip
    void OnClickBuy();
    void OnClickInfo(); // shows the profile of the buyer

private:
    void SetAddSlot();
    void SetShopItem(const Orvo::RoadShopItem& offer);
    void SetNpcShopItem(const Orvo::NpcTownRoadShopItem& offer);
    void ShowThing(TItem thing, TItem price, bool isSold);
    void ShowBuyer(const Orvo::RoadShopItem& offer);
    void SetLock(int level);
    void Collect();
    void Buy(const Orvo::RoadShopItem& offer);
    void Buy(const Orvo::NpcTownRoadShopItem& offer);
    Ptr<RoadShopWidget> Screen() const;
    Vec2 PointOnScreen() const;

    Child<SceneObject> saleView{"Sale"}, addItemView{"AddItem"}, addSlotView{"AddSlot"}, emptyView{"Empty"};
    Child<PriceView> slotPrice{"AddSlot/Price"};
    Child<TItemView> thing{"Sale/Thing"};
    Child<TextLabel> name{"Sale/Name"}, buyLabel{"Sale/Buy/Label"}, onSaleLabel{"Sale/OnSale"},
        level{"Sale/Lock/Level"};
    Child<PriceView> priceButton{"Sale/Price"};
    Child<SceneObject> trade{"Sale/Trade"}, advert{"Sale/Ad"}, buyButton{"Sale/Buy"}, lockView{"Sale/Lock"};
    Child<PortraitView> buyer{"Sale/Buyer"};
    Child<StateMarks> state{"Sale/State"};
};
