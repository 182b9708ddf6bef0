// Responses that arrive when the player is doing something else: they take effect, but don't interrupt the player.
#include "features/chat/chat_widget.h"
#include "features/quests/quest_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "net/net_message_context.h"
#include "net/network_manager.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/specialty.h"
#include "protocol/town.h"
#include "requests/orders/willow_order_requests.h"
#include "requests/production/farm_requests.h"
#include "requests/production/specialty_requests.h"
#include "requests/shops/craft_shop_requests.h"
#include "requests/shops/gacha_requests.h"
#include "requests/social/chat_requests.h"
#include "requests/town/building_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/production/farm_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/social/chat_data.h"
#include "state/town/house_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"

namespace {
// Delays or refuses chosen responses, lets the player turn to something else meanwhile, and checks
// that the response takes effect without changing the UI state or the selection. The order
// matters: the fault is set before the request is sent, and the new pastime begins before the
// response is due. ExpectNoInterruption then watches the arrival, and after the pastime has ended
// the tests look for whatever was put off. Refusals are noticed through the shared isRefused,
// which the request's continuation sets. The last two tests delay the check of words instead of a
// response.
class LateResponsesPlay : public PlayTest {
protected:
    // The materials are numbered in a row from Plank: Nail is 21102, Paint 21103 and Brick 21104.
    enum Rows { Farmhouse = 102, Manor = 103, Beehives = 90101, Plank = 21101, Nail, Paint, Brick };
    UIManager& ui = UIManager::Instance();
    bool isRefused = false;

    static void ArrangeToRaise() { // the house and the hives, with all materials for an upgrade
        Rules::MyTown().House->HouseRef = Farmhouse;
        Rules::MyTown().SpecialtyMakerList[0]->SpecialtyRef = Beehives;
        for (int material : {Plank, Nail, Paint, Brick}) Rules::GainEvenIfFull(material, 20);
    }
    static bool IsRaised() {
        // Both upgrades must have arrived, the house's alone isn't enough. The key 1 is the one
        // that RaiseHouseAndHives sends.
        return Data().MyHouse->HouseRef->ID == Manor && Data().SpecialtyMakers.at(1)->SpecialtyMakerRef->Level == 2;
    }
    void RaiseHouseAndHives() {
        // The first number is the delay in seconds, and *1 limits the fault to one request. Only
        // the house's response is delayed by itself; that of the hives comes after it.
        service->Fail("HouseUpgradeReq", Fault::Parse("late:12*1"));
        NetworkHelper::SendHouseUpgrade(Manor);
        NetworkHelper::SendSpecialtyMakerLevelUp(1);
    }
    // Checks that nothing interrupts the player until `hasResponse`, and for a second after that.
    void ExpectNoInterruption(const std::string& pastime, Fn<bool()> hasResponse) {
        // What the player is doing at the time of the call is the standard for the comparison, so
        // the caller must have finished turning to the pastime.
        auto doing = ui.GetUIStateBase();
        auto chosen = ui.GetSelectedTarget();
        // If the response were already there, the rest would prove nothing. ASSERT only leaves
        // this method; the calling test goes on.
        ASSERT_FALSE(hasResponse()) << pastime;
        WaitUntil("the response has arrived", hasResponse);
        // The extra second catches a screen that opens a little after the data has changed.
        Play(1);
        // Compares the state object and not just its UIState, so that leaving a state and entering
        // the same one anew is noticed too.
        EXPECT_EQ(ui.GetUIStateBase(), doing) << pastime << ": " << Name(ui.GetCurrentState());
        EXPECT_EQ(ui.GetSelectedTarget(), chosen) << pastime;
    }
    void MakeResponsesLate() { // all responses wait for this one
        // Must be sent before the request that is to be late. The five seconds give the tests time
        // to open another screen.
        service->Fail("SpecialtyMakerHanderTargetReq", Fault::Parse("late:5*1"));
        NetworkHelper::SendSpecialtyMakerHanderTarget(1, Orvo::SpecialtyMakerHanderTargetType::Friend);
    }
    // Hides the WaitFor overloads of PlayTest in these tests, so only a UIState can be waited for
    // by this name.
    void WaitFor(UIState state) {
        WaitUntil(Name(state), [=, this] { return ui.GetCurrentState() == state; }, /*seconds=*/10);
    }
    void TapAndWait(Spot spot) {
        Tap(spot);
        WaitUntilCalm();
    }
    // Letting go doesn't finish the placing: the factory stays in the player's hand until Cancel
    // is tapped.
    void TakeFactoryInHand() {
        PickUp(Thing(IdentifierType::Factory));
        Release();
    }
    // Returns only once the screen is open, as ExpectNoInterruption takes the current state for
    // its standard.
    void OpenMailBox() {
        Tap("Main HUD Widget/MailBox");
        WaitFor(UIState::GUIView);
    }
};
}

