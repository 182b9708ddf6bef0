// Calendars, missions, bingo, achievements, challenges, the season's tent and the world event.
#include "core/game/server_clock.h"
#include "engine/app/preferences.h"
#include "engine/render/camera.h"
#include "features/bingo/bingo_slots.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/attendance.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/farm.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "requests/production/farm_requests.h"
#include "services/rules/player.h"
#include "services/rules/shops/sales.h"
#include "services/turn.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/events/achieve_event_data.h"
#include "state/events/attendance_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/bingo_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/tip_icon_manager.h"

namespace events_play_test {
// Hands over the same values under the same kind and number from both sides, first what the client
// believes and then what the service keeps. The order of the values has to be the same in each
// pair. A new kind of progress needs a line on both sides.
AUDIT(Events) {
    auto& me = *DataManager::Instance().MyAvatar;
    auto& kept = Rules::Me();
    bool isHome = DataManager::Instance().IsInMyTown(); // elsewhere, the client updates missions only on the way home
    for (auto& line : me.DailyMission->LineList)
        if (isHome) audit.AddClientValues("mission", line->DailyMissionLineRef, line->LineValue, line->LineState);
    // The service may hold no missions or no card for the player, so both are tested before they
    // are read.
    if (kept.DailyMission && isHome)
        for (auto& line : kept.DailyMission->LineList)
            audit.AddServiceValues("mission", line->DailyMissionLineRef, line->LineValue, line->LineState);
    for (auto& achievement : me.Achievements)
        audit.AddClientValues("achievement", achievement->GroupRef, achievement->Value, achievement->State);
    for (auto& achievement : kept.AchievementList)
        audit.AddServiceValues("achievement", achievement->GroupRef, achievement->Value, achievement->State);
    for (auto& box : me.Bingo->Boxes) audit.AddClientValues("bingo box", box->BoxNo, box->Value, box->BoxState);
    for (auto& line : me.Bingo->Lines) audit.AddClientValues("bingo line", line->LineNo, line->LineState);
    audit.CheckUnlocked("the bingo card", me.Bingo);
    if (kept.Bingo) {
        for (auto& box : kept.Bingo->BoxList)
            audit.AddServiceValues("bingo box", box->BoxNo, box->Value, box->BoxState);
        for (auto& line : kept.Bingo->LineList) audit.AddServiceValues("bingo line", line->LineNo, line->LineState);
    }
    // There is a single entry of this kind for each player, so both sides use the fixed number 1.
    if (auto mine = me.AvatarWorldActionEvent)
        audit.AddClientValues("world event", 1, mine->MyScore, mine->RewardStep, mine->RewardGoal, mine->RewardRank);
    if (auto mine = kept.AvatarWorldActionEvent)
        audit.AddServiceValues("world event", 1, mine->MyScore, mine->RewardStep, mine->RewardGoal, mine->RewardRank);
}

// Compares these events only until they end. Then the client resets the progress of those that repeat, but the service
// does so only at the next arrival.
AUDIT(EventsWithAnEnd) {
    auto& kept = Rules::Me();
    // Serves three kinds of event whose types differ but share ActionValue and RewardStep. The
    // loops below go over the service's lists, so an event that the client doesn't know is skipped
    // here, as is one without the player's own data.
    auto compare = [&]<class Event>(const std::string& kind, Ref<Event> event, auto& mine) {
        if (!event || !event->AvatarData || event->Data->EndAt <= Rules::Now()) return;
        audit.AddClientValues(kind, event->EventID, event->AvatarData->ActionValue, event->AvatarData->RewardStep);
        audit.AddServiceValues(kind, event->EventID, mine->ActionValue, mine->RewardStep);
    };
    for (auto& mine : kept.AvatarGoalAchieveEventList)
        compare("challenge", AvatarEventData::FindEvent<GoalAchieveEventData>(mine->GoalAchieveEventRef), mine);
    for (auto& mine : kept.AvatarMoneyAchieveEventList)
        compare(
            "ladder of crystals", AvatarEventData::FindEvent<MoneyAchieveEventData>(mine->MoneyAchieveEventRef), mine);
    // Found by the item that is sold, unlike the two above, which are found by the number of the
    // event.
    for (auto& mine : kept.AvatarGoalItemEventList)
        compare("bought ladder", AvatarEventData::FindEvent<GoalItemEventData>(mine->SaleItemRef), mine);
    // Calendars have no value that grows, so the last day collected is compared instead.
    if (auto month = AvatarEventData::FindActiveEvent<AttendanceBasicData>())
        audit.Compare(
            "days of the month", month->AvatarData->LastAttendDayNo, kept.AvatarAttendanceBasic->LastAttendDayNo);
    if (auto festival = AvatarEventData::FindActiveEvent<AttendanceEventData>())
        audit.Compare(
            "days of the festival", festival->AvatarData->LastAttendDayNo, kept.AvatarAttendanceEvent->LastAttendDayNo);
}

class EventsPlay : public PlayTest {
protected:
    static int Coins() { return TItem::Coins(0).OwnedCount(); }
    // Call this on the service. Counts the action as if a harvest had caused it.
    template<NamedEnum Action> static void Did(Action action, int count) {
        Turn::Current().response = New<Orvo::FarmCropCollectAck>();
        Rules::AnnounceDeed(action, 0, count);
    }
    // Expects only that the coins grow within ten seconds, not by how much. The count is read
    // before the button is chosen, so a quick response isn't missed.
    void IsPaidFor(Spot button) {
        int coins = Coins();
        Choose(button);
        WaitUntil("the player receives coins", [=] { return Coins() > coins; }, /*seconds=*/10);
    }
    // On a slow connection, the player opens the screen again and collects the same reward before the first response.
    void CollectTwice(const std::string& request, Spot button, Action<> reopen) {
        // Holds back the response to this request, so that the screen can be closed and opened
        // again while it is still on its way.
        service->Fail(request, Fault::Parse("late:6*1"));
        const int coins = Coins();
        Tap(button);
        // Gives the request time to leave before the screen closes.
        Play(0.5f);
        Back();
        reopen();
        // The client mustn't add the reward on its own before the service has confirmed it.
        EXPECT_EQ(Coins(), coins) << "the first response hasn't arrived yet";
        IsPaidFor(button);
        WaitUntilCalm();
        // The second request for the same reward mustn't end in an error that takes the player out
        // of the screen.
        EXPECT_EQ(State(), UIState::GUIView) << request;
    }
};

TEST_F(EventsPlay, TheCalendarAppearsOnceADayAndGivesRewards) {
    StartGrown();
    // Forgets that the calendar has been shown, so that it may appear by itself again.
    Preferences::Delete("EventPopup_Time");
    UIManager::Instance().AddEventPopup();
    // The calendar is expected by itself after another screen has been opened and closed.
    Choose("Main HUD Widget/MissionCenter");
    Choose("Mission Center Widget/Close");
    WaitForText("Day 1");
    CheckScreen("month");
    // The function only has to lead back to the same page. CollectTwice then touches the same
    // button again.
    CollectTwice("AttendanceBasicAttendReq", Beside(Labelled("Day 1"), "Icon"), [this] {
        Tap("Main HUD Widget/LoginEvent");
        Tap(Labelled("This month"));
    });
    CheckScreen("collected");
    Choose(Labelled("Festival"));
    CheckScreen("festival");
    CollectTwice("AttendanceEventAttendReq", Beside(Labelled("Day 1"), "Icon"), [this] {
        Tap("Main HUD Widget/LoginEvent");
        Tap(Labelled("Festival"));
    });
    FullGameTest::Skip(Hours(16)); // past midnight, while the screen is open
    Play(2);
    CheckScreen("next day");
    Choose(Beside(Labelled("Day 2"), "Icon"));
    // Computed at each call, because the clock moves on between the two uses. The first skip stops
    // five hours before the end, and the second goes exactly to it.
    auto untilMonthEnds = [] {
        return AvatarEventData::FindEvent<AttendanceBasicData>()->ExpireAt - ServerClock->Now();
    };
    Choose(Labelled("This month"));
    // The same place first counts down to the new month and, close to the end, to the loss of the
    // rewards.
    WaitForText("New in");
    FullGameTest::Skip(untilMonthEnds() - Hours(5));
    WaitForText("Ends in");
    // The month ends while another page is open, so its tab is still there and can be chosen. Only
    // then does the screen have to notice that it is over.
    Choose(Labelled("Festival"));
    FullGameTest::Skip(untilMonthEnds());
    Choose(Labelled("This month"));
    EXPECT_FALSE(Labelled("This month").Object()) << "its days can't be collected any more";
    Choose(Labelled("Festival"));
    FullGameTest::Skip(AvatarEventData::FindEvent<AttendanceEventData>()->Data->EndAt - ServerClock->Now());
    Play(2);
    CheckScreen("the festival is over");
    // This is in the calendar of the first days. Collecting it begins a new festival on the service.
    IsPaidFor(Beside(Labelled("Day 1"), "Icon"));
    Back();
    Visit(Rules::Neighbours[0]);
    EXPECT_TRUE(AvatarEventData::FindActiveEvent<AttendanceEventData>()) << "each journey loads events that have begun";
}

TEST_F(EventsPlay, MissionsAndAchievementsGiveRewards) {
    // A spot is looked up at each use, so the same constant can show that the mark is there at
    // first and gone at the end.
    const Spot mark = "Main HUD Widget/MissionCenter/New";
    StartGrown([] { Did(Blueprint::BingoAction::FarmCropCollect, 100); });
    RunOnService([] {
        // Exactly the points for the first reward of the track, so an error of one in the
        // comparison would show.
        Rules::Me().DailyMission->MissionPoint = 10;
        Did(Blueprint::DailyMissionAction::FarmCropCollect, 20);
    });
    // The progress was changed on the service alone. The client learns of it only by logging in
    // again.
    LogInAgain();
    EXPECT_TRUE(mark.Object());
    Choose("Main HUD Widget/MissionCenter");
    WaitForText("Good morning!");
    CheckScreen("missions");
    // Named before the list is sorted anew. It is found by its text, so it still fits when the
    // missions change places.
    const Spot harvest = Beside(Labelled("Harvest"), "Collect");
    const int coins = Coins();
    // While this response is held back, the other mission's button has to be off, and a second tap
    // on the same reward after reopening has to do no harm.
    service->Fail("DailyMissionLineRewardCollectReq", Fault::Parse("late:5*1"));
    Tap(Beside(Labelled("Good morning!"), "Collect"));
    Play(0.5f);
    EXPECT_FALSE(harvest.Object()->Get<TButtonEnabler>()->enableButton) << "one reward is collected at a time";
    Back();
    Tap("Main HUD Widget/MissionCenter");
    Tap(Beside(Labelled("Good morning!"), "Collect")); // the first response hasn't arrived yet
    // Waits for the growth of coins since before the first tap, so it doesn't matter which of the
    // two requests brought it.
    WaitUntil("the first reward arrives", [=] { return Coins() > coins; });
    WaitUntilCalm();
    IsPaidFor("Mission Center Widget/Track/1/Reward"); // needs exactly the points that the player has
    IsPaidFor(harvest);
    EXPECT_FALSE(IsTextShown("Good morning!")) << "what is left to do comes first";
    // The same game with the reward of the track, which has a request of its own.
    service->Fail("DailyMissionStepRewardCollectReq", Fault::Parse("late:5*1"));
    Tap("Mission Center Widget/Track/2/Reward");
    Back();
    Tap("Main HUD Widget/MissionCenter");
    Choose("Mission Center Widget/Track/2/Reward"); // the first response hasn't arrived yet
    Choose(Labelled("Earn more"));
    CheckScreen("guide");
    Back();
    WaitUntilCalm();
    // With everything collected, the mark has to go without another login.
    EXPECT_FALSE(mark.Object());
    Tap(Thing(IdentifierType::AchievementStatue));
    Choose(ActionButtonID::Achievement);
    CheckScreen("achievements");
    CollectTwice("AchievementRewardCollectReq", Beside(Labelled("Golden Fields"), "Collect"), [this] {
        Tap(Thing(IdentifierType::AchievementStatue));
        Tap(ActionButtonID::Achievement);
    });
    CheckScreen("next step");
    Back();
}

TEST_F(EventsPlay, BingoBoxesAndLinesAreRewardedAndANewCardComes) {
    constexpr int areaWithoutBoard = 2;
    StartGrown([] {
        // The area is entered in the town's list by hand, so the announcement is needed for the
        // other rules to learn of it.
        Rules::MyTown().TownRefList.push_back(areaWithoutBoard);
        Rules::Announce(Rules::AreaOpened{areaWithoutBoard});
    });
    Choose(Thing(IdentifierType::BingoBoard));
    WaitForText("Line 1");
    CheckScreen("new card");
    Back();
    // Closes all boxes on the service and logs in, so that the client gets a card with its rewards
    // still open. It is used once at home and once before the journey.
    auto completeCard = [&] {
        RunOnService([] {
            for (auto& box : Rules::Me().Bingo->BoxList) box->BoxState = Orvo::BingoBoxState::Closed;
        });
        LogInAgain();
    };
    completeCard();
    CheckScreen("board");
    Choose(Thing(IdentifierType::BingoBoard));
    // These three boxes make up the first line, so its reward can be collected right after theirs.
    for (auto* box : {"Bingo Widget/Boxes/1", "Bingo Widget/Boxes/2", "Bingo Widget/Boxes/3"}) {
        Choose(box);
        IsPaidFor(Labelled("Collect"));
    }
    CheckScreen("a line");
    IsPaidFor(Beside(Labelled("Line 1"), "Reward"));
    // Leaves a box with a reward selected while the day changes. The new card mustn't keep the old
    // card's button.
    Tap("Bingo Widget/Boxes/4");
    WaitForText("Collect");
    FullGameTest::Skip(Days(1));
    Play(3);
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("Collect")) << "the new card has no reward yet";
    CheckScreen("next card");
    EXPECT_GT(Data().MyAvatar->Bingo->ExpireAt, ServerClock->Now());
    // Only active lines are taken, so that hidden ones don't enter the comparison of colours.
    auto lines = Spot("Bingo Widget/Lines").Object()->GetAllInChildren<BingoLineSlot>(/*activeOnly=*/true);
    auto colourOf = [](Ptr<BingoLineSlot> line) { return line->Get<SpriteView>()->color; };
    EXPECT_EQ(colourOf(lines[0]), colourOf(lines[1])) << "the touch hasn't changed the line's colour";
    Back();

