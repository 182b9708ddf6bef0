// Casting at the pond during a contest, and what happens when a cast is interrupted.
#include "characters/attachments/pond_fishingrod.h"
#include "characters/players/player_character.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/render/line_renderer.h"
#include "engine/render/material.h"
#include "features/rewards/floating_pond_message.h"
#include "foundation/text/format.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/fish.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "requests/avatar/outfit_requests.h"
#include "requests/games/pond_fishing_requests.h"
#include "services/rules/player.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/games/lemur_game_data.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/pond_cast.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/ui_manager.h"
#include "world/fish/fish_manager.h"
#include "world/fish/pond_fish_object.h"
#include "world/fish/waters.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_visibility.h"

namespace {
// Plays casts with the wheel as a player would. Each cast passes through the character's states,
// from turning and casting to holding, pulling or releasing, and the catch. The helpers wait for
// these states and not for fixed times.
class PondPlay : public PlayTest {
protected:
    using enum E_CHARACTER_STATE;
    static constexpr int autoTicket = 3003;
    // A place at the water, so that a cast begins without a long walk.
    const GridPos bank{15, -34};
    const Spot pond = Thing(IdentifierType::Pond), wheel = "Pond Fishing Reel Widget/Wheel";

    static PondFishingData& Pond() { return *Data().Town->PondFishing; }
    // Null while no rod is in hand, so a wait that may begin before the cast has to test it first.
    static Ptr<PondFishingrod> Rod() { return PondFishingrod::Of(Player()); }
    // The player's total in the running contest, in grams. There must be a contest that the player
    // has joined.
    static int Caught() { return Pond().Contest.Get()->MyRecord->CalcTotalWeight(); }