TEST_F(LateResponsesPlay, AnUpgradeIsCelebratedWhenThePlayerIsFreeAgain) {
    const struct {
        std::string name;
        Action<> begin, end;
    } pastimes[] = {
        {"placing", [&] { TakeFactoryInHand(); }, [&] { Tap("MoveOutdoor Widget/Cancel"); }},
        {"in another screen", [&] { OpenMailBox(); }, [&] { Tap("MailBox Widget/Close"); }},
        {"in a talk", [&] { ui.ChangeState(New<UIStateBase>(UIState::Dialog)); }, [&] { ui.ChangeToBasicState(); }},
        {"in a game", [&] { ui.ChangeState(New<UIStateBase>(UIState::PondFishing)); },
            [&] { ui.ChangeToBasicState(); }},
        {"in a tutorial", // the player couldn't close the poster that follows
            [&] {
                CutsceneManager::Instance().StartTriggerTutorial("Aquarium", /*buildingRef=*/801);
                WaitFor(UIState::Tutorial);
            },
            [] { CutsceneManager::Instance().Skip(); }},
    };
    StartGrown(ArrangeToRaise);
    for (auto& pastime : pastimes) {
        // The round before has raised the house to Manor and the hives to level 2, so both are set
        // back on the service and the game logs in again.
        RunOnService(ArrangeToRaise);
        LogInAgain();
        RaiseHouseAndHives();
        pastime.begin();
        ExpectNoInterruption(pastime.name, IsRaised);
        pastime.end();
        // The celebration comes in this order: first the cinematic, then the screen that has to be
        // closed.
        WaitFor(UIState::Cinematic);
        WaitFor(UIState::GUIView);
        TapAndWait("Exciting Shot Widget/Close");
        EXPECT_EQ(ui.GetCurrentState(), UIState::Normal) << "the hives' upgrade has been shown, too";
    }
}

TEST_F(LateResponsesPlay, ThereIsNoCelebrationAfterThePlayerHasLeftTheTown) {
    StartGrown(ArrangeToRaise);
    RaiseHouseAndHives();
    OpenMailBox();
    ExpectNoInterruption("mail", IsRaised);
    Visit(Rules::Neighbours[0]);
    Visit(player);
    // Gives a celebration that was merely put off the time to appear; the upgrade itself has
    // arrived before the journey.
    Play(1);
    EXPECT_EQ(ui.GetCurrentState(), UIState::Normal);
}

