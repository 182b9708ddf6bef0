/*
 * Checks the order slots of the quest screen, the screens that a tap or an npc's action opens, and
 * the shortcut to the timed order. The fixture gives the quest manager one timed order and one
 * Willow order, then shows the quest widget. Tests replace or edit those orders, the stored eggs,
 * the scene or the server clock, and then read the slot's badges, the open widgets or the requests
 * in `sent`.
 */
#include "core/game/server_clock.h"
#include "core/game/world_scene_data.h"
#include "features/orders/order_slot.h"
#include "features/orders/time/time_order_supply_widget.h"
#include "features/orders/willow/willow_order_buy_widget.h"
#include "features/orders/willow/willow_order_supply_widget.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "features/quests/quest_widget.h"
#include "protocol/dweller.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/touch_test.h"

namespace {
class OrderTest : public TouchTest {
protected:
    using enum ActionButtonID;
    // The record strings below repeat these two numbers as NpcID and ItemRef, so they have to
    // change together.
    static constexpr int32_t Willow = 1372, Egg = 20112;
    QuestManager& quests = QuestManager::Instance();

    OrderTest() {
        // The orders refer to these rows by number, as in 'TimeOrderRef':1, so the rows are added
        // first.
        AddRow<Blueprint::TimeOrder>(1, "'NpcID':1372,'EquipmentReward':{'ItemRef':10402,'Count':1}");
        AddRow<Blueprint::WillowOrder>(2, "'NpcID':1372,'FurnitureReward':{'ItemRef':11001,'Count':1}");
        SetTimeOrder("Accepted", 300);
        quests.WillowOrderData = WillowOrderData::GetWillowOrderData(
            MakeRecord<Orvo::WillowOrder>("'WillowOrderRef':2,'WillowOrderState':'Accepted'"));
        quests.WillowOrderData->WillowOrder->ExpireAt = ServerClock->Now() + Minutes(300);
        widgets.Show<QuestWidget>();
        Run(1);
    }

    // A negative minutesLeft makes an order that has already expired. Its single box asks for two
    // eggs.
    void SetTimeOrder(const std::string& state, double minutesLeft, const std::string& boxState = "Opened") {
        auto order = MakeRecord<Orvo::TimeOrder>("'TimeOrderRef':1,'TimeOrderState':'" + state +
                                                 "','BoxList':[{'BoxNo':1,'BoxState':'" + boxState +
                                                 "','ItemRef':20112,'ItemCount':2}]");
        // Going through seconds keeps fractions of a minute: 9.5 minutes become 570 seconds.
        order->ExpireAt = ServerClock->Now() + Seconds(60 * minutesLeft);
        quests.TimeOrderData = TimeOrderData::GetTimeOrderData(order);
        // The first test reads the badges right after this call without running a frame, so the
        // slot must be up to date when it returns.
        quests.UpdateTimeOrder();
    }

    // Replaces the stored eggs instead of adding to them: HoldEggs(2) and then HoldEggs(1) leaves
    // one egg.
    void HoldEggs(int count) {
        auto eggs = New<StorageStuffItemData>();
        eggs->SetCount(count);
        me->Stuff->Items[Egg] = eggs;
    }
    // Badges are returned in the order of the names below, whatever their order in the slot, so
    // expected lists must follow it too.
    static Texts BadgesOf(const std::string& slot) {
        Texts badges;
        auto face = WidgetManager::Instance().Find(QuestWidget::Id)->Find("Child/Scroll/Slots/" + slot);
        for (auto* badge : {"New", "Action", "Complete", "Expired", "Time"})
            if (face->Find(badge)->Active()) badges.push_back(badge);
        return badges;
    }
    void TapSlot(const std::string& slot) { Tap(widgets.Find(QuestWidget::Id)->Find("Child/Scroll/Slots/" + slot)); }
};
}

TEST_F(OrderTest, ASlotShowsWhatItsOrderNeeds) {
    // Time matters only while the box is open. At -1 minutes an open box gives Expired, but a
    // closed one still gives Complete. The Time badge is there at 9.5 minutes and not at 30.
    struct {
        const char* state;
        double minutesLeft;
        const char* box;
        Texts badges;
    } cases[] = {{"Added", 30, "Opened", {"New"}}, {"Accepted", 30, "Opened", {}},
        {"Accepted", 9.5, "Opened", {"Time"}}, {"Accepted", 30, "Closed", {"Complete"}},
        {"Accepted", -1, "Opened", {"Expired"}}, {"Accepted", -1, "Closed", {"Complete"}},
        {"Dropped", 30, "Opened", {}}};
    for (auto& order : cases) {
        SetTimeOrder(order.state, order.minutesLeft, order.box);
        EXPECT_EQ(BadgesOf("TimeOrder"), order.badges) << order.state << " " << order.minutesLeft;
    }
    // This relies on the Dropped case being the last in the table.
    EXPECT_FALSE(widgets.Get<QuestWidget>()->timeOrderSlot->ActiveSelf());

    EXPECT_EQ(BadgesOf("WillowOrder"), Texts{"Complete"}) << "it has no box to fill";
    // The lock stands for a request under way, during which the icon turns gray.
    quests.WillowOrderData->TryLock();
    Run(0.1f);
    EXPECT_EQ(widgets.Find(QuestWidget::Id)->Find("Child/Scroll/Slots/WillowOrder/Icon")->Get<TextureView>()->gray, 1);
}

