// The guild race: opening it, taking and completing an order, looking at the track, and collecting the rewards.
#include "core/locale/number_extensions.h"
#include "engine/ui/ui_root.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/race/race_order_words.h"
#include "features/rewards/magnets/magnet.h"
#include "jobs/session/scene_helper.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "protocol/table.h"
#include "services/rules/guild/race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/skip_prices.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "world/creatures/animal_manager.h"
#include "world/effects/tip_icon_manager.h"

namespace race_play {
// Holds the client's copy of the race against the service's. Both sides hand in the same fields
// under the same label, so a box or task that only one side knows, or whose order or member
// differs, stands out. Nothing is compared without a guild, without a race on either side, when
// the client still holds another turn, or once the race has ended.
AUDIT(Race) {
    auto race = DataManager::Instance().MyAvatar->GuildRace->RaceData;
    auto guild = Rules::JoinedOrAppliedGuildOf(Rules::MyId());
    const Rules::RaceTurn turn = Rules::CurrentRaceTurn();
    // Stays null for a player without a guild, because RaceOf needs a guild to look in.
    auto kept = guild ? Rules::RaceOf(*guild, turn.no) : nullptr;
    if (!race || !kept || race->TurnId != turn.no || Rules::Now() >= turn.endAt) return;
    if (!DataManager::Instance().IsInMyTown()) return; // the client gets the rest at home
    audit.Compare("race's score", race->Score, kept->Score);
    // The client's lists may be missing, which counts as empty here.
    for (auto& box : OrEmpty(race->RaceOrderBoxList))
        audit.AddClientValues("box of the race", box->BoxNo, box->OrderRef);
    for (auto& box : kept->RaceOrderBoxList) audit.AddServiceValues("box of the race", box->BoxNo, box->OrderRef);
    for (auto& task : OrEmpty(race->RaceOrderTaskList))
        audit.AddClientValues("task of the race", task->TaskNo, task->MemberId);
    for (auto& task : kept->RaceOrderTaskList) audit.AddServiceValues("task of the race", task->TaskNo, task->MemberId);
    auto tokens = DataManager::Instance().MyAvatar->AvatarGuildRaceToken;
    auto keptTokens = Rules::Me().AvatarGuildRaceToken;
    // The tokens are compared only when both sides have a record of them.
    if (tokens && keptTokens) audit.Compare("tokens of the race", tokens->RaceTokenCount, keptTokens->RaceTokenCount);
}

// The fixture of the race tests. It brings the player to a day on which a race runs and bundles
// the taps that several tests share. The spots are paths in the open race screen, so most helpers
// need that screen.
class RacePlay : public PlayTest {
protected:
    // Makes sure that enough of the race is left. Within the first 16 hours of a turn nothing is
    // skipped. Otherwise the clock moves to one hour into the next turn: 20 hours in, it skips 48
    // - 20 + 1 = 29 hours and so arrives 49 hours after the start. This relies on turns that
    // follow each other every two days.
    void StartOnRaceDay() {
        // The second area must be open before the client starts, because one test travels there
        // and back.
        StartGrown([] { Rules::MyTown().TownRefList.push_back(hills); });
        WaitUntilCalm();
        LeaveScreens();
        TimeSpan into;
        service->ActAs(player, player, [&] { into = Rules::Now() - Rules::CurrentRaceTurn().startAt; });
        if (into > Hours(16)) {
            SkipTime(Days(2) - into + Hours(1));
            LogInAgain();
            LeaveScreens();
        }
    }
    static constexpr int32_t hills = 2;
    // The account of a second member, which the test that needs it creates on the service.
    static constexpr int64_t mate = 1000000000000020001;

