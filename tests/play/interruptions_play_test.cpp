// Whatever the player is doing when the connection is lost or the program is killed, they come back to an intact town.
#include "app/startup/game_flow.h"
#include "characters/players/player_character.h"
#include "core/game/server_clock.h"
#include "engine/app/application.h"
#include "jobs/session/login_contexts.h"
#include "platform/hub/quillon_hub_main.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/town.h"
#include "requests/games/pond_fishing_requests.h"
#include "services/rules/player.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"

namespace {
// Starts an activity, breaks it off by losing the connection or killing the program, and checks
// that the player gets back without any fault being reported. Most tests hand the start of their
// activity to Interrupt, which recovers, clears up and compares the faults. As that start runs
// again after each recovery, it has to cope with whatever the previous round left behind; some
// tests therefore reset the service's data and log in again first. The tests about a visit without
// a connection and a login on another device go through their own steps instead.
class InterruptionsPlay : public PlayTest {
protected:
    using enum ActionButtonID;

    // Calls `begin` twice. Cuts the connection after the first call, and kills the program after the second.
    void Interrupt(Action<> begin) {
        begin();
        NoteStep("the connection is lost");
        service->DropConnections();
        Play(2); // until a message appears
        Reconnect();
        EndWhatGoesOn();
        EXPECT_EQ(Faults(), Texts()) << "after the loss of the connection";

        // This second run begins in the town as it was recovered from the first one, not in a
        // fresh town.
        begin();
        NoteStep("the program is killed");
        StartAgain(/*killed=*/true);
        Arrive();
        EndWhatGoesOn();
        EXPECT_EQ(Faults(), Texts()) << "after the end of the program";
    }
    void EndWhatGoesOn() { // a lemur game, or the level-up screen
        // State() is read again after the skip, so a screen that is open by then is closed by the
        // next line.
        if (State() == UIState::LemurGameReady || State() == UIState::LemurGame) SkipTime(Minutes(5));
        if (State() == UIState::GUIView) Back();
        WaitUntilCalm();
    }
    // Interrupts the player at several moments after `begin`.
    void InterruptAfter(std::initializer_list<float> times, Action<> begin) {
        // Each time costs two runs of `begin`, one per kind of interruption: the four times of the
        // door test make eight runs.
        for (float seconds : times)
            Interrupt([=, this] {
                begin();
                Play(seconds);
            });
    }

    // Only sets out and does no waiting of its own, so that the caller can interrupt the journey
    // at a chosen moment.
    static void SetOutFor(int64_t town) {
        GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, Rules::MainTownRef, /*tryVisitHouse=*/false));
    }
    void GoOutdoors() {
        constexpr int mostTaps = 5; // the player may first have to get up
        for (int taps = 0; taps < mostTaps && !Data().IsOutdoor(); ++taps) {
            Tap(Thing(IdentifierType::Warp));
            WaitUntilCalm();
        }
    }
};
}

TEST_F(InterruptionsPlay, DoNoHarmWhileGoingThroughADoor) {
    StartGrown();
    InterruptAfter({0.1f, 0.7f, 1.5f, 3}, [this] {
        // An earlier run may have ended inside the house, where there is no house to tap.
        GoOutdoors();
        Tap(Thing(IdentifierType::House));
        Tap(BuildingEnter);
        // The times of InterruptAfter count from the start of the transition, not from the tap.
        WaitFor(UIState::TransitionPre);
    });
}

TEST_F(InterruptionsPlay, DoNoHarmWhileTravelling) {
    StartGrown();
    // Every run sets out from wherever the last one ended: from home to the neighbour, from
    // anywhere else back home.
    InterruptAfter({0.1f, 1, 4}, [this] { SetOutFor(Data().IsInMyTown() ? Rules::Neighbours[0] : player); });
}

TEST_F(InterruptionsPlay, AVisitThatBeginsWithoutAConnectionArrives) {
    StartGrown();
    service->DropConnections();
    WaitUntil("a message appears", [] { return bool(Message()); });
    DestroyNow(Message()->object); // its button would lead back to the title
    // Reconnect is never called here, so the visit has to get through without it.
    Visit(Rules::Neighbours[0]);
    Visit(player);
}

TEST_F(InterruptionsPlay, DoNoHarmWhileFishing) {
    constexpr int plainFloat = 20601;
    const GridPos cove{-4, 28}, shore{-4, 22};
    StartGrown([] { Rules::Gain(plainFloat, 50); });
    InterruptAfter({0, 5}, [=, this] {
        RunOnService([] { Rules::Me().FishKeepnet = nullptr; }); // the last cast may have caught a fish
        // The keepnet was emptied on the service's side; the new login brings the game in line
        // with it.
        LogInAgain();
        TeleportTo(shore);
        Tap(cove);
        // The number in the path is that of plainFloat, so the two must change together.
        Drag("Fishing Rod Widget/20601", Thing(IdentifierType::FishingSpot));
        WaitFor(E_CHARACTER_STATE::FISHING_HOLD);
    });
}