    completeCard();
    // The player goes to an area without a board and can't open the card there. Something else has
    // to notice that it has run out.
    SceneHelper::LeaveTown(player, areaWithoutBoard);
    WaitUntil("the player is there", [] { return Data().Town->TownRefID == areaWithoutBoard; });
    SkipTime(Days(1));
    // Sends the harvest of one plot directly, without touching the field, because only the
    // response matters here.
    NetworkHelper::SendFarmCropCollectMulti({1});
    WaitUntilCalm();
    EXPECT_GT(Data().MyAvatar->Bingo->ExpireAt, ServerClock->Now()) << "the harvest has brought a new card";
    // Counted on the client and compared on the service, so the mail with the old card's rewards
    // must have reached both.
    size_t mails = Data().MyAvatar->MailBox->Items.size();
    RunOnService([=] { EXPECT_EQ(Rules::Me().AvatarMail->MailList.size(), mails) << "with the uncollected rewards"; });
}

TEST_F(EventsPlay, AChallengeIsRewardedAndSpentCrystalsAreCounted) {
    StartGrown([] { Rules::Earn(Rules::Crystal, 1000); });
    RunOnService([] {
        // Only the deeds are counted. The second line adds to the crystals spent without taking
        // any from the player.
        Did(Blueprint::GoalAchieveEventAction::LivestockProductCollect, 7);
        Did(Blueprint::MoneyAchieveEventAction::CrystalConsume, 7);
    });
    LogInAgain();
    Choose("Main HUD Widget/LoginEvent");
    Choose(Labelled("Goals"));
    CheckScreen("challenge");
    CollectTwice("GoalAchieveEventRewardCollectReq", Labelled("Collect"), [this] {
        Tap("Main HUD Widget/LoginEvent");
        Tap(Labelled("Goals"));
    });
    Choose(Labelled("Spending"));
    CheckScreen("crystals");
    Back();
}