TEST_F(LateResponsesPlay, ACraftedThingIsOwnedAtOnceAndItsCraftingShownLater) {
    constexpr int flowerTower = 50901, design = 5105;
    auto towers = [] { return TItem{TItemType::Artifact, flowerTower}.OwnedCount(); };
    StartGrown([] { Rules::Gain(Rules::Stock::Ticket, design, 2); });
    // A grown town may own some towers already, so only the difference counts.
    const int before = towers();
    auto craft = [&] {
        service->Fail("CraftShopItemBuyReq", Fault::Parse("late:12*1"));
        NetworkHelper::SendCraftShopItemBuy(design);
    };
    Tap(Thing(IdentifierType::CraftShop));
    TapAndWait(ActionButtonID::BuildingEnter);
    craft();
    Tap(Thing(IdentifierType::CraftMaking));
    WaitFor(UIState::GUIView);
    // The thing must be counted while the workbench screen is still open, before anything of the
    // crafting is shown.
    ExpectNoInterruption("at the workbench", [&] { return towers() == before + 1; });
    Tap("Craft Shop Widget/Close");
    WaitFor(UIState::CraftShop);
    WaitFor(UIState::Normal);
    // Counted again, because showing the crafting must not add a second tower.
    EXPECT_EQ(towers(), before + 1);
}

TEST_F(LateResponsesPlay, ANewLevelTakesNothingOutOfThePlayersHand) {
    static constexpr int level = 5;
    auto arrange = [] {
        auto& mine = *Rules::Me().AvatarLevel;
        // With both levels at 5, RewardLevel > level can only become true through the response to
        // the harvest.
        mine.Level = mine.RewardLevel = level;
        // One point short of the limit: if the row said 1000, the player would have 999, and a
        // single harvest is enough for the next level.
        mine.Exp = Row<Blueprint::UserLevel>(level)->Exp - 1;
    };
    Start(arrange);
    service->Fail("FarmCropCollectMultiReq", Fault::Parse("late:12"));
    NetworkHelper::SendFarmCropCollectMulti({1});
    TakeFactoryInHand();
    ExpectNoInterruption("placing", [] { return MyAvatar().RewardLevel > level; });
    Tap("MoveOutdoor Widget/Cancel");
    // The level-up screen may open only now that the factory is out of the player's hand.
    WaitFor(UIState::GUIView);
    EXPECT_TRUE(Spot("Level Up Widget").Object());
    WaitUntilCalm();
    Back();
    WaitUntilCalm();

    // Goes back to one point below the next level for the second half, which harvests plot 2
    // because plot 1 has been used.
    RunOnService(arrange);
    LogInAgain();
    service->Fail("FarmCropCollectMultiReq", Fault::Parse("late:12"));
    NetworkHelper::SendFarmCropCollectMulti({2});
    Tap("Main HUD Widget/MenuBar");
    Tap("Main HUD Widget/4-Storage/BG");
    WaitFor(UIState::GUIView);
    ExpectNoInterruption("storage", [] { return MyAvatar().RewardLevel > level; });
    // Goes from one screen straight to another. The level-up that was waiting must turn up all the
    // same and not get lost in the change.
    Tap("Storage Widget/Help");
    Play(1);
    EXPECT_TRUE(Spot("Level Up Widget").Object()) << "the questions and answers have replaced it";
    WaitUntilCalm();
    Back();
    WaitUntilCalm();
}

TEST_F(LateResponsesPlay, ARefusalClosesNoScreenThatWasOpenedSince) {
    StartGrown();
    auto collect = [&](const char* result) {
        // Puts the refusal behind a response that takes five seconds, which leaves time to open
        // the mailbox.
        MakeResponsesLate();
        service->Fail("SpecialtyMakerCollectReq", Fault::Parse(result));
        NetworkHelper::SendSpecialtyMakerCollect(1, Beehives, {})->Then([&](std::string) { isRefused = true; });
        // The previous refusal has left this true. It can be cleared after the sending because the
        // response is still held up.
        isRefused = false;
    };
    collect("UnderflowMoney");
    OpenMailBox();
    ExpectNoInterruption("mail", [&] { return isRefused; });
    // Missing coins are reported while the mailbox is still open, whereas the full barn below is
    // reported only after it has been closed.
    EXPECT_TRUE(IsTextShown("coins"));
    TapAndWait("MailBox Widget/Close");

    collect("OverflowStorage");
    OpenMailBox();
    ExpectNoInterruption("mail", [&] { return isRefused; });
    Tap("MailBox Widget/Close");
    WaitUntil("the full barn is reported", [] { return bool(Spot("Storage Full Widget").Object()); });
    TapAndWait("Storage Full Widget/Close");

    MakeResponsesLate();
    service->Fail("GachaPickReq", Fault::Parse("UnderflowTicket"));
    NetworkHelper::SendGachaStart()->Then([&] { isRefused = true; });
    isRefused = false;
    OpenMailBox();
    ExpectNoInterruption("mail", [&] { return isRefused; });
    TapAndWait("MailBox Widget/Close");
}

