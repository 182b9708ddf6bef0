/*
 * Opens the two craft shop screens with prepared holdings: the workbench with one design and 900
 * coins, and the design shop with 900 coins and a decoration selected.
 */
#include "features/craft_shop/craft_design_widget.h"
#include "features/craft_shop/craft_shop_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

SAMPLE("Craft Shop Widget") {
    constexpr int BeretDesign = 5101;
    SampleThings::SetOwnedCount({TItemType::Ticket, BeretDesign, 1});
    SampleThings::SetOwnedCount(TItem::Coins(900));
    UIManager::Instance().ChangeToGUIView<CraftShopWidget>(GUIViewOption::Default);
}

SAMPLE("Craft Design Widget") {
    // A product's ID, not a design's, because the list compares it with Product.
    constexpr int LanternTree = 50902;
    SampleThings::SetOwnedCount(TItem::Coins(900));
    UIManager::Instance().ChangeToGUIView<CraftDesignWidget>(GUIViewOption::Default,
        [](auto screen) { screen->UpdateView(Blueprint::CraftDesignType::Artifact, LanternTree); });
}
