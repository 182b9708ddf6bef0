#pragma once
#include "features/shops/road_shop/advert_wait.h"
#include "features/shops/road_shop/sellby_npc_slot.h"
#include "ui/framework/buttons/long_key_target.h"
#include "ui/framework/buttons/long_key_trigger.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Puts goods from the player's storage into an empty slot of their stall. The player chooses the goods, the count, the
// price, and whether to advertise them.
class RoadShopSellWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RoadShopSell Widget";
    int slotNo = 0; // slot in the stall; set by the code that opens the popup
    Child<UIReuseGrid> uiGrid{"Child/List/View/Grid"};
    Child<SceneObject> rightChildView{"Child/Right/Choice"}; // active once goods are selected

    void OnClickTab();
    void OnClickCoinPlusMax() { SetPrice(coinMaxPrice); }
    void OnClickCoinMinusMin() { SetPrice(coinMinPrice); }
    void OnClickAD();
    void OnPressAD();
    void OnReleaseAD();
    void OnClickOk();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ResetLayout();
    void OnClickItemSlot(Ref<StorageStuffItemData> item);
    void SetCount(int count);
    void SetPrice(int price);
    void SetAdState(bool isAdvertised);
    Routine ExplainAdvert();
    void SendItemSell();

    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> emptyHint{"Child/List/Empty"}, chooseHint{"Child/Right/Empty"};
    Child<TItemView> goods{"Child/Right/Choice/Item"};
    Child<LongKeyTarget> count{"Child/Right/Choice/Count"}, coin{"Child/Right/Choice/Coin"};
    Child<LongKeyTrigger> countMinus{"Child/Right/Choice/Count/Minus"}, countPlus{"Child/Right/Choice/Count/Plus"};
    Child<LongKeyTrigger> coinMinus{"Child/Right/Choice/Coin/Minus"}, coinPlus{"Child/Right/Choice/Coin/Plus"};
    Child<TButtonEnabler> coinMin{"Child/Right/Choice/MinusMin"}, coinMax{"Child/Right/Choice/PlusMax"};
    Child<SceneObject> advert{"Child/Right/Choice/AD"}, advertCheck{"Child/Right/Choice/AD/Check"};
    Child<AdvertWait> wait{"Child/Right/Choice/ADTime"};

    Ref<StorageStuffItemData> chosen;
    int sellCount = 0, sellCoinPrice = 0;
    int coinMinPrice = 0, coinMaxPrice = 0; // the price limits for sellCount goods
    bool isAdvertised = false;
    Ptr<Running> explaining;
};
