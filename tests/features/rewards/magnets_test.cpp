// The flights of rewards, and the text and icons that float by.
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "features/level_up/level_up_widget.h"
#include "features/mail/mail_box_widget.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/rewards/floating_icons.h"
#include "features/rewards/floating_notices.h"
#include "features/rewards/floating_pond_message.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "features/rewards/magnets/item_magnets.h"
#include "features/rewards/reward_test.h"
#include "features/rewards/storage_info_widget.h"
#include "jobs/changes/reward_flights.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "state/town/resident_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/states/manager/ui_manager.h"

// Spawns magnets, the flying rewards, and moves time on to see when and where they land, in which
// layer they are drawn and what remains when they are interrupted. An id from AssignFX stays in
// progress in the queue until its magnet lands or is ended early, and the tests time flights by
// it. Watch also counts the landings, so a test can tell a real landing from a mere release. The
// last tests cover icons, notices and prompts that float by without being magnets.
class MagnetTest : public RewardTest {
protected:
    int landings = 0;
    Vec3 landedAt;

    // The place is noted in the handler, at the moment of landing, because the magnet is gone soon
    // afterwards and can't be asked then.
    int64_t Watch(Ptr<Magnet> magnet) {
        magnet->SetFinalizeHandler([this, magnet] {
            ++landings;
            landedAt = magnet->object->WorldPosition();
        });
        return magnet->AssignFX();
    }
    // Time moves in steps of 0.05 seconds, so comparisons need some tolerance. A flight that
    // doesn't end gives about 20 instead of hanging the test.
    float SecondsUntilLanded(int64_t flight) {
        double start = Time::now;
        while (queue.IsInProgress(flight) && Time::now < start + 20) Play(0.05f);
        return float(Time::now - start);
    }
    float UnitsFrom(Vec3 place) const {
        return Length(GUIUtil::UIWorldToUIScreenPoint(place) - GUIUtil::UIWorldToUIScreenPoint(landedAt));
    }
};

TEST_F(MagnetTest, AMagnetWaitsInvisiblyFollowsItsCounterAndLandsOnce) {
    auto coins = Magnet::Spawn<MagnetCoin>(Vec2(), /*startDelayInSec=*/1);
    coins->SetAmount(1200);
    coins->finalizeTimeOffset = 0;
    auto flight = Watch(coins);
    Play(0.5f);
    // The delay is one second: at 0.5 the magnet exists but is hidden, at 1.5 it is on its way.
    EXPECT_FALSE(coins->view->Active());
    Play(1);
    EXPECT_TRUE(coins->view->Active());
    EXPECT_EQ(coins->valueLabel->text, "+1,200");
    auto counter = hud->Get<MainHUDMoney>()->GetCoinTarget();
    // Moved while the magnet is in the air. The landing must be at the new place, so the magnet
    // has to keep following the counter.
    counter->position.y -= 300;
    EXPECT_LT(SecondsUntilLanded(flight), 1);
    EXPECT_LT(UnitsFrom(counter->WorldPosition()), 1);
    // Gives the object time to disappear. The count must stay at 1, so its removal may not run the
    // handler again.
    Play(1);
    EXPECT_FALSE(coins);
    EXPECT_EQ(landings, 1);
}

TEST_F(MagnetTest, TheCounterFlashesWhenCoinsLand) {
    SecondsUntilLanded(Jobs::SpawnCoinFX({}, 0, 5));
    EXPECT_TRUE(hud->Find("RT/V/Coin/FX")->ActiveSelf());
}

TEST_F(MagnetTest, FlyingGoodsShowHowFullTheirStoreIs) {
    for (auto [goods, store] : {std::pair(wheat, "StorageSilo"), std::pair(plank, "StorageBarn")}) {
        auto item = Magnet::Spawn<MagnetItem>(Vec2());
        item->SetStuff(goods, /*showsRarity=*/false);
        auto flight = Watch(item);
        // The gauge is up while the item is still flying, and its icon depends on the store: silo
        // for wheat, barn for planks.
        Play(0.1f);
        auto gauge = WidgetManager::Instance().Get<StorageInfoWidget>();
        EXPECT_EQ(gauge->Find("Child/Icon")->Get<SpriteView>()->spriteName, store);
        SecondsUntilLanded(flight);
        Play(2); // until the gauge disappears
    }
}

