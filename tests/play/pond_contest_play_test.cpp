// The fishing contest at the pond, at home and at a neighbour's. The cast itself is played in pond_play_test.cpp.
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/rewards/floating_message.h"
#include "features/rewards/magnets/magnet.h"
#include "features/screenshot/exciting_shot_widget.h"
#include "logged_events.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/fish.h"
#include "protocol/money.h"
#include "requests/games/pond_fishing_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/hud_places.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground_deco.h"

// Holds the standings on the client against the service's, with one entry for each angler. Total
// weight and rank are compared together, so a weight that arrived without the new rank is noticed
// too.
AUDIT(PondContest) {
    auto kept = Rules::Town().PondFishingContest;
    if (!kept) return; // the service forgets an old one when somebody else arrives
    // If the client shows no contest although the service has one, the service's anglers are left
    // without a counterpart.
    if (auto shown = DataManager::Instance().Town->PondFishing->Contest.Get())
        for (auto& player : shown->PlayerList)
            audit.AddClientValues("angler", player->PlayerID, player->CalcTotalWeight(), player->Rank.Get());
    for (auto& player : kept->PlayerList)
        audit.AddServiceValues("angler", player->PlayerId(), player->GetTotalWeight(), player->Rank);
}

namespace {
// Catches are mostly reported by request here, without a cast, so that a test can choose the fish
// and its weight. Weights are in grams.
class PondContestsPlay : public PlayTest {
protected:
    using enum PondFishingContestJoinState;
    static constexpr int64_t host = Rules::Neighbours[2];
    static constexpr int carp = 15000, pike = 15004;

    static PondFishingData& Pond() { return *Data().Town->PondFishing; }
    // Goes through the update and not just a stored number, so turns that have come due are
    // included.
    static int Turns() { return MyAvatar().UpdatePondFishingToken()->TokenCount; }
    static bool HasBalloons() { return GameManager->Scene->GetGroundDeco()->pondBalloons->ActiveSelf(); }
    static int Fame() { return MyAvatar().FamePoint; }

