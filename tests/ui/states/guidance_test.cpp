/*
 * The fixture shows and hides tips through the shared TipIconManager, lets time pass, and then
 * reads the active icons from the main HUD in their order on the screen. The tests tap these icons
 * and look at the results elsewhere: the arrow's target, the camera, the mailbox and the current
 * selection. The race's tip is instead driven by task data and the server clock, and its picture,
 * label and mark are read back.
 */
#include "core/game/server_clock.h"
#include "core/game/world_scene_data.h"
#include "core/resources/resource_helper.h"
#include "engine/render/flat/sprite_atlas.h"
#include "features/mail/mail_box_widget.h"
#include "protocol/guild_race.h"
#include "protocol/text.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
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

    std::vector<Ptr<TipIcon>> Icons() { // from left to right
        // What a test has just shown or hidden gets half a second to settle before the icons are
        // collected.
        Run(0.5f);
        auto icons = widgets.Find(MainHUDWidget::Id)->GetAllInChildren<TipIcon>(/*activeOnly=*/true);
        std::ranges::sort(icons, {}, [](auto& icon) { return PixelOf(icon->object).x; });
        return icons;
    }
};
}

TEST_F(TipIconsTest, VisibleTipsAreSortedAndLeadToTheirTargets) {
    auto board = NewThing(IdentifierType::OrderBoard, 6);
    tips.Show(OrderBoard, NewThing(IdentifierType::OrderBoard, 3));
    tips.Show(BingoBoard);
    tips.Show(NewNotice);
    tips.Hide(BingoBoard);
    auto icons = Icons();
    ASSERT_EQ(icons.size(), 2u);
    tips.Show(OrderBoard, board); // replaces the first board
    Offer(ActionButtonID::Select, IdentifierType::Prop);
    Tap(NewThing(IdentifierType::Prop));
    ASSERT_TRUE(ui.GetSelectedTarget());
    // The order board was shown before the notice but stands to the right of it, so places don't
    // follow the order of the calls.
    Tap(icons[1]->object);
    EXPECT_FALSE(ui.GetSelectedTarget()) << "otherwise its menu would stay open elsewhere";
    EXPECT_EQ(widgets.Get<ArrowWidget>(ArrowWidget::InTown)->Get<TFollowObject>()->Target, board);
    EXPECT_NEAR(scene.CameraController->GetLookAtPos().x, board->position.x, 0.01);

    // In this state a tap on the tip must do nothing; the same tap works once the basic state is
    // back.
    Be(UIState::Emotion);
    Tap(icons[0]->object);
    EXPECT_FALSE(data.GameSession->NoticeOpened);
    ui.ChangeToBasicState();
    Tap(Icons()[0]->object);
    EXPECT_TRUE(data.GameSession->NoticeOpened);
    EXPECT_TRUE(widgets.IsActive(MailBoxWidget::Id));
}

TEST_F(TipIconsTest, TheRacesTipShowsTheCurrentTask) {
    constexpr int32_t Wheat = 20101;
    // The task stands at 3 of 5 and expires one minute from the server's present time. Resetting
    // first leaves the new task as the current one.
    auto add = [&](const std::string& terms) {
        AddRow<Blueprint::GuildRaceOrder>(
            1, "'Action':'FarmCropCollect','ActionParam1':20101,'ActionParam2':5" + terms);
        auto task =
            New<AvatarGuildRaceOrderTaskData>(MakeRecord<Orvo::AvatarGuildRaceOrderTask>("'OrderRef':1,'TaskValue':3"));
        task->State = RaceOrderTaskState::Accept;
        task->ExpireAt = ServerClock->Now() + Minutes(1);
        me->AvatarGuildRaceOrder->ResetOrderTask();
        me->AvatarGuildRaceOrder->NewOrderTask(task);
        return task;
    };
    tips.Show(GuildRace);
    auto tip = Icons()[0]->object;
    // The mark hides the label's meaning when it is active, so one string tells which of the two
    // the player sees.
    auto shown = [&] {
        Run(0.1f);
        auto mark = tip->Find("BG/Check");
        return mark->Active() ? mark->Get<SpriteView>()->spriteName : tip->Find("BG/Label")->Get<TextLabel>()->text;
    };
    EXPECT_TRUE(tip->Find("BG/Icon")->Active()) << "there is no task yet";
    auto task = add(",'TimeLimitMinute':1");
    EXPECT_EQ(shown(), "3/5");
    EXPECT_FALSE(tip->Find("BG/Icon")->Active());
    EXPECT_EQ(tip->Find("BG/Picture")->Get<TextureView>()->texture, ResourceHelper::GetStuffIconTextureById(Wheat));
    task->TaskValue = 5;
    EXPECT_EQ(shown(), "IcCheck");
    // Two minutes pass the expiry of one minute. The value is still 5 of 5, so expiry takes
    // precedence over completion.
    ServerClock->Set(ServerClock->Now() + Minutes(2));
    EXPECT_EQ(shown(), "IcClock");
    add("");
    ServerClock->Set(ServerClock->Now() + Minutes(2));
    EXPECT_EQ(shown(), "3/5") << "it has no time limit";
}

TEST_F(TipIconsTest, EveryTipHasAnIconWhichIsShownOnlyOutdoors) {
    for (auto& [type, tip] : tips.Tips) tips.Show(type);
    EXPECT_EQ(Icons().size(), tips.Tips.size());
    for (auto& icon : Icons()) EXPECT_TRUE(gfx::Sprites->Find(icon->tipIcon->Name)) << icon->tipIcon->Name;
    data.SceneInfo->InteriorID = {IdentifierType::HouseInterior, 1};
    // Just one tip is hidden by hand; the others must vanish because of the interior.
    tips.Hide(OrderBoard);
    EXPECT_TRUE(Icons().empty());
}