    void StartContest(Action<> arrange = nullptr) {
        StartGrown(arrange);
        TeleportTo(bank);
        OpenContest();
    }
    // Opens it by request and not on the screen, so no screen has to be closed before the pond is
    // tapped.
    void OpenContest() {
        NetworkHelper::SendPondFishingContestOpen();
        WaitUntil("the contest opens", [] { return Pond().IsStarted(); });
    }
    // Both the interface and the character have to be in the cast, as one may change a little
    // before the other.
    void WaitForCast(E_CHARACTER_STATE state) {
        WaitUntil("the player is in " + Name(state),
            [=] { return State() == UIState::PondFishing && Player()->IsInState({state}); });
    }
    // Ends when the wheel has an effect, with nobody holding it. The caller decides whether to
    // pull, wait or break off.
    void AwaitBite() {
        Tap(pond);
        WaitUntil("a fish bites", [] { return Rod() && Rod()->CanPressWheel(); });
        Play(0.4f);
    }
    // Keeps the wheel pressed while the condition holds and then lets go, so the wheel is free
    // again for the next call.
    void HoldWheelWhile(Fn<bool()> holds) {
        Press(wheel);
        WaitUntil("the reel turns", [&] { return !holds(); });
        Release();
    }
    // Reels the fish in as a good player would.
    void ReelIn() {
        // Without a rod this is false, so neither wait below can hang on a fish that is gone.
        auto resists = [] { return Rod() && Rod()->GetFishState() == E_POND_FISH_STATE::RESIST; };
        auto isLanded = [] { return Player()->IsInState({POND_FISHING_CATCH}); };
        // Alternates between pulling while the fish is calm and letting go while it resists.
        // Pulling on would snap the line, and not pulling at all would lose the fish. A catch ends
        // either wait, and then the loop.
        while (!isLanded()) {
            HoldWheelWhile([&] { return !resists() && !isLanded(); });
            WaitUntil("the fish tires", [&] { return !resists(); });
        }
    }
    // Shared by the tests for every way in which a cast may end. A remainder of the rod, line,
    // float, fish, effects or screens would disturb the next cast.
    void ExpectNothingLeftOfTheCast() {
        // The cast ends by itself or has been broken off by the caller; this doesn't end it.
        WaitFor(UIState::Normal);
        Play(3); // the fish swims off
        EXPECT_TRUE(Player()->IsInState({IDLE}));
        EXPECT_FALSE(Player()->GetEquippedTool());
        EXPECT_EQ(FishManager::Instance().Count(), 0);
        EXPECT_FALSE(Player()->object->GetInChildren<LineRenderer>());
        EXPECT_FALSE(GOHelper::FindChild(Player()->object, "cork_helper"));
        for (auto* left : {"FX_FishingSpot", "FX_fish_WaterBounceA01"}) EXPECT_FALSE(FindInScene(left)) << left;
        // The names are completed to, for example, "Pond Fishing Reel Widget".
        for (auto* screen : {"Reel", "HP", "Best", "Rank Board"})
            EXPECT_FALSE(WidgetManager::Instance().IsActive(Format("Pond Fishing {0} Widget", screen))) << screen;
    }
};

TEST_F(PondPlay, AFishIsReeledInAndCounts) {
    StartContest();
    const auto health = Blueprint::ConstantType::PondFishingFishHealth;
    Row<Blueprint::Constant>(health)->Value = "250"; // so that even the smallest fish resists before it tires
    WaitForText("Tap the pond");
    CheckScreen("ready");
    // The hint has to make way for the camera.
    Tap("Main HUD Widget/Camera");
    WaitUntil("nothing covers the picture", [] { return !IsTextShown("Tap the pond"); });
    Back();
    // Looks away from the pond while the player stays at the bank, so the hint depends on the view
    // and not just on the place.
    BringCameraTo(Thing(IdentifierType::House).Object()->WorldPosition());
    Play(1);
    EXPECT_FALSE(IsTextShown("Tap the pond")) << "the player looks at something else";
    for (int steps = 0; steps < 8; ++steps) {
        TurnWheel(-1);
        Play(0.2f);
    }
    BringCameraTo(Thing(IdentifierType::Pond).Object()->WorldPosition() + Vec3{0, 0, 14});
    Play(1);
    CheckScreen("the pond from afar");
    Tap(pond);
    WaitForCast(POND_FISHING_HOLD);
    WaitUntil("the standings are shown", [] { return bool(Spot("Pond Fishing Best Widget/Time/Label").Object()); });
    // The label is given a moment to be filled, but not a whole second.
    Play(0.1f);
    EXPECT_NE(Spot("Pond Fishing Best Widget/Time/Label").Object()->Get<TextLabel>()->text, "") << "empty on opening";
    WaitUntil("a fish appears", [] { return Rod()->IsFishAround(); });
    // A point 0.7 from the float towards the player must still be water. A float right at the edge
    // would have its fish swim on the bank.
    EXPECT_TRUE(HabitatAt(MoveTowards(Rod()->GetCorkPosition(), Player()->object->WorldPosition(), 0.7f))) << "on land";
    Play(1);
    CheckScreen("a fish appears");
    Tap(wheel); // has no effect yet
    EXPECT_TRUE(Player()->IsInState({POND_FISHING_HOLD}));
    WaitUntil("the fish bites", [] { return Rod()->CanPressWheel(); });
    Play(0.6f);
    WaitForText("Hold the reel");
    CheckScreen("it bites");
    // Holds the wheel until the fish resists and then lets go, which puts the player into the
    // releasing state awaited next.
    HoldWheelWhile([] { return Rod()->GetFishState() != E_POND_FISH_STATE::RESIST; });
    WaitForCast(POND_FISHING_RELEASE);
    // The colour is read from the line's own material. A taut line is clearly more red than green.
    auto line = Player()->object->GetInChildren<LineRenderer>()->OwnMaterials().at(0)->GetColor(Material::MainColor);
    EXPECT_GT(line.r, line.g + 0.1f) << "the line is taut";
    Play(0.4f);
    CheckScreen("it resists");
    // The fish's state and the player's are separate: the fish calms down by itself, but the
    // player doesn't pull until the wheel is pressed.
    WaitUntil("the fish rests", [] { return Rod()->GetFishState() == E_POND_FISH_STATE::NOT_RESIST; });
    Play(0.2f);
    EXPECT_TRUE(Player()->IsInState({POND_FISHING_RELEASE})) << "nobody holds the wheel";
    ReelIn();
    WaitForText("You've caught a");
    Play(0.5f);
    CheckScreen("caught");
    WaitUntilCalm();
    ExpectNothingLeftOfTheCast();
    EXPECT_GT(Caught(), 0);
}

TEST_F(PondPlay, AReelThatIsHeldBeforeTheBitePullsTheFish) {
    StartContest();
    Tap(pond);
    WaitUntil("a fish appears", [] { return Rod() && Rod()->IsFishAround(); });
    // Pressed before the wheel has an effect and not pressed again. The pull has to begin by
    // itself once the fish bites.
    Press(wheel);
    WaitForCast(POND_FISHING_PULL);
    // Holding on while the fish resists brings up the advice, and there is still time to let go
    // and land it.
    WaitForText("let go while the fish thrashes");
    Release();
    ReelIn();
    ExpectNothingLeftOfTheCast();
}

TEST_F(PondPlay, ADistantTapLeadsToTheBankAndTheBackKeyEndsTheCast) {
    // The player isn't taken to the bank first, so the tap begins with a walk.
    StartGrown();
    OpenContest();
    Tap(pond);
    Play(1);
    // Opening a screen gives up the walk. If the cast began all the same on arrival, it would take
    // the place of the screen.
    Tap("Main HUD Widget/PondFishing"); // a screen opened on the way stays
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::GUIView);
    Back();
    // Brings the pond back into view for the next tap.
    BringCameraTo({15, 0, -42});
    Play(1);
    Tap(pond);
    WaitForCast(POND_FISHING_HOLD);
    EXPECT_LT(DistanceTo(pond), 10);
    Play(1);
    Back();
    ExpectNothingLeftOfTheCast();
    TeleportTo({24, -38}); // a few steps from the water
    // Measured before the walk. Going round to another bank could end farther from the pond than
    // the start.
    const float before = DistanceTo(pond);
    Tap(pond);
    WaitForCast(POND_FISHING_HOLD);
    EXPECT_LE(DistanceTo(pond), before) << "the player takes the nearest bank";
    Back();
    ExpectNothingLeftOfTheCast();
}

