#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The shop of Willow's orders, each of which brings clothes or furniture, and costs tickets.
// TODO its template, the list, the preview and the purchase: until then the player reads that it is not open yet
class WillowOrderBuyWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "WillowOrder Buy Widget";
    static constexpr int Tab_Equipement = 0, Tab_Furniture = 1;

    // Before it shows: the tab on which it opens, and the reward whose order is chosen there (0: the first).
    //   ui.ChangeToGUIView<WillowOrderBuyWidget>(GUIViewOption::Default,
    //       [=](auto shop) { shop->UpdateView(shop->Tab_Furniture, furnitureRef); });
    void UpdateView(int tab, int32_t selectItemRefId) {
        curTabIndex = tab;
        selectedItemRefId = selectItemRefId;
    }

private:
    int curTabIndex = Tab_Equipement;
    int32_t selectedItemRefId = 0;
};