TEST_F(MagnetTest, AMessageCoversEarlierFlightsAndTheirTargetsButNotLaterOnes) {
    auto flyGoods = [](float delay) {
        auto goods = Magnet::Spawn<MagnetItem>(Vec2(), delay);
        goods->SetStuff(wheat, /*showsRarity=*/false);
        goods->AssignFX();
        return goods->object;
    };
    auto layerOf = [](Ptr<SceneObject> part) { return part->Get<LayerPanel>()->depth; };
    // Both flights are spawned before the message, but late leaves only after a second, when the
    // message is already open.
    auto buttons = hud->GetSubMenu()->subMenu, early = flyGoods(0), late = flyGoods(1);
    Play(0.2f);
    auto gauge = WidgetManager::Instance().Find(StorageInfoWidget::Id);
    MessageWidget::Tell("", "A letter has come.");
    const int screen = layerOf(WidgetManager::Instance().Find(MessageWidget::Id));
    auto expectBehind = [&](std::initializer_list<Ptr<SceneObject>> parts) {
        Play(0.2f);
        for (auto& part : parts) EXPECT_LT(layerOf(part), screen) << part->name;
    };
    expectBehind({early, late, buttons, gauge});
    Play(0.8f);
    // By now late has left and is still behind, so the time of its spawn counts and not that of
    // its start. The early one isn't checked again, as its flight may be over.
    expectBehind({late, buttons, gauge});
    // A flight begun on top of the message lifts its targets as well: the buttons and the gauge
    // are now in front.
    auto own = flyGoods(0);
    Play(0.2f);
    for (auto& part : {own, buttons, gauge}) EXPECT_GT(layerOf(part), screen) << part->name;
}

TEST_F(MagnetTest, FlightsAreInFrontOfOpenedScreensButBehindANewLevel) {
    auto early = Magnet::Spawn<MagnetExp>(Vec2());
    // Unlike a message, this screen stays behind a magnet that was spawned before it.
    UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
    Play(0.1f);
    EXPECT_GT(
        early->Get<LayerPanel>()->depth, WidgetManager::Instance().Find(MailBoxWidget::Id)->Get<LayerPanel>()->depth);

    UIManager::Instance().ChangeToGUIView<LevelUpWidget>(
        GUIViewOption::Default, [](auto screen) { screen->level = 6; });
    const int screen = WidgetManager::Instance().Find(LevelUpWidget::Id)->Get<LayerPanel>()->depth;
    Play(0.1f);
    EXPECT_LT(early->Get<LayerPanel>()->depth, screen);
    Play(0.4f);
    // Even a magnet spawned after the level's screen stays behind it, in contrast to one spawned
    // on top of a message.
    auto late = Magnet::Spawn<MagnetExp>(Vec2());
    Play(0.1f);
    EXPECT_LT(late->Get<LayerPanel>()->depth, screen);
}

TEST_F(MagnetTest, WithoutAHudAMagnetLandsImmediatelyUnlessItHasItsOwnTarget) {
    WidgetManager::Instance().Destroy(MainHUDWidget::Id);
    RunFrames(1);
    // Hearts have no counter to fly to without the HUD. They land at once and the handler still
    // runs, so the gain counts.
    EXPECT_LT(SecondsUntilLanded(Watch(Magnet::Spawn<MagnetHeart>(Vec2()))), 0.2f);

    auto target = SceneObject::Create("Target", WidgetManager::Instance().GetUIRoot()->object);
    target->position = {200, 100, 0};
    // Remembered because the target is moved during the flight. The magnet must land at the old
    // place: unlike the HUD's counter, a target of its own isn't followed.
    Vec3 then = target->WorldPosition();
    auto hearts = Magnet::Spawn<MagnetHeart>(Vec2());
    hearts->targetObj = target;
    hearts->finalizeTimeOffset = 0;
    auto flight = Watch(hearts);
    Play(0.2f);
    target->position = {};
    EXPECT_GT(SecondsUntilLanded(flight), 0.5f);
    EXPECT_LT(UnitsFrom(then), 1);
    EXPECT_EQ(landings, 2);
}