TEST_F(EventsPlay, ARewardLadderIsBoughtOnlyAfterAConfirmation) {
    StartAtLevel(10, [] { Rules::Earn(Rules::Crystal, 100); });
    // Read through a function, so that each check sees the present amount and not the one from the
    // start.
    auto crystals = [] { return TItem::Crystals(0).OwnedCount(); };
    const int before = crystals();
    // The same button asks at the first tap and buys at the second.
    const Spot buy = "Login Event Widget/Pages/Ladder/Button";
    Choose("Main HUD Widget/LoginEvent");
    Choose(Labelled("Goals"));
    Choose(Labelled("Spending"));
    Choose(Labelled("Growing Up"));
    // Another event's page was open just before, so a picture left over from it would show here.
    EXPECT_FALSE(Spot("Login Event Widget/Pages/Ladder/Desc/Image").Object()->Get<TextureView>()->texture)
        << "it has no poster, and doesn't keep another event's";
    CheckScreen("a ladder for sale");
    Choose(buy);
    EXPECT_EQ(crystals(), before);
    CheckScreen("it asks");
    service->Fail("GoalItemEventBuyReq", Fault::Parse("late:6*1"));
    // This is the second tap, so it sends the request. The screen is then left before the
    // response.
    Tap(buy);
    Back();
    Tap("Main HUD Widget/LoginEvent");
    Tap(Labelled("Goals"));
    Tap(Labelled("Growing Up"));
    // Reopening must forget the earlier question, so it takes two taps again: one that asks and
    // one that would buy.
    Tap(buy);
    Tap(buy);
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::GUIView);
    // The price of 40 is taken once, although the purchase was confirmed twice.
    EXPECT_EQ(crystals(), before - 40);
    CheckScreen("it is bought");
    Back();
}