TEST_F(LateResponsesPlay, AnInvitationToTalkEndsWhenThePlayerTurnsToSomethingElse) {
    StartGrown();
    const int64_t guest = Rules::Neighbours[0];
    service->PutIntoTown(guest, player);
    for (auto reply : {Orvo::OneToOneChatReplyType::Accept, Orvo::OneToOneChatReplyType::Deny}) {
        // The player's own proposal is still unanswered by the service when the guest's reply
        // arrives, so the game sees the two in an unusual order.
        service->Fail("OneToOneChatProposeReq", Fault::Parse("late:5*1"));
        NetworkHelper::SendOneToOneChatPropose(guest);
        OpenMailBox();
        // Goes directly to the service in the guest's name, so the delay of the player's proposal
        // doesn't hold it up.
        auto response =
            service->HandleRequestFrom(guest, player, *Rules::Make<Orvo::OneToOneChatProposeReplyReq>(player, reply));
        EXPECT_EQ(ResultName(*response), "Success");
        // The sign of the arrival is that no request is waiting any more, as the late response
        // changes nothing that could be looked at instead.
        ExpectNoInterruption(
            "mail", [] { return !NetworkManager::Instance().Client(TSocketType::TS).IsAwaitingResponse(); });
        TapAndWait("MailBox Widget/Close");
        EXPECT_EQ(ui.GetCurrentState(), UIState::Normal);
    }
    auto invitedAgain = [&] {
        return ResultName(
            *service->HandleRequestFrom(guest, player, *Rules::Make<Orvo::OneToOneChatProposeReq>(player)));
    };
    // An invitation succeeds only if neither side is still taken up by a talk, so this also checks
    // what the accepted and the denied proposal have left behind.
    EXPECT_EQ(invitedAgain(), "Success");
    service->Fail("OneToOneChatProposeReplyReq", Fault::Parse("late:5*1"));
    Tap("OneToOneNoti Widget/Accept");
    // The player has accepted but turns away before the response comes, so no talk may begin when
    // it does.
    OpenMailBox();
    ExpectNoInterruption(
        "mail", [] { return !NetworkManager::Instance().Client(TSocketType::TS).IsAwaitingResponse(); });
    TapAndWait("MailBox Widget/Close");
    EXPECT_EQ(ui.GetCurrentState(), UIState::Normal);
    EXPECT_EQ(invitedAgain(), "Success") << "both are free again";
    // Answers the second invitation, so that the test doesn't end with an open one.
    Choose("OneToOneNoti Widget/Deny");
}

TEST_F(LateResponsesPlay, ABoughtOrderLeadsToItsSellerWhenThePlayerIsFree) {
    StartGrown();
    service->Fail("WillowOrderBuyReq", Fault::Parse("late:5*1"));
    // Any order will do, so the first key of the table is taken.
    NetworkHelper::SendWillowOrderBuy(Table<Blueprint::WillowOrder>().begin()->first);
    OpenMailBox();
    ExpectNoInterruption("mail", [] { return bool(QuestManager::Instance().WillowOrderData); });
    TapAndWait("MailBox Widget/Close");
}