TEST_F(PondPlay, TwoAnglersOnTheSameBankStandSideBySide) {
    StartGrown();
    OpenContest();
    // Far enough for a long walk. Both rounds start here, so without the guest the player would
    // choose the same bank each time.
    const GridPos farOff{-34, 10};
    TeleportTo(farOff);
    Tap(pond);
    WaitForCast(POND_FISHING_HOLD);
    // The place that the player takes when alone, and which the guest then occupies.
    const Vec2 taken = Player()->currentPosition;
    Back();
    ExpectNothingLeftOfTheCast();
    // The last argument lets the game go on while the guest waits for something.
    Guest guest(*service, Rules::Neighbours[2], player, [this] { Step(); });
    for (bool isThere : {true, false}) {
        TeleportTo(farOff);
        // In the first round she already stands on the place. In the second she starts three units
        // away along both axes and sets off just before the player does.
        guest.Send(guest.SpawnAt(isThere ? taken : taken + Vec2{-3, 3}, /*height=*/0));
        WaitUntilCalm();
        if (!isThere) guest.Send(guest.MoveTo(taken)); // both players arrive at the same time
        Tap(pond);
        WaitForCast(POND_FISHING_HOLD);
        // The player must end up beside her, more than one unit away, in both rounds.
        EXPECT_GT(Length(Player()->currentPosition - taken), 1);
        CheckScreen("two anglers");
        Back();
        ExpectNothingLeftOfTheCast();
    }
}

