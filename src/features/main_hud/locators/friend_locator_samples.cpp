/*
 * Shows the name plate in each of its four views without a character: no sample calls AttachTo, so
 * AfterUpdate returns early and the flags set here by hand stay as they are.
 */
#include "features/main_hud/locators/friend_locator_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

static Ptr<FriendLocatorWidget> SampleNamePlate() {
    auto plate = WidgetManager::Instance().Show<FriendLocatorWidget>();
    plate->UpdateNickname("Maple");
    plate->UpdateVisibility(true);
    return plate;
}

SAMPLE("Friend Locator Widget") { SampleNamePlate()->IsInScreen = true; }

SAMPLE("Friend Locator Widget: off the screen") { SampleNamePlate(); }

SAMPLE("Friend Locator Widget: off the screen, with a Chinese name") { SampleNamePlate()->UpdateNickname("小阿玲"); }

SAMPLE("Friend Locator Widget: fishing in a contest") {
    auto plate = SampleNamePlate();
    plate->IsInScreen = true;
    // The score appears as a weight of 2.35, because the view divides pond fishing scores by 1000.
    plate->ShowGameStanding({.game = PlayerStanding::Game::PondFishing, .score = 2350, .rank = 2});
}

SAMPLE("Friend Locator Widget: busy") {
    auto plate = SampleNamePlate();
    plate->IsInScreen = true;
    plate->IsGuiMode = true;
}