TEST_F(EventsPlay, PackagesCanBeBoughtAndOtherOffersShowTheirPrice) {
    StartGrown([] {
        Rules::Earn(Rules::Heart, 100);
        Rules::Earn(Rules::Crystal, 100);
    });
    Choose("Main HUD Widget/LoginEvent");
    Choose(Labelled("Offers"));
    WaitForText("Market Week");
    CheckScreen("packages");
    int hearts = TItem::Hearts(0).OwnedCount();
    service->Fail("SpecialItemEventBuyReq", Fault::Parse("late:6*1"));
    // The offers are found by their price, since the label of the button is the number itself.
    Tap(Labelled("30"));
    Back();
    Tap("Main HUD Widget/LoginEvent");
    Tap(Labelled("Offers"));
    Tap(Labelled("Market Week"));
    Tap(Labelled("30")); // the response hasn't arrived yet
    WaitUntilCalm();
    EXPECT_EQ(TItem::Hearts(0).OwnedCount(), hearts - 30) << "paid only once";
    Play(3); // the tickets fly to the storage
    CheckScreen("one is bought");
    // This package may be bought twice. Each turn waits until exactly 900 coins have gone, and
    // after the second the offer has to disappear.
    const Spot oneOfTwo = Labelled("900");
    for (int time = 0; time < 2; ++time) {
        int coins = Coins();
        Choose(oneOfTwo);
        WaitUntil("the package is paid", [=] { return Coins() == coins - 900; });
        Play(3);
    }
    EXPECT_FALSE(oneOfTwo.Object()) << "only two could be bought";
    EXPECT_TRUE(Labelled("Treasure").Object()->Parent()->Find("NewIcon")->Active()) << "the player hasn't seen it yet";
    Choose(Labelled("Crystal Week"));
    CheckScreen("crystals every day");
    Choose(Labelled("First gift"));
    CheckScreen("the first payment");
    Choose(Labelled("Get crystals"));
    // Going to the shop from here is no failed purchase, so the warning about too few crystals
    // would be wrong.
    EXPECT_NE(WidgetManager::Instance().lastWarningMessage, "Alert_NotEnoughCrystal") << "the player only looks";
    Choose("Multi Shop Widget/Close");
    Choose(Labelled("Treasure"));
    CheckScreen("a treasure");
    int crystals = TItem::Crystals(0).OwnedCount();
    Tap("Login Event Widget/Pages/Luxury/Button"); // this tap only asks
    Choose("Login Event Widget/Pages/Luxury/Button");
    // The wait is on the difference between price and reward: 60 crystals fewer than before the
    // first tap.
    WaitUntil("the treasure's reward is paid", [=] { return TItem::Crystals(0).OwnedCount() == crystals - 60; });
    Play(3);
    EXPECT_FALSE(Labelled("Treasure").Object()) << "there was only one";
    Back();

    RunOnService([] { Rules::Announce(Rules::SaleMade{*Row<Blueprint::SaleItem>(340)}); }); // pays for Crystal Week
    LogInAgain();
    LeaveScreens();
    // Both gifts have a request and a page of their own but have to stand the same test.
    for (auto [request, page] : {std::pair("PeriodItemEventRewardCollectReq", "Crystal Week"),
             std::pair("PaymentFirstEventRewardCollectReq", "First gift")}) {
        service->Fail(request, Fault::Parse("late:6*1"));
        // In the first round the player leaves before the response. In the second the same reward
        // is tapped again, and the screen stays open to see what the two responses do to it.
        for (int beforeTheResponse = 0; beforeTheResponse < 2; ++beforeTheResponse) {
            Tap("Main HUD Widget/LoginEvent");
            Tap(Labelled("Offers"));
            Tap(Labelled(page));
            Tap(Labelled("Collect"));
            if (!beforeTheResponse) Back();
        }
        WaitUntilCalm();
        EXPECT_EQ(State(), UIState::GUIView) << request;
        Back();
    }
}