TEST_F(PondPlay, ATapOnThePondLeadsToItsContest) {
    StartGrown();
    // Without a contest the tap opens the screen that offers one and doesn't begin a cast.
    Tap(pond);
    WaitForText("Open a contest");
    Back();
    OpenContest();
    auto& lemurGame = Data().Town->LemurGame->State;
    auto before = lemurGame.Get();
    // The game is set for the length of one call. The pond is selected directly and not by a tap,
    // so that the old state is back before a frame passes and nothing else reacts to it.
    lemurGame = LemurGameState::Playing;
    UIManager::Instance().SelectTarget(pond.Object());
    lemurGame = before;
    WaitForText("can't fish during a lemur game");
    Visit(Rules::Neighbours[2]);
    // The player hasn't joined the neighbour's contest, so the same tap now invites them to.
    Tap(pond);
    WaitForText("Take part");
    Back();
}

TEST_F(PondPlay, ABeginnerSeesAtWhichLevelThePondOpens) {
    // Begins with a new player, unlike the other tests, whose player has already reached the level
    // of the pond.
    Start();
    Tap(pond);
    WaitForText("Pond");
    WaitForText("15");
    Play(3);
}

TEST_F(PondPlay, ALateResponseAboutClothesLeavesTheRodInThePlayersHand) {
    StartContest();
    // Delays the response so that it arrives in the middle of the cast.
    service->Fail("OutfitAddReq", Fault::Parse("late:3*1"));
    // Puts on what the player already wears. The response still deals with the appearance of a
    // character who is holding a rod.
    NetworkHelper::SendOutfitAdd(MyAvatar().Appearence->GetAvatarOutfit()->BodyRef);
    AwaitBite();
    Back();
    ExpectNothingLeftOfTheCast();
}

TEST_F(PondPlay, NeverPullingOrNeverGivingLineLosesTheFish) {
    StartContest();
    Ref<Orvo::PondFishingPlayEndReq> told;
    // Keeps a copy of the request, as the reference is valid just during the call.
    service->OnRequest<Orvo::PondFishingPlayEndReq, Orvo::PondFishingPlayEndAck>(
        [&](auto&, const auto& request, auto&) { told = New<Orvo::PondFishingPlayEndReq>(request); });
    service->OnRequest<Orvo::PondFishingPlayBeginReq, Orvo::PondFishingPlayBeginAck>(
        [](auto&, const auto&, auto& ack) { // a strong fish
            ack.FishRef = 15003;
            ack.FishSize = 3000;
        });
    AwaitBite();
    // Nobody touches the wheel after the bite, so the fish escapes.
    SkipTime(Seconds(65));
    WaitForText("got away");
    // The late taps on the wheel must not be taken for taps on the ground, which would make the
    // player walk.
    const Vec2 place = Player()->currentPosition;
    Play(0.5f);
    Tap(wheel); // too late, but the tap isn't meant for anything else
    Play(0.6f);
    EXPECT_EQ(Player()->currentPosition, place);
    EXPECT_EQ(FishManager::Instance().Count(), 1) << "the fish swims off, without the rod";
    EXPECT_FALSE(Rod());
    ExpectNothingLeftOfTheCast();
    WaitForText("Tap the pond");
    ASSERT_TRUE(told);
    EXPECT_EQ(told->PlayResult, Orvo::PondFishingPlayResult::Miss);
    // The time reported includes the 65 seconds skipped and the moments before them.
    EXPECT_GT(told->PlayTimeSec, 65);

    AwaitBite();
    // Now the opposite: the wheel is held without a break until the line snaps.
    Press(wheel);
    WaitForText("snapped");
    // Three rounds of 0.9 and 0.35 seconds, nearly four in all, in which the wheel has already
    // lost its meaning. None of them may start a new cast.
    for (int pulls = 0; pulls < 3; ++pulls) { // the player continues as before
        Play(0.9f);
        Release();
        Play(0.35f);
        Press(wheel);
    }
    EXPECT_EQ(State(), UIState::Normal);
    // The last round left the wheel pressed.
    Release();
    EXPECT_EQ(Player()->currentPosition, place);
    ExpectNothingLeftOfTheCast();
}