TEST_F(MagnetTest, AnInterruptedMagnetReleasesItsChangesAndItsButton) {
    auto root = WidgetManager::Instance().GetUIRoot()->object;
    // Hiding the whole UI has to come last, since the root isn't shown again for another magnet.
    Action<Ptr<Magnet>> endings[] = {
        [](auto magnet) { Destroy(magnet->object); }, [&](auto) { root->SetActive(false); }};
    for (auto& end : endings) {
        auto ticket = Magnet::Spawn<MagnetTicket>(Vec2());
        auto flight = Watch(ticket);
        Play(0.3f);
        EXPECT_TRUE(hud->Get<MainHUDSubMenu>()->AwaitsRewards());
        end(ticket);
        Play(0.1f);
        EXPECT_FALSE(queue.IsInProgress(flight));
        EXPECT_FALSE(hud->Get<MainHUDSubMenu>()->AwaitsRewards());
    }
    // Neither ending is a landing. The changes are released, but the handler hasn't run.
    EXPECT_EQ(landings, 0);
}

TEST_F(MagnetTest, AFailingMagnetStillCountsTheGain) {
    Action<Ptr<Magnet>> faults[] = {
        [](auto magnet) { magnet->scaleCurve = "none"; }, [](auto magnet) { DestroyNow(magnet->iconTransform); }};
    for (auto& spoil : faults) {
        auto coins = Magnet::Spawn<MagnetCoin>(Vec2());
        auto flight = Watch(coins);
        // Done after Watch, so the id is already assigned and would stay in progress if the
        // failure simply stopped the magnet.
        spoil(coins);
        EXPECT_LT(SecondsUntilLanded(flight), 3);
        Play(1);
        EXPECT_FALSE(coins);
        EXPECT_FALSE(TakeErrors().empty());
    }
    // In contrast to an interrupted flight, a failing one runs its handler, once for each fault.
    EXPECT_EQ(landings, 2);
}

TEST_F(MagnetTest, MissionPointsLandImmediatelyWhenTheirScreenIsClosed) {
    auto target = SceneObject::Create("Target", hud->object);
    auto points = Magnet::Spawn<MagnetMission>(Vec2());
    points->SetTargetTransform(target);
    auto flight = Watch(points);
    Play(0.1f);
    // Leaves the points without a place to fly to, so they have to land at once.
    DestroyNow(target);
    EXPECT_LT(SecondsUntilLanded(flight), 0.2f);
    EXPECT_EQ(landings, 1);
}

TEST_F(MagnetTest, SpecialItemsArePresentedUntilTheyAreTapped) {
    Row<Blueprint::Stuff>(plank)->Rare = Blueprint::StuffRare::ExpandRare;
    // The yardstick for the flights below. Wheat with the rare effect takes just as long, because
    // it isn't rare; the plank needs both its rarity and the flag to be presented for 3.2 seconds
    // more. A ticket gets 1.5 seconds without any flag.
    float plain = SecondsUntilLanded(Jobs::SpawnStorageFX({}, 0, plank, 1, /*isRareEffect=*/false));
    EXPECT_NEAR(SecondsUntilLanded(Jobs::SpawnStorageFX({}, 0, wheat, 1, /*isRareEffect=*/true)), plain, 0.2f);
    EXPECT_NEAR(SecondsUntilLanded(Jobs::SpawnStorageFX({}, 0, plank, 1, /*isRareEffect=*/true)), plain + 3.2f, 0.2f);
    EXPECT_NEAR(SecondsUntilLanded(Jobs::SpawnTicketFX({}, 0, gachaTicket, 1)), plain + 1.5f, 0.2f);

    auto root = WidgetManager::Instance().GetUIRoot();
    auto buy = Instantiate(ParseTemplate("Buy 100,-250 @SpriteView size=240,64 @PushButton"), root->object);
    auto design = Magnet::Spawn<MagnetTicket>(buy);
    design->SetItemTexture(nullptr, Blueprint::TicketType::CraftDesign_E);
    auto flight = Watch(design);
    Play(2);
    EXPECT_EQ(UITouches->At(root->ToScreen(buy->WorldPosition())), buy) << "the player can buy another one meanwhile";
    EXPECT_TRUE(design->Find("Child/Desc")->Active() && design->Find("Child/Icon/BG_E")->Active());
    // Only now does the flight begin, so the time from here is the plain one, however long the
    // design has been presented.
    design->Find("Child/Touch")->Get<TouchEvents>()->OnClick();
    EXPECT_NEAR(SecondsUntilLanded(flight), plain, 0.2f);
    EXPECT_FALSE(hud->Get<MainHUDSubMenu>()->AwaitsRewards());
}