    void OpenScreen() {
        Tap("Main HUD Widget/PondFishing");
        WaitUntilCalm();
    }
    void OpenAContest() {
        OpenScreen();
        Tap("Pond Fishing Widget/ButtonOn");
        WaitUntilCalm();
    }
    void Catch(int fish, int grams) {
        Land(fish, grams);
        WaitUntilCalm();
    }
    // Doesn't wait for the response, so several catches can be under way at once. Catch waits
    // after each. The play time, line tension and ticket are fillers.
    static void Land(int fish, int grams) {
        NetworkHelper::SendPondFishingPlayEnd(fish, grams, /*playTimeMS=*/9, /*lineTension=*/0, /*ticketRef=*/0);
    }
    // Expects the result to appear by itself: it doesn't open the screen.
    void Collect() {
        WaitForText("The contest is over");
        Tap("Pond Fishing Widget/Collect");
        WaitUntilCalm();
    }
    // The extra second puts the clock past the closing time and not just on it. There must be a
    // contest, as its closing time is read.
    void SkipToTheEnd() { SkipTime(Pond().Contest.Get()->WillCloseAt - ServerClock->Now() + Seconds(1)); }
};

TEST_F(PondContestsPlay, TheHostFollowsTheStandingsAndIsPaidOnce) {
    StartGrown();
    OpenScreen();
    CheckScreen("before");
    Tap("Pond Fishing Widget/ButtonOn");
    WaitUntilCalm();
    EXPECT_EQ(Pond().JoinState, Joined);
    EXPECT_TRUE(HasBalloons());
    // Opening the contest from the screen has brought the player to the pond.
    EXPECT_LT(DistanceTo(Thing(IdentifierType::Pond)), 14);
    CheckScreen("at the pond");

    Choose("Main HUD Widget/MenuBar");
    // Long enough for the others to catch something and for the standings to change while the menu
    // is open.
    SkipTime(Seconds(60));
    EXPECT_TRUE(WidgetManager::Instance().Get<HUDPlaces>("Main HUD Widget")->IsMenuOpen())
        << "the others' catches don't close it";
    Choose("Main HUD Widget/MenuBar");
    Catch(carp, 1400);
    Catch(carp, 900);
    OpenScreen();
    // 1400 g and 900 g make 2300 g, shown as 2.3 kg.
    WaitForText("Total 2.3 kg");
    EXPECT_EQ(Pond().Contest.Get()->PlayerList.front()->Rank, 1);
    CheckScreen("ranking");
    int fame = Fame(), grade = MyAvatar().FishingGrade->Size;
    // Leaves the first tab, so that the end of the contest has a tab to lead back from.
    Tap("Pond Fishing Widget/2/Off");
    SkipToTheEnd(); // leads back to the first tab
    EXPECT_FALSE(HasBalloons());
    Collect();
    int paid = Fame();
    EXPECT_GT(paid, fame);
    // The grade grows by the whole weight caught in the contest, 1400 + 900 g.
    EXPECT_EQ(MyAvatar().FishingGrade->Size, grade + 2300);

    // After a new login the client takes its state from the service. If the service hadn't noted
    // the payment, the prize would be offered again.
    LogInAgain();
    EXPECT_EQ(Pond().JoinState, NotJoined);
    EXPECT_EQ(Fame(), paid);
    OpenScreen(); // on the tab with the grade, which has earned tickets
    Tap("Pond Fishing Widget/0/Off");
    WaitForText("The pond needs a little rest");
    // A pond rests for a minute between two contests. The open screen has to notice the end of the
    // rest by itself.
    SkipTime(Minutes(1));
    WaitForText("Open a contest");
    Back();
}

TEST_F(PondContestsPlay, AGuestSeesTheNextContestBeginWhenSomebodyLooksForPonds) {
    StartGrown();
    Visit(host);
    SkipToTheEnd();
    EXPECT_FALSE(Pond().IsStarted());
    // Asks for the list of ponds. This request is enough to let the host's next contest begin,
    // without the minute's rest having been skipped.
    NetworkHelper::SendPondFishingContestPaper();
    WaitUntilCalm();
    EXPECT_TRUE(Pond().IsStarted());
    OpenScreen();
    SkipToTheEnd();
    WaitForText("Other ponds"); // a guest isn't offered them earlier
    Back();
}

TEST_F(PondContestsPlay, AGuestWhoLeavesEarlyGetsThePrizeAfterReturning) {
    StartGrown();
    OpenScreen();
    Tap("Pond Fishing Widget/1/Off");
    WaitForText("Visit");
    CheckScreen("other ponds");
    Tap(Beside(Labelled("Mei"), "Visit"));
    WaitUntilCalm();
    // The rest of the test relies on being at this neighbour's pond, so it stops here if the visit
    // led elsewhere.
    ASSERT_EQ(Data().Town->ID, host);

    int turns = Turns(), fame = Fame();
    int anglers = int(Pond().Contest.Get()->PlayerList.size());
    // A reference into the table, so the assignments below change the limit for client and service
    // alike. With as many places as anglers the contest is full; one more leaves room for just the
    // player.
    auto& most = Row<Blueprint::Constant>(Blueprint::ConstantType::PondFishingPlayerCountMax)->Value;
    most = std::to_string(anglers);
    OpenScreen();
    WaitForText("There are no places left");
    Back();
    most = std::to_string(anglers + 1);
    Tap("Main HUD Widget/MultiTown");
    Tap("Main HUD Widget/Towns/2");
    // Joining has to work from an area without the pond, too. The player isn't brought to the
    // water then, but an arrow shows the way.
    WaitUntil("the player is in the hills", [] { return !Data().Town->IsMainArea(); });
    OpenScreen();
    Tap("Pond Fishing Widget/ButtonJoin");
    WaitUntilCalm();
    EXPECT_TRUE(WidgetManager::Instance().IsActive(ArrowWidget::OnWidget))
        << "at the button for the area with the pond";
    EXPECT_EQ(Pond().JoinState, Joined);
    // Taking part costs one turn.
    EXPECT_EQ(Turns(), turns - 1);
    Catch(carp, 1500);
    Visit(player);
    SkipTime(Hours(1));
    // The state belongs to the pond of the town in which the player is. At home nothing is known
    // of the prize that waits at the neighbour's.
    EXPECT_EQ(Pond().JoinState, NotJoined);
    OpenScreen();
    // Delays the new list, so that the screen has to manage for a moment with what it received an
    // hour ago.
    service->Fail("PondFishingContestPaperReq", Fault::Parse("late:1*1"));
    Tap("Pond Fishing Widget/1/Off");
    Play(0.5f);
    EXPECT_FALSE(IsTextShown("Visit")) << "the contests of an hour ago are over";
    WaitForText("Visit");
    Back();
    // The prize is offered on return to the pond where it was won, although the next contest is
    // already running there.
    Visit(host);
    Collect();
    EXPECT_GT(Fame(), fame);
    EXPECT_TRUE(Pond().IsStarted() && Pond().JoinState == NotJoined) << "the next contest";
}

// Here the guest sends no request of their own: the rest passes, and the client has to learn of
// the new contest while it stands at the pond.
TEST_F(PondContestsPlay, ANeighboursNextContestBeginsWhileAGuestIsThere) {
    StartGrown();
    Visit(host);
    SkipToTheEnd();
    EXPECT_FALSE(Pond().IsStarted());
    SkipTime(Minutes(1));
    WaitUntil("the next contest begins", [] { return Pond().IsStarted(); }, /*seconds=*/10);
}

TEST_F(PondContestsPlay, ThePrizeCanBeCollectedIndoors) {
    StartGrown();
    OpenAContest();
    Catch(carp, 1000);
    // Indoors before the contest ends, so the result has to appear over the room. Collecting it
    // mustn't lead outside.
    Enter(Thing(IdentifierType::House));
    int fame = Fame();
    SkipToTheEnd();
    Collect();
    EXPECT_GT(Fame(), fame);
    EXPECT_TRUE(Data().IsInHome());
}

TEST_F(PondContestsPlay, APrizeWaitsUntilThePlayerHasNothingInHand) {
    constexpr int parkBench = 50501;
    StartGrown();
    OpenAContest();
    Catch(carp, 1000);
    // Leaves the bench in the player's hand, not yet placed.
    DragFromCatalogue(CatalogueTab::ArtifactShop, parkBench, {-24, 14});
    FullGameTest::Skip(Pond().Contest.Get()->WillCloseAt - ServerClock->Now());
    // The prize is already known to the client, but its screen has to hold back.
    WaitUntil("the prize is ready", [] { return Pond().JoinState == HasReward; });
    // Gives the screen time to appear wrongly. It would then cover the two buttons tapped next.
    Play(1);
    Tap("MoveOutdoor Widget/Cancel");
    Tap("PropSelect Widget/Close");
    Collect();
}

TEST_F(PondContestsPlay, APrizeThatWaitsTooLongIsGone) {
    StartGrown();
    OpenAContest();
    Catch(carp, 1000);
    int fame = Fame();
    SkipToTheEnd();
    WaitForText("The contest is over");
    // The result is already on screen when the 25 hours pass, so the button still offers a prize
    // that the service no longer gives.
    SkipTime(Hours(25));
    Tap("Pond Fishing Widget/Collect");
    WaitForText("It is too late to collect this prize");
    WaitUntilCalm();
    EXPECT_EQ(Fame(), fame);
    // The lost prize mustn't stand in the way of another contest.
    OpenAContest();
}

TEST_F(PondContestsPlay, AMissedPrizeIsOfferedBeforeTheNextContest) {
    StartGrown();
    OpenAContest();
    Catch(carp, 1000);
    // The question about the prize fails once, so the state stays at Finished and doesn't become
    // HasReward.
    service->Fail("PondFishingContestRewardInfoReq", Fault::Parse("BadTownId*1"));
    SkipToTheEnd();
    // Longer than the rest, so a new contest would be possible if no prize were outstanding.
    SkipTime(Minutes(2));
    ASSERT_EQ(Pond().JoinState, Finished);
    int fame = Fame();
    // The tap on the button for a new contest brings up the old prize first.
    OpenAContest();
    Collect();
    EXPECT_GT(Fame(), fame);
}

TEST_F(PondContestsPlay, TheChampionGetsAPoster) {
    StartGrown();
    // Must be on before the events are recorded below.
    GameConfig::Logging->UserLogToHub = true;
    LoggedEvents events;
    OpenAContest();
    SkipTime(Minutes(2));
    Catch(carp, 600);
    // The three are sent without a pause. With the carp the player has four fish: 600 + 3 × 2800 g
    // would be 9000 g, but the lightest drops out and 8400 g remain.
    for (int fish = 0; fish < 3; ++fish) Land(pike, 2800);
    WaitUntil("the new rank is shown", [] { return Spot("Pond Fishing Rank Toast Widget/Up").Object(); });
    WaitUntilCalm();
    EXPECT_TRUE(events.Take().back().starts_with("PondFishingPlay"));
    EXPECT_EQ(Pond().Contest.Get()->MyRecord->CalcTotalWeight(), 3 * 2800) << "the three heaviest count";
    for (auto [rank, way] : {std::pair(4, "Down"), std::pair(1, "Up")}) { // first overtaken, then overtaking others
        // The ranks are announced directly by the service, which saves arranging the catches of
        // others that would lead to them. Rank 4 is a fall from the place just reached, and rank 1
        // a rise from there.
        RunOnService([=] {
            Rules::Notify(player, Rules::Make<Orvo::PondFishingContestChangePlayerRank>(player, rank, /*fame=*/0));
        });
        WaitUntil(
            "the new rank is shown", [=] { return Beside("Pond Fishing Rank Toast Widget/Child", way).Object(); });
        Play(1); // the next rank arrives just before this one hides
        EXPECT_TRUE(Beside("Pond Fishing Rank Toast Widget/Child", way).Object()) << "it stays long enough to be read";
    }
    SkipToTheEnd();
    // Tapped directly, because Collect would wait until all is calm, and the prize would have
    // landed by then.
    Tap("Pond Fishing Widget/Collect");
    WaitUntil("the prize flies", [] { return Magnet::IsAnyFlying(); });
    Play(0.5f);
    auto& widgets = WidgetManager::Instance();
    // The depths can be compared just while poster and prize are both on screen, hence the half
    // second after take-off.
    const int poster = widgets.Find(ExcitingShotWidget::Id)->Get<LayerPanel>()->depth;
    for (auto& prize : widgets.GetUIRoot()->object->GetAllInChildren<Magnet>())
        EXPECT_LT(prize->Get<LayerPanel>()->depth, poster) << "the prize must not cover the poster";
    WaitUntilCalm();
    WaitForText("Champion of the pond!");
    CheckScreen("champion");
    Back();
}

TEST_F(PondContestsPlay, APlayerWithoutACatchIsToldOnceAndCanOpenTheNextContest) {
    StartGrown();
    OpenAContest();
    SkipToTheEnd();
    // The client has already asked by itself at the end, so this second question must not bring
    // the message again.
    NetworkHelper::SendPondFishingContestRewardInfo(); // also sent before the next contest is opened
    WaitForText("You didn't catch anything this time");
    CheckScreen("nothing");
    EXPECT_FALSE(IsTextShown("The contest is over"));
    EXPECT_EQ(Pond().JoinState, NotJoined);
    // Outlasts the first message by a second. One still visible then would be a repetition.
    Play(FloatingMessage::Lifetime + 1);
    EXPECT_FALSE(FindInScene("Floating Message")) << "the message appears only once";
    // Looks at each request from here on and lets it pass without a fault. After the new login the
    // client must not ask again about a result that it has already told.
    service->faultFor = [](auto& request) {
        EXPECT_NE(request.ShortName(), "PondFishingContestRewardInfoReq") << "the message would appear again";
        return Fault();
    };
    LogInAgain();
    SkipTime(Minutes(1));
    OpenAContest();
    EXPECT_EQ(Pond().JoinState, Joined);
}

TEST_F(PondContestsPlay, OpeningOrJoiningTwiceCausesNoError) {
    StartGrown();
    // The first round opens a contest at home, then the visit leads to a neighbour, where the
    // second round joins one. Each request is sent again before the first is answered, and both
    // together may cost one turn at most.
    for (auto begin : {NetworkHelper::SendPondFishingContestOpen, NetworkHelper::SendPondFishingContestJoin}) {
        int turns = Turns();
        begin();
        begin();
        WaitUntilCalm();
        EXPECT_EQ(Pond().JoinState, Joined);
        EXPECT_GE(Turns(), turns - 1);
        Visit(host);
    }
}

TEST_F(PondContestsPlay, TurnsAreBoughtWithCrystals) {
    // Takes the turns away on the service's side, so that the client begins without any.
    StartGrown([] { Rules::PondTokens().count = 0; });
    Visit(host);
    OpenScreen();
    CheckScreen("no turns left");
    int crystals = TItem::Crystals(0).OwnedCount();
    // Keeps the price on screen long enough for four taps, two before and two after the screen is
    // reopened.
    service->Fail("PondFishingTokenAddNowReq", Fault::Parse("late:5*1"));
    for (int again = 0; again < 2; ++again) { // the screen still sells a turn until the response arrives
        if (again) Tap("Main HUD Widget/PondFishing");
        Tap("Pond Fishing Widget/Crystal");
        Tap("Pond Fishing Widget/Crystal");
        if (!again) Back();
    }
    WaitUntilCalm();
    WidgetManager::Instance().Get<PondFishingWidget>()->OnClickSkipCoolTime(); // as if the price were still shown
    WaitUntilCalm();
    // Four taps and one direct call have bought a single turn.
    EXPECT_EQ(Turns(), 1);
    EXPECT_LT(TItem::Crystals(0).OwnedCount(), crystals);
    // The bought turn is enough to take part.
    Tap("Pond Fishing Widget/ButtonJoin");
    WaitUntilCalm();
    EXPECT_EQ(Pond().JoinState, Joined);
}

TEST_F(PondContestsPlay, TheGradesTicketsAreCollectedOnce) {
    // Enough for the second step of the grade but not for the third, as the check marks at the end
    // show.
    StartGrown([] { Rules::Me().AvatarFishingGrade->Size = 2000; });
    int tickets = MyAvatar().Ticket->FindItemByRefType(Blueprint::TicketType::PondFishingAuto);
    OpenScreen();
    CheckScreen("grade");
    service->Fail("FishingGradeRewardCollectReq", Fault::Parse("late:4*1"));
    // Taps the button again on a newly opened screen, while the first request is still unanswered.
    for (int impatient = 0; impatient < 2; ++impatient) {
        Tap("Pond Fishing Widget/RandomBox/Collect");
        Tap("Main HUD Widget/PondFishing");
    }
    WaitUntilCalm();
    auto collect = Spot("Pond Fishing Widget/RandomBox/Collect").Object()->Get<TButtonEnabler>();
    EXPECT_FALSE(collect->enableButton) << "the screen was opened before the response arrived";
    // The two taps together bring the two tickets once.
    EXPECT_EQ(MyAvatar().Ticket->FindItemByRefType(Blueprint::TicketType::PondFishingAuto), tickets + 2);
    Back();
    OpenScreen();
    WaitForText("Open a contest");
    Choose("Pond Fishing Widget/2/Off"); // the angler's grade
    EXPECT_TRUE(Spot("Pond Fishing Widget/Step/2/Check").Object());
    EXPECT_FALSE(Spot("Pond Fishing Widget/Step/3/Check").Object());
    Back();
}
}