TEST_F(OrderTest, ASlotReactsToTheStoresAndTheClock) {
    // Half a minute above the ten-minute limit, so that the one minute added below leaves 9.5 and
    // brings up the Time badge.
    SetTimeOrder("Accepted", 10.5);
    HoldEggs(2);
    Run(0.1f);
    EXPECT_EQ(BadgesOf("TimeOrder"), Texts{"Action"});
    // One egg is too few for the box, so the Action badge has to go.
    HoldEggs(1);
    ServerClock->Set(ServerClock->Now() + Minutes(1));
    Run(0.1f);
    EXPECT_EQ(BadgesOf("TimeOrder"), Texts{"Time"});
}

TEST_F(OrderTest, ATapTakesTheNextStepUnlessARequestIsPending) {
    quests.TimeOrderData->TryLock();
    TapSlot("TimeOrder");
    EXPECT_FALSE(widgets.Get<TimeOrderSupplyWidget>());
    quests.TimeOrderData->Unlock();
    TapSlot("TimeOrder");
    auto boxes = widgets.Get<TimeOrderSupplyWidget>();
    EXPECT_TRUE(boxes->IsExpanded());
    // No eggs are stored in this test, so supplying the box leads to the offer to pay with
    // crystals.
    boxes->OnClickBox(1);
    boxes->OnClickSupply();
    Run(1);
    EXPECT_TRUE(widgets.IsActive("CrystalPayment Widget"));
    // The order expires under the open screen, which must take the payment window along when it
    // closes.
    quests.TimeOrderData->TimeOrder->ExpireAt = ServerClock->Now() - Seconds(1);
    Run(1);
    EXPECT_FALSE(widgets.IsActive("CrystalPayment Widget")) << "it closes with the screen";

    SetTimeOrder("Accepted", -1);
    TapSlot("TimeOrder");
    widgets.Get<MessageWidget>()->OnClickYes();
    Run(1);
    // Comparing the whole list also proves that the supply attempt above sent nothing.
    EXPECT_EQ(sent, Texts{"Orvo.TimeOrderAddReq {}"}) << "it has no extension left";
    DeliverResponses();

    // The Willow order has no boxes, so the tap goes straight to the reward, which is the one
    // piece of furniture from its row.
    TapSlot("WillowOrder");
    EXPECT_EQ(widgets.Get<QuestRewardWidget>()->rewards.Items().size(), 1u);
    widgets.Get<QuestRewardWidget>()->OnClickClose();
    Run(1);
    EXPECT_EQ(sent.back(), "Orvo.WillowOrderCloseReq {WillowOrderRef: 2}");
}

TEST_F(OrderTest, WillowOffersHerShopAndThenTheOrdersNextStep) {
    ui.ActionCtrl->Actions = GetDefaultTargetActions();
    AddRow<Blueprint::Npc>(Willow, "'Name':'Willow','ActionStrings':['WillowOrder']");
    auto npc = NewThing(IdentifierType::Npc, 3, Willow, Willow);
    auto runAction = [&] {
        ui.ActionCtrl->RunAction(ui.ActionCtrl->GetAction(WillowOrder), npc);
        Run(1);
    };
    runAction();
    EXPECT_FALSE(widgets.Get<WillowOrderSupplyWidget>()) << "outdoors";
    data.SceneInfo->InteriorID = {IdentifierType::CraftShopInterior, 1};
    // The fixture's order has no boxes, so one is added to give the supply screen something to ask
    // for.
    quests.WillowOrderData->WillowOrder->BoxList = MakeRecords<Orvo::WillowOrderBox>({"'BoxNo':1"});
    runAction();
    EXPECT_TRUE(widgets.Get<WillowOrderSupplyWidget>()->IsExpanded());
    ui.ChangeToBasicState();
    // With the order closed, the same action must lead to her shop instead.
    quests.WillowOrderData->WillowOrder->WillowOrderState = Orvo::WillowOrderState::Closed;
    runAction();
    EXPECT_TRUE(widgets.Get<WillowOrderBuyWidget>()->IsExpanded());
}

TEST_F(OrderTest, TheShortcutToTheTimeOrderPointsAtItsSlot) {
    EXPECT_TRUE(ShortCutHelper::UiQuest(/*isTimeQuest=*/true));
    // A dropped order hides its slot, which leaves the shortcut nothing to point at.
    SetTimeOrder("Dropped", 30);
    EXPECT_FALSE(ShortCutHelper::UiQuest(/*isTimeQuest=*/true));
}

TEST(OrderSlotTest, WarnsWhenThreeHoursOneHourOrTenMinutesAreLeft) {
    // A warning is due only shortly after a limit is passed. 179 minutes warns about three hours,
    // but 174 is too late, and exactly 180, 60 or 10 is too early.
    const std::pair<double, std::string> cases[] = {{180, ""}, {179, "TimeOrder_Time3"}, {174, ""}, {60, ""},
        {55, "TimeOrder_Time1"}, {10, ""}, {9.5, "TimeOrder_Time10"}, {9, ""}};
    for (auto& [minutes, key] : cases) EXPECT_EQ(OrderSlot::TimeWarningKeyFor(Seconds(60 * minutes)), key);
}