// Breaks off at five moments in two ways. Without the warp during the turn there are nine cases,
// each of which has to leave the player ready for the next.
TEST_F(PondPlay, CancellingAtAnyMomentLeavesNothingBehind) {
    StartContest();
    const Action<> ways[] = {
        [this] { Back(); },
        [] { Player()->WarpTo(Player()->currentPosition); },
    };
    for (auto moment : {TURN, POND_FISHING_CAST, POND_FISHING_HOLD, POND_FISHING_PULL, POND_FISHING_CATCH})
        for (auto& breakOff : ways) {
            if (&breakOff != ways && moment == TURN) continue; // a warp doesn't end the cast yet
            SCOPED_TRACE(Name(moment) + (&breakOff == ways ? " by the back key" : " by a warp"));
            // The earlier cases take time, and the contest may have ended meanwhile. Two minutes
            // are more than the rest that a pond needs.
            if (!Pond().IsStarted()) {
                SkipTime(Minutes(2));
                OpenContest();
            }
            // Pulling and catching need a fish on the hook. The other three states follow from the
            // tap alone.
            if (moment == POND_FISHING_PULL || moment == POND_FISHING_CATCH) {
                AwaitBite();
                Press(wheel);
                if (moment == POND_FISHING_CATCH) {
                    // ReelIn presses the wheel itself, so it has to be free.
                    Release();
                    ReelIn();
                }
            } else {
                Tap(pond);
            }
            WaitForCast(moment);
            Step();
            breakOff();
            // In this case the wheel was still held when the cast was broken off.
            if (moment == POND_FISHING_PULL) Release();
            if (moment == POND_FISHING_CATCH) Play(2); // the player keeps cheering
            ExpectNothingLeftOfTheCast();
            // Checked after each case, so that a fault is reported under the case that caused it.
            EXPECT_EQ(Faults(), Texts());
        }
}

TEST_F(PondPlay, ThePlayerShakesTheirHeadIfTheContestEndsOnTheWay) {
    StartGrown();
    OpenContest();
    Tap(pond);
    Play(2);
    // Makes sure that the contest really ends during the walk and not after the arrival.
    EXPECT_TRUE(Player()->IsOnItsWay());
    FullGameTest::Skip(Pond().Contest.Get()->WillCloseAt - ServerClock->Now()); // without waiting for the walk
    // The animation takes the place of the cast that would have followed.
    WaitFor(PLAY_ANIM);
    ExpectNothingLeftOfTheCast();
}

TEST_F(PondPlay, TheEndOfTheContestEndsTheCast) {
    constexpr int carp = 15000;
    StartContest();
    // Gives the player a catch that counts, because without one there would be no prize at the
    // end.
    NetworkHelper::SendPondFishingPlayEnd(
        carp, /*fishSize=*/1000, /*playTimeMS=*/9, /*lineTension=*/0, /*ticketRef=*/0);
    AwaitBite();
    Press(wheel);
    Play(1);
    // The wheel is still held and the fish still on the line at the end of the contest. It is
    // released after the message has appeared.
    FullGameTest::Skip(Pond().Contest.Get()->WillCloseAt - ServerClock->Now()); // before the second fish is landed
    WaitForText("This contest is over");
    Release();
    WaitForText("Here is your prize");
    EXPECT_FALSE(IsTextShown("This contest is over")) << "it would cover the prize";
    WaitUntilCalm();
    CheckScreen("the prize");
    Choose("Pond Fishing Widget/Collect");
    ExpectNothingLeftOfTheCast();
    SkipTime(Minutes(1));
    OpenContest();
    // With a new contest the hint returns, so the interrupted cast hasn't blocked the pond.
    WaitForText("Tap the pond");
}

