#include "core/game/world_scene_data.h"
#include "engine/render/flat/sprite_atlas.h"
#include "features/mail/mail_box_widget.h"
#include "protocol/text.h"
#include "state/session/game_session_data.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/states/guidance/tip_icons.h"
#include "ui/states/touch_test.h"
#include "world/effects/tip_icon_manager.h"

namespace {
class TipIconsTest : public TouchTest {
protected:
    using enum Blueprint::TipIconType;
    TipIconManager& tips = TipIconManager::Instance();

    std::vector<Ptr<TipIcon>> Icons() { // from the left
        Run(0.5f);
        auto icons = widgets.Find(MainHUDWidget::Id)->GetAllInChildren<TipIcon>(/*activeOnly=*/true);
        std::ranges::sort(icons, {}, [](auto& icon) { return PixelOf(icon->object).x; });
        return icons;
    }
};
}

TEST_F(TipIconsTest, TheTipsThatAreOnStandInTheirOrderAndLeadToTheirThings) {
    auto board = NewThing(IdentifierType::OrderBoard, 6);
    tips.Show(OrderBoard, board);
    tips.Show(BingoBoard);
    tips.Show(NewNotice);
    tips.Hide(BingoBoard);
    auto icons = Icons();
    ASSERT_EQ(icons.size(), 2u);
    Tap(icons[1]->object);
    EXPECT_EQ(widgets.Get<ArrowWidget>(ArrowWidget::InTown)->Get<TFollowObject>()->Target, board);
    EXPECT_NEAR(scene.CameraController->GetLookAtPos().x, board->position.x, 0.01);

    Be(UIState::Emotion);
    Tap(icons[0]->object);
    EXPECT_FALSE(data.GameSession->NoticeOpened);
    ui.ChangeToBasicState();
    Tap(Icons()[0]->object);
    EXPECT_TRUE(data.GameSession->NoticeOpened);
    EXPECT_TRUE(widgets.IsActive(MailBoxWidget::Id));
}

TEST_F(TipIconsTest, EveryTipHasAnIconOutdoorsAndNoneIndoors) {
    for (auto& [type, tip] : tips.Tips) tips.Show(type);
    EXPECT_EQ(Icons().size(), tips.Tips.size());
    for (auto& icon : Icons()) EXPECT_TRUE(gfx::Sprites->Find(icon->tipIcon->Name)) << icon->tipIcon->Name;
    data.SceneInfo->InteriorID = {IdentifierType::HouseInterior, 1};
    tips.Hide(OrderBoard);
    EXPECT_TRUE(Icons().empty());
}