TEST_F(LateResponsesPlay, FinishingAWaitKeepsWhatThePlayerHasSelectedSince) {
    StartGrown();
    auto buy = [&](Spot thing, Spot button) {
        MakeResponsesLate();
        Tap(thing);
        for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap(button);
    };
    // Only a plot with a crop that isn't ripe has a wait to finish. The grown town has to provide
    // one.
    auto growing = std::ranges::find_if(
        Data().Farms, [](auto& farm) { return farm.second->HasCrop() && !farm.second->CanHarvest(); });
    Spot plot = InstanceID{IdentifierType::Farm, growing->first};
    // Refuses a single request, so that the same plot can be finished successfully in the loop
    // below.
    service->Fail("FarmCropFinishNowReq", Fault::Parse("UnderflowCrystal*1"));
    buy(plot, "Crop Info Widget/Crystal");
    OpenMailBox();
    // The plot is locked while its request is under way, and the refusal must unlock it.
    // ExpectNoInterruption also checks that it is still locked at the start.
    ExpectNoInterruption(
        "refused", [&] { return !FarmManager::Instance().Ctrls.GetOrNull(growing->first)->IsLocked(); });
    TapAndWait("MailBox Widget/Close");
    TapAndWait("Multi Shop Widget/Close"); // the offer of crystals has waited until the player was free

    const std::pair<Spot, Spot> waits[] = {
        {plot, "Crop Info Widget/Crystal"}, {Thing(IdentifierType::Ranch), "Target Action Widget/Info/Crystal"}};
    for (auto& [thing, button] : waits) {
        buy(thing, button);
        // Selects the house while the purchase is under way; the response must not take this
        // selection away.
        Tap(Thing(IdentifierType::House));
        // Read before the late response comes, so any smaller amount afterwards shows that the
        // purchase went through.
        int crystals = MyAvatar().Money->Crystal();
        ExpectNoInterruption("before the house", [=] { return MyAvatar().Money->Crystal() < crystals; });
        Back();
    }
}

TEST_F(LateResponsesPlay, CollectingAllLetsThePlayerLeaveAndCollectsNothingTwice) {
    StartGrown();
    // A day is enough for the crops to ripen, so that there is something to collect.
    SkipTime(Days(1));
    auto openScreen = [&] { Tap("Main HUD Widget/FarmCrop"); };
    openScreen();
    service->Fail("MultiCollectBuyReq", Fault::Parse("late:8*1"));
    Tap("MultiCollect Widget/ButtonUseTicket");
    WaitFor(UIState::Normal);
    openScreen();
    WaitFor(UIState::GUIView);
    // The response is eight seconds late. Without the button, the player can't spend another
    // ticket in the meantime.
    EXPECT_FALSE(Spot("MultiCollect Widget/ButtonUseTicket").Object()) << "a ticket is being used";

    service->Fail("FarmCropCollectMultiReq", Fault::Parse("late:8*1"));
    Tap("MultiCollect Widget/GaugePanel/Button");
    WaitFor(UIState::Normal);
    openScreen();
    // The reopened screen must already treat the crops as collected, although the service's answer
    // is still to come.
    WaitForText("Nothing is ready yet.");
    WaitUntilCalm();
    EXPECT_TRUE(std::ranges::none_of(Data().Farms, [](auto& farm) { return farm.second->HasCrop(); }));
}

