/*
 * Tests the show that reveals prizes from the theme store: it must remain closable after an error,
 * and its gauge must suit the kind of prize. Both tests show the widget from its sample first, as
 * they then look up its stage or the widget itself.
 */
#include "features/shops/prop_store/prop_store_theme_pick.h"
#include "features/shops/prop_store/prop_theme_pick_widget.h"
#include "screen_test.h"

namespace {
class ThemePickTest : public ScreenTest {};
}

TEST_F(ThemePickTest, APrizeAnimationThatFailsCanStillBeClosed) {
    Sample::Find("Prop Theme Pick Widget")->Show();
    RunFrames(1);
    auto stage = Scene::Find("GachaB01_SceneCamera")->Get<PropStoreThemePick>();
    stage->parentFX = nullptr; // every part of the show needs it
    stage->SetRewardItemList(/*grade=*/1, {{nullptr, 1}});
    // Leaves the show ample time to run into its error before the player touches the screen.
    Run(10);
    WidgetManager::Instance().Get<PropThemePickWidget>()->OnTouchForSkip();
    RunFrames(1);
    EXPECT_FALSE(WidgetManager::Instance().IsActive(PropThemePickWidget::Id));
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(ThemePickTest, OnlyPiecesShowHowManyAreStillNeeded) {
    constexpr int lighthouseParts = 11, anchorStone = 12, lighthouse = 14;
    Sample::Find("Prop Theme Pick Widget")->Show();
    auto show = WidgetManager::Instance().Get<PropThemePickWidget>();
    // The piece comes first, so the same widget must hide the gauge again for the two prizes after
    // it.
    for (int prize : {lighthouseParts, anchorStone, lighthouse}) {
        show->RevealItem(*Row<Blueprint::ThemeShopPickSet>(prize), 1);
        EXPECT_EQ(show->object->Find("Child/Info/Gauge")->ActiveSelf(), prize == lighthouseParts) << prize;
    }
}
