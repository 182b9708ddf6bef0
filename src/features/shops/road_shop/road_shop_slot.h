#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"

class RoadShopWidget;

// What a place of the stall holds: one offer, of a player or of the NPCs, or nothing.
struct RaodShopCellData final {
    int16_t SlotNo = 0; // from 1
    Ref<Orvo::RoadShopItem> RoadShopItem = nullptr;
    Ref<Orvo::NpcTownRoadShopItem> NpcRoadShopItem = nullptr;
    bool AddSlotCell = false; // no place: it sells one more
};

// A place on the screen of the stall. The owner offers, takes back and collects there, and others buy.
class RoadShopSlot final : public Component {
public:
    RaodShopCellData cellData;

    void UpdateData(RaodShopCellData data);
    void UpdateView();

    void OnClickSlot();
    void OnClickThing(); // the same, unless the finger has rested there to learn what it is
    void OnClickBuy();
    void OnClickInfo(); // about who has bought it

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