TEST_F(LateResponsesPlay, TextsAreSentOnlyAfterTheyHaveBeenChecked) {
    Start();
    const std::string before = Data().Town->Name;
    // Every use delays one check of words by two seconds, which is the time the tests have to do
    // something else.
    auto nameTown = [&](const char* name) {
        service->Fail("words", Fault::Parse("late:2*1"));
        Tap("TownName Widget/Field");
        Type(name);
        Tap("TownName Widget/OK");
    };
    TapAndWait(Thing(IdentifierType::TownSign));
    nameTown("Moron");
    Tap("TownName Widget/OK"); // during the check
    WaitForText("Some of these words are not allowed.");
    EXPECT_TRUE(IsTextShown("Moron")) << "the text can be corrected";
    nameTown("ville");
    // Leaves the screen during the check. The three seconds that follow outlast its two, so a name
    // sent in spite of that would show.
    Back();
    Play(3);
    EXPECT_EQ(Data().Town->Name.Get(), before) << "the player has given up renaming it";

    TapAndWait("Main HUD Widget/Chat");
    service->Fail("words", Fault::Parse("late:2*1"));
    Tap("Chat Widget/Field");
    Type("Hello!");
    Tap("Chat Widget/Send");
    // Closing the chat, unlike giving up the town's name, doesn't call off the text: the line is
    // sent after the check.
    TapAndWait("Chat Widget/Close");
    Play(3);
    TapAndWait("Main HUD Widget/Chat");
    WaitForText("Hello!");
    TapAndWait("Chat Widget/Close");

    TapAndWait("Main HUD Widget/Profile/BG");
    Tap("MySocialInfo Widget/GreetingInput/Field");
    Type("Welcome!");
    service->Fail("words", Fault::Parse("late:2*1"));
    // Leaving the screen is what hands in the greeting; there is no button for it. The journey
    // then begins while the words are still being checked.
    LeaveScreens();
    Visit(Rules::Neighbours[0]);
    Visit(player);
    TapAndWait("Main HUD Widget/Profile/BG");
    EXPECT_TRUE(IsTextShown("Welcome!"));
    LeaveScreens();
    WaitUntilCalm();
    EXPECT_EQ(Data().Resident->Greeting, "Welcome!");

    // The first greeting, "Welcome! Soon", is held for five seconds, while the longer second one
    // is checked without delay and can overtake it. After six seconds both are done, and the older
    // one must not have replaced the newer.
    service->Fail("words", Fault::Parse("late:5*1")); // only the first of the two
    for (const char* more : {" Soon", " and late"}) {
        TapAndWait("Main HUD Widget/Profile/BG");
        Tap("MySocialInfo Widget/GreetingInput/Field");
        Type(more);
        LeaveScreens();
    }
    Play(6);
    EXPECT_EQ(Data().Resident->Greeting, "Welcome! Soon and late") << "the last greeting counts";
}

TEST_F(LateResponsesPlay, AChatLineReachesOnlyTheTownItWasWrittenFor) {
    Start();
    // The chat has to be on the town's tab, or the lines wouldn't go to the town.
    ui.SetTabIndex(UITabs::Chat, ChatWidget::TownTab);
    auto say = [&](const char* words, const char* late) {
        TapAndWait("Main HUD Widget/Chat");
        service->Fail("words", Fault::Parse(late));
        Tap("Chat Widget/Field");
        Type(words);
        Tap("Chat Widget/Send");
        TapAndWait("Chat Widget/Close");
    };
    // Thirty seconds are meant to outlast the journey there and back, so the check ends when the
    // player is home again.
    say("Dinner is ready!", "late:30*1");
    Visit(Rules::Neighbours[0]);
    Visit(player);
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 0) << "the words are still being checked";
    WaitUntil("the line is shown at home", [] { return Data().TownChat->buffer.GetCount() > 0; });

    say("Who wants some more?", "late:20*1");
    Visit(Rules::Neighbours[0]);
    // The check takes twenty seconds, so it ends while the player is in the neighbour's town,
    // where the line must not appear.
    Play(20);
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 0) << "the line was meant for the other town";
    Visit(player);
    TapAndWait("Main HUD Widget/Chat");
    // The unsent line isn't lost: it is back in the chat when the player opens it at home.
    EXPECT_TRUE(IsTextShown("Who wants some more?")) << "the player can still send it";
    TapAndWait("Chat Widget/Close");
}