TEST_F(EventsPlay, TheSeasonsTentAndItsKeeperSellGoods) {
    StartGrown([] { Rules::Gain(Rules::Stock::Ticket, 5001, 100); });
    TeleportTo({-14, -4});
    CheckScreen("tent");
    auto standing = Thing(IdentifierType::Tent).Object();
    // A point in the air beside the tip of the tent, turned into a place on the screen. A touch
    // there mustn't hit the tent, or its shape for touches would be wider than what the player
    // sees.
    const Vec3 besideItsTip = Camera::Main()->WorldToScreen(standing->WorldPosition() + Vec3{2, 3.9f, -2});
    EXPECT_NE(InputManager::Instance().ThingUnder({besideItsTip.x, besideItsTip.y}), standing);
    Choose(standing);
    CheckScreen("offers");
    // While a purchase is on its way, all offers have to be off, not only the one that was tapped,
    // because they draw on the same tickets.
    service->Fail("SeasonShopEventBuyReq", Fault::Parse("late:1*1"));
    Tap(Labelled("20"));
    Play(0.5f);
    auto tent = WidgetManager::Instance().Find("Event Shop Widget");
    for (auto& offer : tent->GetAllInChildren<TButtonEnabler>(/*activeOnly=*/true))
        EXPECT_FALSE(offer->enableButton) << "the tickets may be spent already";
    Play(2);
    IsPaidFor(Labelled("20"));
    WaitForText(std::to_string(MyAvatar().Ticket->GetCount(5001)));
    Back();
    // The keeper opens the same goods as the tent, so the rest is tested from his side.
    Tap(Thing(IdentifierType::Npc, 6033));
    Choose(ActionButtonID::TicketShop);
    WaitForText("The Season's Tent");
    // Goes through the end of a season twice, since the second change starts from a screen that
    // has already replaced its goods once.
    for (int seasons = 0; seasons < 2; ++seasons) {
        Tap(Labelled("10")); // for crystals, so the first tap only asks
        EXPECT_TRUE(TDoubleClickButton::Current());
        // The end is read anew from the season that is open now, so the second turn skips to the
        // end of the next one.
        FullGameTest::Skip(MyAvatar().FindOpendSeasonEvent()->EndAt - ServerClock->Now()); // while the screen is open
        Play(2);
        EXPECT_TRUE(IsTextShown("13d")) << "the next season has begun";
        EXPECT_FALSE(TDoubleClickButton::Current()) << "the question was about other goods";
        // Shows that the screen sells the new season's goods and doesn't only display them.
        IsPaidFor(Labelled("20"));
    }
    CheckScreen("the next season");
    Back();
    WaitUntilCalm();
    // Opens and closes the shop once more after the seasons have changed, to see that nothing of
    // the old screen is in the way.
    Tap(Thing(IdentifierType::Npc, 6033));
    Choose(ActionButtonID::TicketShop);
    Back();
}