TEST_F(MagnetTest, RisingIconsReleaseTheirChangesAndDisappear) {
    auto make = [](std::string kind) {
        return Instantiate(ParseTemplate("Toast @" + kind + " child=./Icon\n  Icon off @SpriteView"))
            ->Get<RisingIcon>();
    };
    auto exp = make("FloatingExp"), bonus = make("FloatingBonus");
    auto flight = exp->fxID = queue.AssignFX();
    // After 0.07 seconds the icon is at 30 and its change is released, although the icon itself is
    // still there.
    RunFrames(7, 0.01f);
    EXPECT_EQ(exp->child->position.y, 30);
    EXPECT_FALSE(queue.IsInProgress(flight));
    Play(1.7f);
    EXPECT_FALSE(exp || bonus);

    auto faulty = make("FloatingExp");
    flight = faulty->fxID = queue.AssignFX();
    // Makes the icon fail. It must still release its change and disappear, and report one error
    // rather than one in each frame.
    faulty->child = nullptr;
    Play(1.7f);
    EXPECT_FALSE(faulty || queue.IsInProgress(flight));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(MagnetTest, TheNoticeOfVisitorsRestartsWithEachText) {
    DataManager::Instance().Resident = New<ResidentData>();
    // Decides the wording: visitor 7 is the resident and comes home, visitor 8 comes to visit.
    DataManager::Instance().Resident->ID = 7;
    auto notice = WidgetManager::Instance().Show<FloatingVisitor>();
    auto text = [&] { return TextOf(notice->Find("Child/Message")); };
    notice->PlayWithMsg("Ann", 7, /*isLeave=*/false);
    EXPECT_EQ(text(), "[00b080]Ann[-] has come home.");
    Play(2);
    notice->PlayWithMsg("Bo", 8, /*isLeave=*/false);
    // Now it is 3 seconds after Ann's notice and 1 after Bo's. As a notice is gone after 3
    // seconds, full opacity shows that the second text began a new run.
    Play(1);
    EXPECT_EQ(text(), "[00b080]Bo[-] has come to visit.");
    EXPECT_EQ(notice->Find("Child/Message")->Get<TextLabel>()->FinalAlpha(), 1);
    Play(2);
    EXPECT_FALSE(notice->object->Active());
}

TEST_F(MagnetTest, ThePondsPromptKeepsItsTypeAndCountsTheTickets) {
    constexpr int autoTicket = 99;
    AddRow<Blueprint::Ticket>(autoTicket, "'Type':'PondFishingAuto'");
    auto screen = WidgetManager::Instance().Create(FloatingPondMessage::Id, FloatingPondMessage::Id);
    auto prompt = screen->Get<FloatingPondMessage>();
    // Hide is given Wait, so Play with the same type leaves the text empty. Another type, Idle,
    // brings its text.
    prompt->Hide(PondAlertMessageType::Wait);
    prompt->Play(PondAlertMessageType::Wait, "PondFishing_Alert_Ready");
    EXPECT_EQ(TextOf(screen->Find("Child/Message")), "");
    prompt->Play(PondAlertMessageType::Idle, "PondFishing_Alert_Ready");
    EXPECT_NE(TextOf(screen->Find("Child/Message")), "");

    RunFrames(1);
    auto tickets =
        MakeRecords<Orvo::TicketChangeBase>({"'TicketItemChangeCount':{'TicketRef':99,'NewCount':3,'DeltaCount':3}"});
    // Changes the real count, while the next call queues the shown one. With 0 there is no flight
    // to wait for, but the label still changes only at the next update.
    queue.ApplyTicket(tickets);
    queue.EnqueueTicketFX(tickets, /*ticketFxID=*/0);
    EXPECT_EQ(TextOf(screen->Find("Child/R/ButtonAuto/Label")), "");
    queue.Update();
    auto button = screen->Find("Child/R/ButtonAuto"), label = button->Find("Label");
    EXPECT_EQ(TextOf(label), "3");
    const Vec3 hundreds = label->ToWorld({20, 0, 0}); // three digits reach beyond the button
    EXPECT_EQ(UITouches->At(screen->GetInParents<UIRoot>()->ToScreen(hundreds)), button);
}