    void OpenRace() { Choose(Thing(IdentifierType::GuildRaceLandingPort)); }
    void PayForPause() { Pay("Guild Race Widget/Orders/Side/Buttons/Skip"); }
    void Pay(Spot price) { // the second tap confirms
        Tap(price);
        Play(1.5f); // meanwhile, the remaining time changes
        Choose(price);
    }
    void TakeFirstOrder() { TakeOrder("Guild Race Widget/Orders/Boxes/View/Grid/0"); }
    // Takes an order in three steps: it selects the box, asks for the order and agrees to the
    // question. A test that has to stop between these steps makes the taps itself.
    void TakeOrder(Spot box) {
        Choose(box);
        Choose(Labelled("Take it"));
        Choose(Labelled("Yes"));
    }
    // Does something, closes the race before the response, opens it again, and repeats it.
    void DoTwice(const char* request, Action<> act) {
        // The fault has to be in place before the request goes out.
        service->Fail(request, Fault::Parse("late:8*1"));
        act();
        Play(0.5f); // until the question has closed
        Back();
        Tap(Thing(IdentifierType::GuildRaceLandingPort));
        // This runs on a screen that has been opened afresh, while the first request may still be
        // unanswered. So the action must begin from the selection of its box, or from what a new
        // screen shows, and not rely on the state that the first run left behind.
        act();
        WaitUntilCalm();
        // A refusal can close the race screen, as it does for an order that is out of date. A
        // screen that is still open shows that repeating the request did no such harm.
        EXPECT_TRUE(GuildRaceWidget::Current()) << request;
    }
    // Goes through the lanes in the order of the track and returns null if none matches. The race
    // screen must be open.
    static Ptr<SceneObject> Lane(bool isOwn) { // the first one of the player's guild, or of another guild
        for (auto& lane : GuildRaceWidget::Current()->object->Find("Child/Track/Lanes/View/Grid")->Children())
            if (lane->Get<RaceLane>()->IsMine() == isOwn) return lane;
        return nullptr;
    }
    static constexpr int16_t aboveAll = 99;
    // Returns a reference into the table itself, so writing to it changes the requirement for
    // whatever else uses the same order. Callers keep the old value and put it back.
    static int16_t& LevelFor(int16_t boxNo) { // the one that the box's order requires
        return Row<Blueprint::GuildRaceOrder>(MyAvatar().GuildRace->GetRaceOrderBox(boxNo)->OrderRef)->LevLimit;
    }
    // Stricter than asking whether the object exists: nothing may lie in the way of the finger
    // either.
    static bool CanTouch(Spot spot) { return spot.AimToTouch().obstacle.empty(); }
    // Null while the player has no order at work.
    static Ref<AvatarGuildRaceOrderTaskData> Task() { return MyAvatar().AvatarGuildRaceOrder->GetActiveTaskOrder(); }
    // Completes the player's order without playing it. The deed is announced on the service with
    // the whole amount at once, so an order that asks for 5 is done after one call. Then it waits
    // until the client has heard of it. The player must have an order, because its row is read
    // first.
    void Fulfil() {
        auto order = Row<Blueprint::GuildRaceOrder>(Task()->OrderRef);
        service->ActAs(
            player, player, [&] { Rules::AnnounceDeed(order->Action, order->ActionParam1, int(order->ActionParam2)); });
        // A task that has vanished ends the wait too, which also keeps the comparison from reading
        // a null task.
        WaitUntil("the task is done", [&] { return !Task() || Task()->TaskValue == order->ActionParam2; });
    }
};

// Follows one race from its opening to the start of the next. The parts build on each other: the
// score set on the service decides which boxes the track shows, and the day that is skipped later
// turns these into rewards.
TEST_F(RacePlay, AnOrderBringsPointsAndTheRaceItsRewards) {
    StartOnRaceDay();
    OpenRace();
    WaitForText("Open the race");
    CheckScreen("nobody has opened it");
    Choose(Labelled("Open the race"));
    CheckScreen("the orders");
    TakeFirstOrder();
    // Stops the test here, because later steps read the task.
    ASSERT_TRUE(Task());
    CheckScreen("at work");
    // Another box offers no way to the target of the order that is already at work.
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    EXPECT_FALSE(IsTextShown("Go there"));
    Choose("Guild Race Widget/Orders/Log/View/Grid/0"); // the player's own order, which isn't completed yet
    WaitForText("Go there");
    LeaveScreens();
    EXPECT_TRUE(CanTouch("Main HUD Widget/04_GuildRace")) << "without scrolling the tips";
    CheckScreen("the tip counts along");
    // The home area is read before the first switch, because TownRefID changes with it. The loop
    // goes to the hills and then back.
    for (const int32_t home = Data().Town->TownRefID; int32_t area : {hills, home}) {
        SceneHelper::SwitchTown(area, nullptr);
        WaitUntil("the player is in the area", [=] { return Data().Town->TownRefID == area; });
        WaitUntilCalm();
    }
    EXPECT_TRUE(TipIconManager::Instance().Tips.at(Blueprint::TipIconType::GuildRace).Active);
    LogInAgain();
    LeaveScreens();
    ASSERT_TRUE(Task());
    constexpr int pointsOfABox = 200;
    const int points = Row<Blueprint::GuildRaceOrder>(Task()->OrderRef)->OrderScore;
    // Leaves the guild short by exactly what the order brings. With an order of 120 points the
    // score becomes 80, and completing it makes 200, just enough for the first box.
    RunOnService([&] {
        Rules::RaceOf(*Rules::JoinedOrAppliedGuildOf(player), Rules::CurrentRaceTurn().no)->Score =
            pointsOfABox - points;
    });
    Fulfil();
    // Set before the port is tapped, because the screen sends this request without any further
    // tap.
    service->Fail("GuildRaceOrderTaskCloseReq", Fault::Parse("late:6*1"));
    Tap(Thing(IdentifierType::GuildRaceLandingPort));
    Play(2); // the screen asks for the points by itself
    Back();
    OpenRace(); // before the response, so it asks again
    WaitUntil("the points are fetched", [] { return MyAvatar().GuildRace->RaceData->Score > 0; });
    WaitUntilCalm();
    EXPECT_FALSE(Task());
    CheckScreen("points for the guild");
    Choose(Labelled("Track"));
    WaitForText("1/2"); // a box is reached
    // The number of places that lead upwards depends on how many guilds have points at all, so
    // these are counted first and then looked up in the table.
    const auto ranked = std::ranges::count_if(MyAvatar().GuildRace->RaceInfoList, [](auto& g) { return g->Score > 0; });
    const auto best = FindRow<Blueprint::GuildRaceLeaguePromotion>([=](auto& row) { return row.GuildCount == ranked; });
    auto lanes = Lane(/*isOwn=*/true)->Parent()->Children();
    // A set drops repeated names. If two guilds had the same name, it would be smaller than the
    // number of lanes.
    std::set<std::string> names;
    for (auto& guild : MyAvatar().GuildRace->RaceInfoList) names.insert(guild->Name);
    EXPECT_EQ(names.size(), lanes.size());
    // Places count from 1 and lanes from 0. With an UpMax of 2, the last guild to move up is in
    // lanes[1].
    EXPECT_EQ(lanes[size_t(best->UpMax - 1)]->Find("Ranking/Zone")->Get<SpriteView>()->spriteName, "IcUp");
    const auto boxes = Lane(/*isOwn=*/true)->Find("Window/Track/Boxes");
    WaitUntil("the airship takes the box that it has reached", [=] { return boxes->Children().size() == 1; });
    CheckScreen("the track");
    Choose(Lane(/*isOwn=*/false)->Find("Ranking/Emblem"));
    Back(); // closes only its name
    Choose(Lane(/*isOwn=*/false)->Find("Ranking/Emblem"));
    Choose("Guild Race Widget/Track/GuildTip/BG/Info");
    WaitForText("Members");
    CheckScreen("a rival");
    LeaveScreens();
    OpenRace();
    Choose(Labelled("Track"));
    Choose(Labelled("Leagues"));
    CheckScreen("the leagues");
    Back();
    Choose(Labelled("Members"));
    CheckScreen("what each has done");
    LeaveScreens();

    // The score is set while the race still runs, so that the guild has boxes to collect when it
    // ends.
    service->ActAs(player, player,
        [] { Rules::RaceOf(*Rules::JoinedOrAppliedGuildOf(player), Rules::CurrentRaceTurn().no)->Score = 3000; });
    // The test began at most 16 hours into the turn, so a day later lies between 24 hours and a
    // little over 40. The race is over then, but the next turn, at 48 hours, hasn't begun.
    SkipTime(Days(1));
    WaitUntilCalm();
    EXPECT_TRUE(CanTouch("Main HUD Widget/05_GuildRaceReward")) << "without scrolling the tips";
    OpenRace();
    WaitUntilCalm();
    Play(2);
    CheckScreen("the boxes on the way");
    service->Fail("GuildRaceResultRewardCollectReq", Fault::Parse("late:5*1"));
    Tap("Guild Race Reward Widget/Collect");
    Back(); // before the response, so the boxes can be opened and collected again
    Tap(Labelled("Later"));
    Tap(GuildRaceWidget::Current()->object->Find("Child/Track/Boxes"));
    Tap("Guild Race Reward Widget/Collect");
    WaitForText("Your guild's place");
    auto prizes = WidgetManager::Instance().GetUIRoot()->object->GetAllInChildren<Magnet>();
    const Bounds place = GUIUtil::GetBoundsOnScreen(Labelled("Your guild's place").Object());
    // Without prizes the loop below would check nothing and pass.
    ASSERT_FALSE(prizes.empty());
    for (auto& prize : prizes)
        EXPECT_LT(prize->object->position.x, place.min.x) << "it must not cover the guild's place";
    WaitUntilCalm();
    Play(3); // until the rewards have reached the HUD
    CheckScreen("the result");
    Choose("Guild Race Widget/Result/Receive");
    EXPECT_FALSE(MyAvatar().GuildRace->IsEnableRaceReward());
    Play(3);
    WaitForText("Next race in");
    CheckScreen("all is collected");
    EXPECT_TRUE(Lane(/*isOwn=*/true)->Find("Window/Ticket")->Get<TextureView>()->gray);
    // The position is kept before the drag, because only the difference shows that the track has
    // followed the finger.
    auto track = GuildRaceWidget::Current()->object->Find("Child/Track/Lanes/View/Grid/3/Window/Track");
    const float before = track->position.x;
    Drag("Guild Race Widget/Track/Lanes/View/Grid/3", "Guild Race Widget/Track/Lanes/View/Grid/3/Window/Ticket");
    EXPECT_GT(track->position.x, before) << "the finger moves the track";
    LeaveScreens();
    CheckScreen("the port");
    // Together with the day skipped before, this goes past the 48 hours of the turn.
    SkipTime(Days(1));
    OpenRace();
    WaitForText("Open the race"); // the next one
    LeaveScreens();
}

// Covers the ways in which a box changes without its order being completed: the order is given up,
// discarded or bought anew. Boxes are numbered from 1 but their views from 0, so box 2 is Grid/1.
TEST_F(RacePlay, AnOrderCanBeGivenUpOrReplaced) {
    StartOnRaceDay();
    OpenRace();
    Choose(Labelled("Open the race"));
    int16_t& level = LevelFor(2);
    const int16_t mine = std::exchange(level, aboveAll);
    Tap("Guild Race Widget/Orders/Boxes/View/Grid/1");
    WaitForText("Your level is too low for this order.");
    EXPECT_FALSE(Spot("Guild Race Widget/Orders/Side/Buttons/Start").Object());
    level = mine;
    DoTwice("GuildRaceOrderBoxOpenReq", [this] {
        Tap("Guild Race Widget/Orders/Boxes/View/Grid/0");
        Tap(Labelled("Take it"));
        Tap(Labelled("Yes"));
    });
    DoTwice("GuildRaceOrderTaskDropReq", [this] {
        Tap("Guild Race Widget/Orders/Side/Buttons/Drop");
        Tap(Labelled("Yes"));
    });
    EXPECT_FALSE(Task());
    LeaveScreens();
    // The rank is raised on the service only. The client learns of it at the login that follows,
    // and only then is an order discarded.
    RunOnService([] {
        auto members = Rules::JoinedOrAppliedGuildOf(player)->MemberList;
        FindBy(members, &Orvo::GuildMember::MemberId, player)->MemberGrade = Orvo::GuildMemberGrade::Elder;
    });
    LogInAgain();
    LeaveScreens();
    OpenRace();
    DoTwice("GuildRaceOrderBoxCloseReq", [this] {
        Tap("Guild Race Widget/Orders/Boxes/View/Grid/1");
        Tap("Guild Race Widget/Orders/Side/Buttons/Discard");
        WaitForText("It arrives in 10 minutes.");
        CheckScreen("another order");
        Tap(Labelled("Yes"));
    });
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    EXPECT_TRUE(Spot("Guild Race Widget/Orders/Side/Buttons/Skip").Object()) << "the next order can be bought at once";
    // The first box is in a pause as well, since its order was given up above. The tap asks for
    // its price, and selecting the other box must withdraw that question.
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/0");
    Tap("Guild Race Widget/Orders/Side/Buttons/Skip");
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    EXPECT_FALSE(TDoubleClickButton::Current()) << "the question was about the other one";
    CheckScreen("a pause");
    // The refusal means that the box isn't the one the client knows, so the client closes the
    // screen instead of showing old data.
    service->Fail("GuildRaceOrderBoxCoolTimeSkipReq", Fault::Parse("BadOrderBoxCreateAt*1"));
    PayForPause();
    EXPECT_FALSE(GuildRaceWidget::Current()) << "the screen was out of date";
    OpenRace();
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    // Asked again, because the box now holds another order and the earlier reference belongs to
    // the old one. The next order is known during the pause, so its requirement can be raised
    // before the pause is bought off.
    int16_t& levelOfNext = LevelFor(2);
    const int16_t levelOfMine = std::exchange(levelOfNext, aboveAll);
    PayForPause();
    CheckScreen("an order for others");
    EXPECT_FALSE(CanTouch("Guild Race Widget/Orders/Side/Buttons/Start"));
    EXPECT_TRUE(CanTouch("Guild Race Widget/Orders/Side/Buttons/Discard"));
    // The screen stays open and must notice the change by itself within the time played below.
    levelOfNext = levelOfMine; // as if the player had reached it
    Play(1.5f);
    EXPECT_TRUE(CanTouch("Guild Race Widget/Orders/Side/Buttons/Start"));
    // The tokens are emptied on both sides, because the audit compares them.
    RunOnService([] { Rules::Me().AvatarGuildRaceToken->RaceTokenCount = 0; });
    MyAvatar().AvatarGuildRaceToken->RaceTokenCount = 0;
    Play(1.5f);
    EXPECT_FALSE(CanTouch("Guild Race Widget/Orders/Side/Buttons/Start")) << "all tokens are used";
    WaitForText("One more order"); // what the crystals are for
    CheckScreen("all orders are taken");
    DoTwice("AvatarGuildRaceOrderTokenAddReq", [this] {
        // The first tap asks and the second one pays.
        for (int asked = 0; asked < 2; ++asked) Tap("Guild Race Widget/Orders/Side/Tokens/Refill");
    });
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    EXPECT_TRUE(CanTouch("Guild Race Widget/Orders/Side/Buttons/Start"));
    // The neighbours act in their own time, so the clock moves on hour by hour. Four hours are the
    // limit, after which the check below fails instead of waiting forever.
    for (int hours = 0; hours < 4 && IsTextShown("Nobody is at work"); ++hours) {
        SkipTime(Hours(1));
        Play(12); // the player is notified of what the others do
    }
    EXPECT_FALSE(IsTextShown("Nobody is at work"));
    CheckScreen("others at work");
    LeaveScreens();

    // With the animals hidden, the order has no target, and the player must be told so.
    AnimalManager::Instance().HideAll();
    GoToRaceOrderTarget(*FindRow<Blueprint::GuildRaceOrder>(
        [](auto& order) { return order.Action == Blueprint::GuildRaceOrderAction::WildAnimalKick; }));
    WaitForText("There is none here at the moment.");
    AnimalManager::Instance().UnhideAll();
}

// A second member acts through requests to the service while the player's question is open. The
// player must lose neither a token nor agree to an order that they haven't seen.
TEST_F(RacePlay, AnOrderIsNotTakenIfAnotherMemberWasFaster) {
    StartOnRaceDay();
    service->ActAs(mate, mate, [] {
        Rules::CreatePlayer();
        Rules::Me().AvatarLevel->Level = 30;
        // These pay for ending the pause further down.
        Rules::Earn(Rules::Crystal, 100);
    });
    const int64_t guild = MyAvatar().GuildRace->CurrentRaceKey().guildId;
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(mate, mate, *Rules::Make<Orvo::GuildJoinReq>(guild))), "Success");
    // Moves her joining to before the start of this turn, as a turn lasts two days and she has now
    // been a member for three.
    service->ActAs(mate, mate, [] {
        Rules::MemberOf(*Rules::JoinedOrAppliedGuildOf(Rules::MyId()), Rules::MyId())->JoinAt = Rules::Now() - Days(3);
    });
    OpenRace();
    Choose(Labelled("Open the race"));
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/0");
    Choose(Labelled("Take it"));
    const RaceKey race = MyAvatar().GuildRace->CurrentRaceKey();
    auto request = Rules::Make<Orvo::GuildRaceOrderBoxOpenReq>(race.turnId, race.guildId, race.raceId, 1);
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(mate, mate, *request)), "Success");
    Play(1.5f);
    // The price depends on when the box got its next order. The time played above lets the client
    // hear of that order, so that the price fits it.
    const int price = DataHelper::CalcCrystalOnSkipGuildRaceOrder(MyAvatar().GuildRace->GetRaceOrderBox(1)->CreateAt);
    auto skip = Rules::Make<Orvo::GuildRaceOrderBoxCoolTimeSkipReq>(race.turnId, race.guildId, race.raceId, 1, price);
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(mate, mate, *skip)), "Success");
    Play(1.5f);
    Choose(Labelled("Yes"));
    WaitForText("That order has just changed."); // the player hasn't agreed to the next one
    CheckScreen("somebody was faster");
    // Nothing was taken, so no token was used.
    EXPECT_EQ(MyAvatar().AvatarGuildRaceToken->RaceTokenCount, 5);
    const auto hers = MyAvatar().GuildRace->GetRaceOrderTaskOfMember(mate);
    ASSERT_TRUE(hers);
    Choose(Labelled("Track"));
    // Kept to find out whether the landscape survives the new score or is built again.
    Ptr<SceneObject> cloud = Lane(/*isOwn=*/true)->Find("Window/Track/Landscape")->Children().back();
    service->ActAs(mate, mate, [order = Row<Blueprint::GuildRaceOrder>(hers->OrderRef)] {
        Rules::AnnounceDeed(order->Action, order->ActionParam1, int(order->ActionParam2));
    });
    auto close = Rules::Make<Orvo::GuildRaceOrderTaskCloseReq>(race.turnId, race.guildId, race.raceId, hers->TaskNo);
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(mate, mate, *close)), "Success");
    // The score is captured once, when the condition is made. Read afresh on both sides, it could
    // never be greater than itself.
    WaitUntil("her points arrive",
        [score = MyAvatar().GuildRace->RaceData->Score] { return MyAvatar().GuildRace->RaceData->Score > score; });
    WaitUntil("the airship flies on", [] {
        return Lane(/*isOwn=*/true)->Find("Window/Track/Ship/Points")->Get<TextLabel>()->text ==
               ToNumberString(MyAvatar().GuildRace->RaceData->Score);
    });
    EXPECT_TRUE(cloud) << "the clouds drift on";
    Choose(Labelled("Orders"));

    TakeOrder("Guild Race Widget/Orders/Boxes/View/Grid/1");
    LeaveScreens();
    ASSERT_TRUE(Task());
    // The order is completed but its points aren't fetched, because the race screen stays closed.
    // The task is therefore still there for the next line to read.
    Fulfil();
    const int points = Row<Blueprint::GuildRaceOrder>(Task()->OrderRef)->OrderScore;
    // The race ends while the player is inside the house, away from the port and its tip.
    Enter(Thing(IdentifierType::House));
    SkipTime(Days(1));
    WaitUntil("what was done in time counts", [=] { return MyAvatar().GuildRace->RaceData->Score >= points; });
    Choose(Thing(IdentifierType::Warp));
    EXPECT_FALSE(TipIconManager::Instance().Tips.at(Blueprint::TipIconType::GuildRace).Active) << "the race is over";
}

