#pragma once
#include "features/shops/road_shop/sellby_npc_slot.h"
#include "ui/framework/buttons/long_key_target.h"
#include "ui/framework/buttons/long_key_trigger.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

class AvatarData;

// One side of a trade: the goods and their count.
class TradeSide final : public Component {
public:
    void Choose(int stuffRef, int most);    // starts with a count of 1
    void SetFocus(bool isChosen);           // isChosen: the list shows goods for this side
    int ItemRef() const { return itemRef; } // 0: nothing is chosen yet
    int Count() const { return itemRef ? count->GetCurrentValue() : 0; }

private:
    Child<SpriteView> back{"Back"};
    Child<TItemView> goods{"Item"};
    Child<LongKeyTarget> count{"Count"};
    Child<LongKeyTrigger> minus{"Count/Minus"}, plus{"Count/Plus"};
    int itemRef = 0;
};

// Offers goods to one visitor, in exchange for some of theirs or as a present. The offer takes up a slot in the stall.
class TradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Trade Widget";
    Ref<AvatarData> visitorInfo;
    int slotNo = 0; // from 1
    // Opens the screen for the stall's first free slot. If there is none, or if one of the two players can't trade yet,
    // shows an alert instead.
    static void OpenFor(Ref<AvatarData> visitor);

    void OnClickTab() { ResetLayout(); }
    void OnClickSellSide() { ChooseSide(true); }
    void OnClickBuySide() { ChooseSide(false); }
    void OnClickOk();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ChooseSide(bool isSell);
    void ResetLayout();
    void ListTradableGoods(bool ofSilo);
    void OnClickItemSlot(Ref<StorageStuffItemData> item);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TabBar> tabs{"Child/Tab"};
    Child<UIReuseGrid> uiGrid{"Child/List/View/Grid"};
    Child<SceneObject> emptyHint{"Child/List/Empty"};
    Child<TradeSide> sell{"Child/Sell"}, buy{"Child/Buy"};
    Child<TButtonEnabler> ok{"Child/Ok"};
    bool isSetSellItem = true; // true: the list shows what the player gives; false: what they want in return
};
