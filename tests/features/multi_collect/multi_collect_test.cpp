/*
 * Opens the harvest screen from its HUD button and checks what gets selected, which warnings
 * appear and which requests are sent. The fixture plants the plots before a test begins. OpenFor
 * then starts a collecting period and stores the opened widget in `screen`, so it has to run
 * before anything reads the gauge or clicks in the screen.
 */
#include "core/game/server_clock.h"
#include "features/multi_collect/multi_collect_widget.h"
#include "features/rewards/reward_test.h"
#include "protocol/craft.h"
#include "protocol/farm.h"
#include "state/events/multi_collect_data.h"
#include "state/production/farm_data.h"
#include "ui/states/manager/ui_manager.h"

namespace {
// The silo has room for ten. Two plots have six wheat each, one has three corn, and one isn't ripe.
struct MultiCollectTest : RewardTest {
    static constexpr auto Crops = Blueprint::MultiCollectType::FarmCrop;
    static constexpr int corn = 20102, harvestTicket = 3005;
    WidgetManager& widgets = WidgetManager::Instance();
    Ptr<SceneObject> button = hud->Find("L/H/Collect/FarmCrop");
    Ptr<MultiCollectWidget> screen;

    MultiCollectTest() {
        me->Level = me->RewardLevel = 18;
        me->Seed->SetCapacity(50);
        me->Seed->SetTotalCount(40);
        Row<Blueprint::Crop>(wheat)->FruitQty = 6;
        Row<Blueprint::Crop>(corn)->FruitQty = 3;
        for (auto [number, crop] : {std::pair(1, wheat), {2, wheat}, {3, corn}, {4, corn}}) {
            auto farm = DataManager::Instance().Farms[number] = New<FarmData>();
            // Plots 1 to 3 ripened a minute ago, while plot 4 needs ten more hours, so its corn
            // must not be counted.
            farm->SetCrop(crop, ServerClock->Now() + Minutes(number == 4 ? 600 : -1));
        }
    }
    void OpenFor(TimeSpan time) {
        UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Normal));
        hud->ExpandAll();
        // The period must start before the frames are played, because the button is hidden without
        // one and could not be clicked.
        me->MultiCollects->Set(Crops, ServerClock->Now() + time);
        Play(0.1f);
        Click(button);
        Play(0.6f);
        screen = widgets.Get<MultiCollectWidget>();
    }
    std::string SelectionAfterTap(const std::string& path) {
        // An empty path taps nothing, so a test can read the selection that the screen opens with.
        if (!path.empty()) screen->Find("Child/List/View/Grid/" + path)->Send("OnClick");
        return TextOf(screen->Find("Child/GaugePanel/Storage/Text"));
    }
};

TEST_F(MultiCollectTest, SelectsWhatFitsAndCollectsTheSelection) {
    OpenFor(Minutes(5));
    // One wheat plot and the ripe corn are selected at first: 6 + 3 = 9.
    EXPECT_EQ(SelectionAfterTap(""), "9/10");
    // The other wheat plot would make 15 of 10, so the tap changes nothing but the warning.
    EXPECT_EQ(SelectionAfterTap("0/Products/1"), "9/10");
    EXPECT_EQ(widgets.lastWarningMessage, "Alert_StorageFull");
    EXPECT_EQ(SelectionAfterTap("0/BG"), "3/10");
    // Both wheat plots and the corn need 6 + 6 + 3 = 15 places.
    EXPECT_EQ(SelectionAfterTap("0/BG"), "3/10") << "the whole row doesn't fit";
    // This time only the second wheat plot is chosen, which is why the request names plot 2 and
    // not plot 1.
    EXPECT_EQ(SelectionAfterTap("0/Products/1"), "9/10");
    Click(screen->Find("Child/GaugePanel/Button"));
    Play(1);
    EXPECT_EQ(sent, Texts{"Orvo.FarmCropCollectMultiReq {FarmNoList: [2, 3]}"});
    EXPECT_FALSE(screen);
}

TEST_F(MultiCollectTest, WhenTimeIsUpTheButtonOffersATicketOrDisappears) {
    EXPECT_FALSE(button->ActiveSelf());
    me->Ticket->SetCount(harvestTicket, 1);
    OpenFor(Seconds(2));
    // OpenFor has already played 0.7 seconds, so the period of two seconds is over after this.
    Play(2);
    Sample::RespondTo<Orvo::MultiCollectBuyReq>([](auto&) {
        auto ack = New<Orvo::MultiCollectBuyAck>();
        ack->Result = Orvo::MultiCollectResult::UnderflowMaterial;
        return ack;
    });
    Click(screen->Find("Child/GaugePanel/ButtonUseTicket"));
    Play(0.3f);
    EXPECT_EQ(sent, Texts{"Orvo.MultiCollectBuyReq {MultiCollectRef: 1}"});
    EXPECT_EQ(widgets.lastWarningMessage, "Alert_NotEnoughGoods");

    // Without a ticket there is nothing to offer, so the screen must close and the button stay
    // hidden even when the HUD expands again.
    me->Ticket->SetCount(harvestTicket, 0);
    OpenFor(Seconds(2));
    Play(2);
    hud->ExpandAll();
    Play(0.2f);
    EXPECT_FALSE(screen || button->ActiveSelf());
}
}
