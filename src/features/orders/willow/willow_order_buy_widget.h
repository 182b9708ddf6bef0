#pragma once
#include "engine/ui/element.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/previews/product_view.h"

// The shop for Willow's orders. An order costs tickets, and its reward is clothes or furniture.
class WillowOrderBuyWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "WillowOrder Buy Widget";
    static constexpr int Tab_Equipement = 0, Tab_Furniture = 1;

    // Chooses the tab and selects the order with this reward (0: the first order). Call this before the widget opens.
    //   ui.ChangeToGUIView<WillowOrderBuyWidget>(GUIViewOption::Default,
    //       [=](auto shop) { shop->UpdateView(shop->Tab_Furniture, furnitureRef); });
    void UpdateView(int tab, int32_t selectItemRefId) {
        curTabIndex = tab;
        selectedItemRefId = selectItemRefId;
    }

    void OnClickTab();
    void SelectCategory();
    void OnClickOrderBuy(); // buys the order, or opens the ticket shop
    void OnClickTicketBuy();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;
    bool ShouldClose() const override; // true if the player has an order, because there can only be one at a time

private:
    using Order = Ref<Blueprint::WillowOrder>;
    // Returns the order's reward if it belongs on the current tab, otherwise an item of type None.
    TItem RewardOnTab(const Blueprint::WillowOrder& order) const;
    bool IsListed(const Blueprint::WillowOrder& order) const;
    void ResetLayout();
    void ShowCell(Ptr<SceneObject> cell, Order order);
    void SelectOrderSlot(Order order);

    Child<TabBar> tabs{"Child/Tab"};
    Child<DropDown> category{"Child/Category"};
    Child<RecyclingGrid> list{"Child/List"};
    Child<ProductView> look{"Child/LView"};
    Child<TextLabel> rewardName{"Child/LView/Name"};
    Child<PriceView> price{"Child/LView/Button"};
    Child<TextLabel> ticketCount{"Child/Ticket/Number/Count"};

    int curTabIndex = Tab_Equipement;
    int32_t selectedItemRefId = 0;
    Order selectedOrder; // null while the list is empty
};