TEST_F(EventsPlay, AsksBeforeTheLastSeedsAreHandedInForTheWorldEvent) {
    constexpr int Wheat = 20101, held = 3;
    StartAtLevel(10, [] {
        // Takes away whatever is above three, so that handing in all of them would leave nothing
        // to sow.
        Rules::Spend(Wheat, Rules::OwnedCount(Rules::Stock::Stuff, Wheat) - held);
        // Clears the fields too, since wheat that still grows would mean that the last seeds
        // aren't the last.
        for (auto& plot : Rules::MyTown().FarmList) plot->CropRef = 0;
    });
    SkipTime(Days(8)); // until the event that collects wheat
    LogInAgain();
    TeleportTo({-18, -10});
    Choose(Thing(IdentifierType::GlobalEventStatue));
    // The count goes up by one a tap, so three taps offer everything that is held. That is what
    // brings up the question.
    for (int i = 0; i < held; ++i) Choose("Global Event Widget/Delivery/Count/Up");
    Choose("Global Event Widget/Delivery/Send");
    CheckScreen("the last of the wheat");
    // A refusal must leave the storage as it was. The chosen amount stays, and sending again asks
    // again.
    Choose("Crop Seed Confirm Widget/No");
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), held);
    Choose("Global Event Widget/Delivery/Send");
    service->Fail("WorldActionEventStuffSupplyReq", Fault::Parse("late:4*1"));
    Tap("Crop Seed Confirm Widget/Yes");
    Play(0.5f);
    Back();
    Tap(Thing(IdentifierType::GlobalEventStatue));
    Play(0.5f);
    // Closing and opening the screen in between mustn't make the client take the wheat early.
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), held) << "the response hasn't arrived yet";
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), 0);
    // Each piece handed in counts as one point, so 3 delivered give a score of 3.
    EXPECT_EQ(MyAvatar().AvatarWorldActionEvent->MyScore, held);
    EXPECT_EQ(Spot("Global Event Widget/Delivery/Owned").Object()->Get<TextLabel>()->text, "/0");
    Back();
}

