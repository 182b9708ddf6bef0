/*
 * Samples that open the two display purchase screens without a real shop interior. Each one goes
 * through ShowDisplayed, which gives the player fixed amounts of money, fills a temporary
 * ShopDisplay and hands it to the screen before showing it. The ref and the selling state passed
 * in decide which variant appears.
 */
#include "features/shops/try_on/display_widgets.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "world/interiors/shop_display.h"

template<class Screen> static void ShowDisplayed(int32_t refId, Orvo::ShopItemState state) {
    for (TItem money : {TItem::Hearts(87), TItem::Coins(900), TItem::Crystals(20)}) SampleThings::SetOwnedCount(money);
    auto stand = SceneObject::Create("Stand", nullptr);
    auto display = stand->Add<ShopDisplay>();
    display->refId = refId;
    display->sellingState = state;
    WidgetManager::Instance().Show<Screen>([=](auto screen) { screen->SetDisplay(*display); });
    // The screen keeps copies of the slot, the ref and the sold-out flag, not the display itself,
    // so the temporary stand needn't outlive the screen.
    Destroy(stand);
}

static constexpr int32_t DisplayedStrawHat = 10400, DisplayedCrown = 10410, DisplayedSofa = 80004;

SAMPLE("TryOn Widget") { ShowDisplayed<TryOnWidget>(DisplayedStrawHat, Orvo::ShopItemState::Selling); }
SAMPLE("TryOn Widget: locked") { ShowDisplayed<TryOnWidget>(DisplayedCrown, Orvo::ShopItemState::Selling); }
SAMPLE("DisplayFurniture Widget") {
    ShowDisplayed<DisplayFurnitureWidget>(DisplayedSofa, Orvo::ShopItemState::Selling);
}
SAMPLE("DisplayFurniture Widget: one is enough") {
    constexpr int32_t DisplayedWallpaper = 81002;
    // Owning 2 makes the owned count positive, which turns off the buy button for goods of which
    // one is enough.
    SampleThings::SetOwnedCount({TItemType::Furniture, DisplayedWallpaper, 2});
    ShowDisplayed<DisplayFurnitureWidget>(DisplayedWallpaper, Orvo::ShopItemState::Selling);
}
SAMPLE("DisplayFurniture Widget: sold out") {
    ShowDisplayed<DisplayFurnitureWidget>(DisplayedSofa, Orvo::ShopItemState::SoldOut);
}
