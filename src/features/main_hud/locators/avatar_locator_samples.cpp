/*
 * Shows the avatar locator in three fixed situations, with made-up values for score, rank, grade
 * and progress. No character is assigned here, and without one the widget's AfterUpdate returns
 * before it chooses a view.
 */
#include "core/locale/string_util.h"
#include "features/main_hud/locators/avatar_locator_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

// The view is the name of a child of DRT, such as "move". The locator is returned so that the
// sample can fill in that view.
static Ptr<SceneObject> ShowLocatorWith(const std::string& view) {
    auto locator = WidgetManager::Instance().Spawn(AvatarLocatorWidget::Id);
    locator->Find("DRT")->SetActive(true);
    locator->Find("DRT/" + view)->SetActive(true);
    return locator;
}

SAMPLE("Avatar Locator Widget: off the screen") { ShowLocatorWith("move"); }

SAMPLE("Avatar Locator Widget: in a game") {
    auto score = ShowLocatorWith("game")->Find("DRT/game");
    score->Get<PlayerStandingView>()->Show({.game = PlayerStanding::Game::LemurGame, .score = 130, .rank = 3});
}

SAMPLE("Avatar Locator Widget") {
    auto locator = ShowLocatorWith("fish");
    locator->Find("DRT/fish/grade")->Get<TextLabel>()->text = StringUtil::GetUIString("PondFishing_Grade", "3");
    locator->Get<AvatarLocatorWidget>()->GetFishingSlider()->value = 0.6f;
}