TEST_F(EventsPlay, AllTownsReachTheGoalTogether) {
    StartGrown();
    TeleportTo({-18, -10});
    CheckScreen("statue");
    RunOnService([] { Did(Blueprint::WorldActionEventAction::FarmCropCollect, 500); });
    LogInAgain();
    Choose(Thing(IdentifierType::GlobalEventStatue));
    CheckScreen("my share");
    Choose("Global Event Widget/Track/1/Reward");
    // The gift on the track has to be opened before the button to collect it appears, so reopening
    // takes two taps.
    CollectTwice("WorldActionEventStepRewardCollectReq", Labelled("Collect"), [this] {
        Tap(Thing(IdentifierType::GlobalEventStatue));
        Tap("Global Event Widget/Track/1/Reward");
    });
    EXPECT_TRUE(Spot("Global Event Widget/Track/1/Done").Object()) << "it is stamped";
    Choose(Labelled("All towns"));
    CheckScreen("all towns");
    Back();
    // Moves on to when the goal has been reckoned up. The same statue then shows the prize instead
    // of the progress.
    SkipTime(Days(5));
    LogInAgain();
    Choose(Thing(IdentifierType::GlobalEventStatue));
    CheckScreen("prize");
    // The prize must not be lost when its screen closes without having been collected. It has to
    // be offered again.
    UIManager::Instance().ChangeToBasicState(); // like anything else that closes the screen
    Play(1);
    IsPaidFor(Labelled("Collect"));
    Choose(Thing(IdentifierType::GlobalEventStatue));
    CheckScreen("result");
    int crystals = TItem::Crystals(0).OwnedCount();
    // The reward for the common goal is tested without CollectTwice because it is paid in
    // crystals, while that function watches the coins.
    service->Fail("WorldActionEventGoalRewardCollectReq", Fault::Parse("late:6*1"));
    Tap("Global Event Widget/2/Reward");
    Play(0.5f);
    Back();
    Play(0.5f);
    Tap(Thing(IdentifierType::GlobalEventStatue));
    Tap("Global Event Widget/2/Reward");
    WaitUntil("the player receives crystals", [=] { return TItem::Crystals(0).OwnedCount() > crystals; });
    EXPECT_TRUE(Spot("Global Event Widget/2/Done").Object()) << "it is stamped, too";
    Choose(Labelled("My share"));
    CheckScreen("my share at the end");
    EXPECT_FALSE(Spot("Global Event Widget/Action").Object()) << "nothing shows behind the thanks";
    EXPECT_FALSE(IsTextShown("Every crop counts!")) << "it is too late for more";
    Back();

    // Empties the mailbox on the service, so that the mail found below can only be the one about
    // the rewards left behind.
    RunOnService([] { Rules::Me().AvatarMail->MailList.clear(); });
    SkipTime(Days(3)); // two rewards were left behind, and the next event asks for wheat
    EXPECT_FALSE(TipIconManager::Instance().Tips.at(Blueprint::TipIconType::GlobalEvent).Active) << "too late for them";
    LogInAgain();
    LeaveScreens();
    Choose("Main HUD Widget/MailBox");
    CheckScreen("mail");
    Choose(Beside(Labelled("Rewards that you left behind"), "View"));
    CheckScreen("what was left behind");
    int hearts = TItem::Hearts(0).OwnedCount();
    Choose("MailBox Multi Widget/Collect");
    // Two rewards were left and come together in one mail. Its hearts have to arrive exactly once.
    EXPECT_EQ(TItem::Hearts(0).OwnedCount(), hearts + 5);
    Back();
    Choose(Thing(IdentifierType::GlobalEventStatue));
    EXPECT_EQ(Spot("Global Event Widget/Delivery/Owned").Object()->Get<TextLabel>()->text, "/10")
        << "at most ten can be delivered at a time";
    Back();
    // Moves on past the end of the event that collects wheat. Its delivery must then be closed on
    // the player's own page as well.
    SkipTime(Days(5));
    LogInAgain();
    Choose(Thing(IdentifierType::GlobalEventStatue));
    Choose(Labelled("My share"));
    EXPECT_FALSE(Spot("Global Event Widget/Delivery/Item").Object()) << "nor does anything there react to a tap";
    Back();

    // In a neighbour's town the statue gets its look from that visit, so it is checked apart from
    // the one at home.
    Visit(Rules::Neighbours[0]);
    EXPECT_TRUE(FindInScene("GlobalEventStatue")->Find("DRT")->Active()) << "guests see it, too";
}
}