// The race runs out while a question about an order is open. The first day skipped leads to the
// result, which the player leaves uncollected, and the second one to the next race.
TEST_F(RacePlay, TheRaceEndsWhateverScreenIsOpen) {
    StartOnRaceDay();
    OpenRace();
    Choose(Labelled("Open the race"));
    TakeFirstOrder();
    Choose("Guild Race Widget/Orders/Side/Buttons/Drop"); // leaves the question open
    SkipTime(Days(1));
    WaitUntilCalm();
    LeaveScreens();
    OpenRace();
    WaitUntilCalm();
    WaitForText("Your guild's place");
    Play(2); // until the airships are there
    EXPECT_EQ(Lane(/*isOwn=*/true)->Find("Window/Track/Ship/Points")->Get<TextLabel>()->text,
        ToNumberString(MyAvatar().GuildRace->RaceData->Score))
        << "the lane shows the final score";
    CheckScreen("the result of a guild that a neighbour leads");
    SkipTime(Days(1));
    WaitUntilCalm();
    LeaveScreens();
    OpenRace();
    Choose(Labelled("Open the race"));
    // Rewards that weren't collected in time come by mail, so the latest mail must have something
    // attached.
    EXPECT_FALSE(OrEmpty(MyAvatar().MailBox->Items.back()->Ticket).empty()) << "what the player left behind";
    LeaveScreens();
}

TEST_F(RacePlay, AMemberWhoIsDismissedFindsWhatTheyHaveEarnedInTheMailbox) {
    constexpr int64_t leader = Rules::Neighbours[2];
    constexpr int leftBehind = 3; // the row in the Mail table
    StartOnRaceDay();
    OpenRace();
    Choose(Labelled("Open the race"));
    const int64_t guild = MyAvatar().GuildRace->CurrentRaceKey().guildId;
    // Gives the player something to lose. It has to happen before the dismissal, because the race
    // is found through the player's guild. The guild's number is read beforehand for the same
    // reason.
    RunOnService(
        [] { Rules::RaceOf(*Rules::JoinedOrAppliedGuildOf(player), Rules::CurrentRaceTurn().no)->Score = 1000; });
    service->HandleRequestFrom(leader, leader, *Rules::Make<Orvo::GuildKickReq>(guild, player));
    WaitUntil("the mail is there", [] {
        // The list may still be empty while the mail is on its way, so this is checked before its
        // last entry is read.
        auto mails = MyAvatar().MailBox->Items;
        return !mails.empty() && mails.back()->MailRef == leftBehind;
    });
    LeaveScreens();
}
}