TEST_F(PondPlay, AJourneyAndANewLoginEndTheCast) {
    StartContest();
    AwaitBite();
    // Leaving the town takes away the pond, the rod and the fish while the cast still uses them.
    Visit(Rules::Neighbours[0]);
    ExpectNothingLeftOfTheCast();
    Visit(player);
    // The return may end elsewhere in the town, so the player is put at the bank again. The
    // contest at home is still running.
    TeleportTo(bank);
    AwaitBite();
    LogInAgain();
    ExpectNothingLeftOfTheCast();
}

TEST_F(PondPlay, ATutorialsCastNeedsNoContest) {
    StartGrown();
    TeleportTo(bank);
    // Begins the cast directly at a marked spot, without a tap on the pond, which would offer a
    // contest first.
    PondCast::Begin(PondCast::MarkSpot({15, -0.9f, -39}), /*isGuideMode=*/true, /*isAutoMode=*/false);
    // Held by the test, because the manager goes on to another state when the cast ends, and the
    // result is asked for after that.
    Ref<UIStatePondFishing> cast = As<UIStatePondFishing>(UIManager::Instance().GetUIStateBase());
    WaitUntil("a fish bites", [] { return Rod() && Rod()->CanPressWheel(); });
    Play(0.4f);
    ReelIn();
    // In a tutorial the fish and its weight are fixed.
    WaitForText("You've caught a Carp: 1.5");
    ExpectNothingLeftOfTheCast();
    EXPECT_TRUE(cast->GetIsCatched());
}

TEST_F(PondPlay, AutomaticFishingUsesTicketsUntilItIsStopped) {
    // Adds the difference to three, so the player has exactly three tickets: with one already
    // owned two are added, and with five, two are taken away.
    StartContest(
        [] { Rules::Gain(Rules::Stock::Ticket, autoTicket, 3 - Rules::OwnedCount(Rules::Stock::Ticket, autoTicket)); });
    service->Fail("PondFishingPlayEndReq", Fault::Parse("late:6*1"));
    Tap("Floating Pond Message/ButtonAuto");
    WaitForCast(POND_FISHING_CATCH);
    // The second cast follows the catch without a tap.
    WaitForCast(POND_FISHING_CAST);
    EXPECT_TRUE(Spot("ButtonAuto/Rotate").Object()->Get<RotationTween>()->Enabled()) << "the button turns";
    Play(1); // the HUD slides away
    EXPECT_GT(Caught(), 0);
    CheckScreen("it fishes by itself");
    WaitUntil("the next fish bites", [] { return Rod() && Rod()->CanPressWheel(); });
    // The same button stops the fishing. This breaks off the second cast, so just the first fish
    // has used a ticket and two are left.
    Tap("Floating Pond Message/ButtonAuto");
    ExpectNothingLeftOfTheCast();
    enum { Stopped, OwnCastFollows, Landed };
    // The values count the tickets used so far in this loop. Stopping before the catch uses none
    // and leaves 2 - 0 = 2; the next fish leaves 2 - 1 = 1, and the last one 2 - 2 = 0.
    for (int way : {Stopped, OwnCastFollows, Landed}) {
        Tap("Floating Pond Message/ButtonAuto");
        WaitUntil("the next fish bites", [] { return Rod() && Rod()->CanPressWheel(); });
        if (way != Stopped) {
            // Delays the count of the ticket beyond the catch, so the next automatic cast has to
            // wait.
            service->Fail("PondFishingPlayEndReq", Fault::Parse("late:9*1"));
            WaitForCast(POND_FISHING_CATCH);
            Play(3);
            EXPECT_FALSE(Player()->IsInState({POND_FISHING_CAST})) << "the ticket is still being counted";
        }
        if (way == OwnCastFollows) {
            WaitFor(UIState::Normal);
            // A cast by hand begins while the response is still outstanding. When that arrives, it
            // must neither end this cast nor make it automatic.
            Tap(pond);
            WaitForCast(POND_FISHING_HOLD);
            Play(6);
            EXPECT_EQ(State(), UIState::PondFishing);
            EXPECT_FALSE(WidgetManager::Instance().Get<FloatingPondMessage>()->IsAutoMode()) << "fishing by hand";
        }
        // After the last ticket the fishing ends by itself, without the back key.
        if (way != Landed) Back();
        WaitUntil("the tickets are counted", [=] { return MyAvatar().Ticket->GetCount(autoTicket) == 2 - way; });
        Play(0.5f);
        EXPECT_FALSE(IsTextShown("got away")) << "the player has let it go";
        ExpectNothingLeftOfTheCast();
        EXPECT_FALSE(WidgetManager::Instance().Get<FloatingPondMessage>()->IsAutoMode());
        WaitForText("Tap the pond");
    }
}