TEST_F(InterruptionsPlay, DoNoHarmDuringAFishingContest) {
    StartGrown();
    InterruptAfter({0, 8}, [this] {
        TeleportTo({15, -34});
        // The contest opened by an earlier run may still be going on, and then it is joined as it
        // is.
        if (!Data().Town->PondFishing->IsStarted()) {
            NetworkHelper::SendPondFishingContestOpen();
            WaitUntil("the contest opens", [] { return Data().Town->PondFishing->IsStarted(); });
        }
        Tap(Thing(IdentifierType::Pond));
        WaitFor(UIState::PondFishing);
    });
}

TEST_F(InterruptionsPlay, DoNoHarmDuringTheLemurGame) {
    StartGrown();
    InterruptAfter({0, 6}, [this] {
        // Every run needs a game that can be joined from its beginning, so the last one is removed
        // and the schedule starts now.
        RunOnService([] {
            Rules::Town().LemurGame = nullptr;
            Rules::Town().LemurSchedule = Rules::Make<Orvo::LemurSchedule>(Rules::Now());
        });
        LogInAgain();
        Tap(Thing(IdentifierType::Clover));
        Tap(LemurGameJoin);
        WaitFor(UIState::LemurGameReady);
    });
}

TEST_F(InterruptionsPlay, DoNoHarmWhilePlacingAndMovingThings) {
    constexpr int bench = 50501;
    StartAtLevel(5, [] { Rules::Earn(Rules::Coin, 5000); });
    // The bench is never confirmed here, so both runs can use the same spot.
    Interrupt([this] { DragFromCatalogue(CatalogueTab::ArtifactShop, bench, {-24, 14}); });
    // `row` lives on between the two calls: the first bench goes to row 14, the second to row 16,
    // because the first may already stand on its spot.
    Interrupt([this, row = 14]() mutable {
        DragFromCatalogue(CatalogueTab::ArtifactShop, bench, {-24, row});
        Tap("MoveOutdoor Widget/Place");
        row += 2;
    });
    // Picks up a bench that the step before has placed.
    Interrupt([this] { PickUp(Thing(IdentifierType::FieldDeco, bench)); });
}

TEST_F(InterruptionsPlay, DoNoHarmDuringAQuestTalkOrAHarvest) {
    constexpr int wiz = 2001;
    Start();
    Interrupt([this] {
        Tap("Quest Widget/Main");
        WaitUntilCalm();
        Tap(QuestTalk);
        WaitForText("Bring in your wheat");
    });
    Interrupt([this] {
        Tap(InstanceID{IdentifierType::Farm, 1});
        Press(FarmHarvest);
        MoveFingerTo(InstanceID{IdentifierType::Farm, 1});
        // The finger isn't lifted, so the harvest is interrupted in the middle of the gesture.
        MoveFingerTo(InstanceID{IdentifierType::Farm, 2});
    });
    Tap(Thing(IdentifierType::Npc, wiz));
    Tap(QuestTalk);
    Tap(Labelled("Accept"));
    service->DropConnections(); // the request or its response gets lost
    Play(2);
    Reconnect();
}

TEST_F(InterruptionsPlay, ALoginOnAnotherDeviceIsReportedAndEndsThisGame) {
    StartGrown();
    for (float travelling : {0, 1, 2}) { // at home, between two towns, and on arrival
        if (travelling) SetOutFor(Rules::Neighbours[0]);
        Play(travelling);
        // The guest logs in as the same player with the same access token, which makes it a second
        // login to this account.
        Guest otherDevice(*service, player, player, [this] { Step(); }, QuillonHubMain::GetAccessToken());
        int told = WaitForResultCode();
        // The exact code is only required at home; during or after a journey any result code will
        // do.
        EXPECT_TRUE(travelling || told == 6600) << told;
        Play(5); // the lost connection must not be reported as well
        CheckScreen("logged in elsewhere");
        Confirm();
        EXPECT_TRUE(Application::Quitting());
        otherDevice.Send(otherDevice.MoveTo({0, 0})); // the other device can play on
        // Confirming has ended the game in the regular way, so it isn't started as killed. The
        // next round needs it running again.
        StartAgain(/*killed=*/false);
        Arrive();
    }
}

TEST_F(InterruptionsPlay, DoNoHarmDuringALevelUp) {
    // The experience is granted during the set-up, so the activity itself only has to let a second
    // pass.
    Start([] { Rules::AddExp(5000); });
    Interrupt([this] { Play(1); });
}