TEST_F(PondPlay, OtherPlayersSeeTheCast) {
    StartContest();
    Guest guest(*service, Rules::Neighbours[2], player, [this] { Step(); });
    // The guest stands close by at the same bank.
    guest.Send(guest.SpawnAt({10, -33}, /*height=*/0));
    WaitUntilCalm();
    WaitForText("Tap the pond");
    Tap(InstanceID{IdentifierType::Avatar, guest.id});
    Play(0.5f);
    EXPECT_FALSE(IsTextShown("Tap the pond")) << "it would cover her menu";
    CheckScreen("her menu");
    Back();
    WaitForText("Tap the pond");
    AwaitBite();
    // Looks at the latest notification alone, so a state has to be checked before the next one is
    // sent.
    auto told = [&](E_CHARACTER_STATE state) {
        auto route = guest.LastReceived<Orvo::PondFishingRoute>();
        return route && route->CharacterState == Name(state);
    };
    // The player is already holding the rod, but the cast is still the last thing the guest was
    // told.
    EXPECT_TRUE(told(POND_FISHING_CAST));
    Press(wheel);
    WaitUntil("the guest is notified", [&] { return told(POND_FISHING_PULL); });
    Release();
    ReelIn();
    WaitUntil("the guest is notified of the catch", [&] { return told(POND_FISHING_CATCH); });
    // After the catch there is no cast left to describe to a player who arrives now.
    EXPECT_FALSE(As<UIStatePondFishing>(UIManager::Instance().GetUIStateBase())->GetCastPayload());
    ExpectNothingLeftOfTheCast();
    // It is the first fish of the contest, so its weight equals the player's total.
    EXPECT_EQ(guest.LastReceived<Orvo::PondFishingRoute>()->FishSize, Caught());

    SkipTime(Minutes(1)); // in which the guest has caught something, too
    AwaitBite();
    // Makes sure that the arrival read below is the answer to the new one and not to the first.
    guest.receivedRoutes.clear();
    // Arrives again in the middle of a cast. She missed its beginning, so the response to her
    // arrival has to describe it.
    guest.Send(guest.SpawnAt({10, -33}, /*height=*/0));
    WaitUntil("the guest gets a response", [&] { return bool(guest.LastReceived<Orvo::PositionSpawnRoute>()); });
    auto action = guest.LastReceived<Orvo::PositionSpawnRoute>()->Action;
    ASSERT_TRUE(action && action->PondFishingCast);
    EXPECT_EQ(action->PondFishingCast->CharacterState, Name(POND_FISHING_CAST));
    // Ends the cast from outside, by neither the back key nor a catch. The others have to be told
    // of this as well, or they would go on seeing the rod.
    UIManager::Instance().ChangeToBasicState();
    ExpectNothingLeftOfTheCast();
    EXPECT_TRUE(told(POND_FISHING_CANCEL));
    auto rivals = Pond().Contest.Get()->PlayerList;
    auto his = std::ranges::find_if(rivals, [&](auto& rival) { return rival->PlayerID == guest.id; });
    Data().Avatars.at(guest.id)->Character->GetVisibility()->isVisible = true; // normally set when they are drawn
    // The total is in grams and the label in kilograms, so 1500 becomes 1.5.
    WaitForText(StringUtil::GetWeight(float((*his)->CalcTotalWeight()) * 0.001f));
}
}
