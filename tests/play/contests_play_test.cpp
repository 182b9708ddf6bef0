// The lemur game, at home and at a neighbour's.
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/render/camera.h"
#include "engine/time/local_clock.h"
#include "foundation/text/format.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "play/audit.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/money.h"
#include "requests/games/lemur_game_requests.h"
#include "requests/games/pond_fishing_requests.h"
#include "requests/production/farm_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/games/lemur_game_data.h"
#include "state/games/lemur_gem_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/effects/tip_icon_manager.h"
#include "world/environment/sky_manager.h"
#include "world/lemur_game/clover_controller.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_gem_controller.h"
#include "world/objects/ground_casts.h"

// Plays the lemur game from both sides, as the host at home and as a guest in a neighbour's town,
// and checks screen, state and payment against what the service keeps. A round goes through fixed
// phases: a clover appears, the player joins, a countdown runs, gems are smashed and a result is
// collected or expires. The fixture's helpers each cover one phase and expect the state that the
// phase before it leaves, so their order matters. Between phases the tests jump to the times held
// in Game(). The audit compares the client's score with the player's entry on the service.
AUDIT(LemurGame) {
    auto shown = DataManager::Instance().Town->LemurGame;
    audit.CheckUnlocked("the lemur game", shown);
    auto kept = Rules::Town().LemurGame;
    // Null both in a town without a game and in a game that the player hasn't joined; the client
    // must show 0 then.
    auto mine = kept ? Rules::Find(kept->PlayerList, &Orvo::LemurGamePlayer::PlayerId, Rules::MyId()) : nullptr;
    audit.Compare("score in the lemur game", shown->MyScore.Get(), mine ? mine->PlayerScore : 0);
}

namespace {
class ContestsPlay : public PlayTest {
protected:
    // Two different neighbours: rosa comes to the player's town as a guest, while host is visited
    // in a town of its own.
    static constexpr int64_t rosa = Rules::Neighbours[0], host = Rules::Neighbours[2];

    // Looks the town up on each call, because a visit replaces it. Copy a time or score before
    // travelling if it is needed afterwards.
    static LemurGameData& Game() { return *Data().Town->LemurGame; }
    static LemurGameManager& Meadow() { return LemurGameManager::Instance(); }
    static int Hearts() { return TItem::Hearts(0).OwnedCount(); }
    static int Turns() { return MyAvatar().UpdateTokenLastCount(Blueprint::TokenType::Lemur); }

    // Turns a point in time into a distance from the server clock: at 12:00, a time of 12:05 skips
    // five minutes.
    void SkipTo(DateTime time) { SkipTime(time - ServerClock->Now()); }

    // Schedules a game from the present moment on before play starts, then waits, since the clover
    // follows only once the client has acted on the schedule.
    void StartWithClover() {
        StartGrown([] { Rules::Town().LemurSchedule = Rules::Make<Orvo::LemurSchedule>(Rules::Now()); });
        WaitUntil("the clover appears", [] { return bool(Meadow().Clover); });
    }
    // Stops after the second tap without waiting for an answer, so that a test can go on with
    // WaitForGems or with the message of a refusal.
    void PressTheClover() {
        Tap(Thing(IdentifierType::Clover));
        Tap(ActionButtonID::LemurGameJoin);
    }
    // Call it after a join. It passes through the countdown into the game and ends with a tool in
    // the player's hand and the animals gone, the opposite of what ExpectAnEmptyMeadow checks.
    void WaitForGems() {
        WaitFor(UIState::LemurGameReady);
        Play(2);
        CheckScreen("countdown");
        WaitFor(UIState::LemurGame);
        EXPECT_TRUE(Player()->GetEquippedTool());
        EXPECT_TRUE(AnimalManager::Instance().Ctrls.empty());
    }

    static float ZoomRate() { return GameManager->Scene->CameraController->currentSetting.zoomRate.value; }

    // Picks a gem that lasts long enough to be reached and struck: unbroken, with more than eight
    // seconds left. Passing a gem as other leaves that one out, so FreshGem(FreshGem()) finds a
    // second. The result is null if none fits, which is why callers wait first.
    static Ref<LemurGemController> FreshGem(Ref<LemurGemController> other = nullptr) {
        auto isFresh = [](auto& gem) {
            return gem->Data->DespawnAt - ServerClock->Now() > Seconds(8) && !gem->Object->IsBroken;
        };
        for (auto& [id, gem] : Meadow().Gems)
            if (gem != other && isFresh(gem)) return gem;
        return nullptr;
    }
    void SmashAGem() {
        WaitUntil("there is a fresh gem", [] { return bool(FreshGem()); });
        auto gem = FreshGem();
        // Worked out before the tap, because the score changes once the hit counts. With a score
        // of 30 and a gem worth 10, the wait below is for 40.
        int expected = Game().MyScore + gem->Data->LemurGemRef->HitScore;
        Tap(gem->ID());
        WaitUntil("its score is added", [expected] { return Game().MyScore == expected; }, /*seconds=*/10);
        Play(1.5f);
    }

    // The state after a game, whether it was played, left or missed: nothing of it remains in the
    // scene or on the screen, and the animals are back.
    void ExpectAnEmptyMeadow() {
        EXPECT_FALSE(Meadow().Clover || Meadow().LemurPlay);
        EXPECT_TRUE(Meadow().Gems.empty());
        EXPECT_FALSE(Player()->GetEquippedTool());
        EXPECT_FALSE(WidgetManager::Instance().IsActive("LemurGame HUD Widget"));
        EXPECT_FALSE(TipIconManager::Instance().Tips.at(Blueprint::TipIconType::LemurGame).Active);
        EXPECT_FALSE(AnimalManager::Instance().Ctrls.empty());
    }
};

TEST_F(ContestsPlay, TheHostSmashesGemsAndIsPaidOnce) {
    StartWithClover();
    BringCameraTo(Player()->object->WorldPosition());
    Play(1);
    EXPECT_TRUE(Spot("Avatar Locator Widget/nick").Object()) << "the player's name shows until there is a score";
    // Both are noted before joining: the reward must raise the hearts, while a host's turns must
    // stay as they are. A guest pays one turn instead.
    int hearts = Hearts(), turns = Turns();
    Tap(Thing(IdentifierType::Clover));
    Play(1);
    CheckScreen("clover");
    // Read before the game moves the camera, to check at the end that the old zoom has come back.
    float zoomRate = ZoomRate();
    Tap(ActionButtonID::LemurGameJoin);
    WaitForGems();
    for (int gems = 0; gems < 3; ++gems) SmashAGem();
    // Sets the client's total to exactly what this reward row asks for and fires the effect by
    // hand, so the heart lights up without depending on how fast the neighbours score.
    Game().TotalScore = Row<Blueprint::LemurScoreReward>(2)->Score;
    Game().OthersGemFxFire.OnNext({});
    EXPECT_EQ(Spot("LemurGame HUD Widget/1/heart/qty").Object()->Get<TextLabel>()->color.a, 1) << "score reached";
    auto camera = GameManager->Scene->CameraController;
    Vec3 meadow = camera->GetLookAtPos();
    // A spot on the ground a few units from the centre of the view, converted to pixels. Pressing
    // it briefly sends the player walking, and the camera must not follow.
    Vec3 beside = Camera::Main()->WorldToScreen(meadow + Vec3{5, 0, 4});
    Input->Press({beside.x, beside.y});
    Play(0.1f);
    Input->Release();
    Play(2);
    EXPECT_LT(Length(camera->GetLookAtPos() - meadow), 0.1f) << "the gems stay in view while the player walks";
    // Nightfall would normally change the music. During the game its own track has to keep
    // playing, and the night track is expected only after the result.
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearNight, /*variationTime=*/1);
    Play(3);
    EXPECT_EQ(Music(), "BGM-LemurGame");
    WaitForText("(" + std::to_string(Game().MyScore) + ")");
    EXPECT_GT(Game().TotalScore.Get(), Game().MyScore.Get()) << "the neighbours play along";
    CheckScreen("playing");

    FullGameTest::Skip(Game().PlayEndAt.Get() - ServerClock->Now()); // SkipTime would let some of the cheering pass
    WaitUntil("the player cheers", [] { return Player()->HasEmotion(); });
    EXPECT_EQ(ZoomRate(), 1.5f) << "the camera looks at the player";
    WaitForText("Your reward");
    Play(3);
    CheckScreen("result");
    Tap("LemurGame Result Widget/Collect");
    WaitUntilCalm();
    int paid = Hearts();
    EXPECT_GT(paid, hearts);
    EXPECT_EQ(Turns(), turns);
    EXPECT_EQ(ZoomRate(), zoomRate);
    EXPECT_EQ(Music(), "BGM-Outdoor-Night");
    ExpectAnEmptyMeadow();

    // A new login fetches the state from the service again, which shows that the reward was stored
    // there and isn't offered or paid a second time.
    LogInAgain();
    EXPECT_EQ(Hearts(), paid);
    EXPECT_FALSE(IsTextShown("Your reward"));
    // By now the game's data describes the next round, so this is the start of the next chance to
    // join.
    SkipTo(Game().JoinStartAt.Get() + Seconds(2));
    WaitUntil("the next clover appears", [] { return bool(Meadow().Clover); });
}

TEST_F(ContestsPlay, AGemThatIsTappedDuringAStrikeIsStruckNext) {
    constexpr int hayCart = 55001;
    StartWithClover();
    // Occupies the player at the facility first, so that joining has to bring them back to idle.
    Tap(Thing(IdentifierType::Facility, hayCart));
    WaitUntilCalm();
    PressTheClover();
    WaitForGems();
    EXPECT_TRUE(Player()->IsInState({E_CHARACTER_STATE::IDLE})) << "the player has got up";
    TeleportTo(LemurGameData::GemFieldPos());
    auto tapTwo = [this] { // returns the score for both
        WaitUntil("there are two fresh gems", [] { return FreshGem() && FreshGem(FreshGem()); });
        auto first = FreshGem(), second = FreshGem(first);
        Tap(first->ID());
        // The second tap must fall into the first strike, not before it, so this waits until the
        // swing has begun.
        WaitFor(E_CHARACTER_STATE::PICK_UP);
        Tap(second->ID());
        return first->Data->LemurGemRef->HitScore + second->Data->LemurGemRef->HitScore;
    };
    int both = tapTwo();
    // No gem was smashed before, so the score starts at 0 and the sum can be compared directly:
    // gems worth 10 and 20 give 30.
    WaitUntil("the score of both is added", [both] { return Game().MyScore == both; }, /*seconds=*/10);
    Play(1.5f);
    // The sum doesn't matter this time. What counts is that the second gem is still waiting for
    // its strike when the player leaves.
    tapTwo();
    Back();
    Tap("Question Widget/Yes");
    Play(5);
    EXPECT_FALSE(Player()->GetEquippedTool()) << "the second isn't struck after the player has left the game";
    SkipTime(Minutes(2));
    WaitForText("Your reward");
    SkipTo(Game().RewardEndAt.Get() + Seconds(1)); // as if the program hadn't been running for a while
    WaitForText("It is too late to collect this reward");
    WaitUntilCalm();
}

TEST_F(ContestsPlay, AGuestPlaysOnAfterANewLoginAndIsPaidWithoutATap) {
    StartGrown();
    Visit(host);
    int hearts = Hearts(), turns = Turns();
    // The answer to the first join comes late, so the player presses everything again. Only one
    // turn may be spent, as checked below.
    service->Fail("LemurGamePlayerJoinReq", Fault::Parse("late:1"));
    PressTheClover();
    PressTheClover();
    WaitForGems();
    EXPECT_EQ(Turns(), turns - 1);
    SmashAGem();
    LogInAgain();
    Visit(host);
    WaitFor(UIState::LemurGame);
    // The gem smashed before the login may be of any of the four kinds, so only the sum of the
    // counters is certain.
    EXPECT_EQ(Game().MyGem1Qty + Game().MyGem2Qty + Game().MyGem3Qty + Game().MyGem4Qty, 1);
    SmashAGem();

    SkipTo(Game().PlayEndAt);
    WaitForText("Your reward");
    // Nobody taps Collect here. Close to the end of the reward time the result has to close by
    // itself and still pay.
    SkipTo(Game().RewardEndAt.Get() - Seconds(4));
    WaitFor(UIState::Normal);
    WaitUntilCalm();
    EXPECT_GT(Hearts(), hearts);
}

TEST_F(ContestsPlay, AGuestWhoseMachineSleepsThroughTheEndCanJoinTheNextGame) {
    StartGrown();
    Visit(host);
    // After a long sleep, the client's timers and the service's news can arrive in either order,
    // and both must end the same way. The second round joins the clover that the first one waited
    // for.
    for (bool newsComesFirst : {true, false}) {
        SCOPED_TRACE(newsComesFirst);
        PressTheClover();
        WaitForGems();
        SmashAGem();
        FullGameTest::Skip(Minutes(20));
        if (newsComesFirst) GameManager->applicationFocusedAt = LocalClock::Now(); // timers wait for a second
        WaitForText("result has expired");
        WaitUntilCalm();
        WaitUntil("the next clover grows", [] { return bool(Meadow().Clover); }, /*seconds=*/10);
        EXPECT_TRUE(Meadow().Gems.empty());
        EXPECT_FALSE(Player()->GetEquippedTool());
    }
}

TEST_F(ContestsPlay, TheHostIsCalledOutOfTheHouseAndPaidAfterAJourney) {
    StartWithClover();
    int hearts = Hearts();
    const Spot house = Thing(IdentifierType::House);
    Enter(house);
    Tap(Thing(IdentifierType::Warp));
    WaitUntilCalm();
    // Going indoors and out again must leave the clover with an object in the scene, not just with
    // its data.
    EXPECT_TRUE(Meadow().Clover->GetSceneObject());
    Enter(house);
    // Sent directly, since the clover can't be tapped from inside the house. The start itself has
    // to bring the player outdoors.
    NetworkHelper::SendLemurGameStart();
    WaitFor(UIState::LemurGame);
    EXPECT_TRUE(Data().IsOutdoor());
    SmashAGem();

    // Copied before the journey, because Game() reads the neighbour's town after it.
    DateTime resultAt = Game().RewardStartAt;
    Visit(Rules::Neighbours[0]);
    SkipTo(resultAt);
    ExpectAnEmptyMeadow();
    Visit(player);
    Tap("LemurGame Result Widget/Collect");
    WaitUntilCalm();
    EXPECT_GT(Hearts(), hearts);

    Enter(house); // the house offers its actions again
    EXPECT_FALSE(IsTextShown("Your reward"));
}

TEST_F(ContestsPlay, AGameThatEndsInTheMiddleOfTheFirstSwingPaysNothing) {
    StartWithClover();
    int hearts = Hearts();
    PressTheClover();
    WaitForGems();
    WaitUntil("there is a fresh gem", [] { return bool(FreshGem()); });
    Tap(FreshGem()->ID());
    WaitFor(E_CHARACTER_STATE::PICK_UP);
    // Ends the game by hand while the first strike is still in the air, so its score can't count
    // any more.
    Game().State = LemurGameState::Finished;
    SkipTo(Game().PlayEndAt);
    WaitForText("No gem, no reward");
    Play(1);
    Back();
    WaitUntilCalm();
    EXPECT_EQ(Hearts(), hearts);
    ExpectAnEmptyMeadow();
}

TEST_F(ContestsPlay, APlayerWhoLeavesTheGameIsLeftAloneAndPaidForSmashedGems) {
    StartWithClover();
    int hearts = Hearts();
    PressTheClover();
    WaitForGems();
    Press(Thing(IdentifierType::Tree)); // must not pick it up
    Play(1);
    Release();
    SmashAGem();
    Back();
    WaitForText("Leave the lemur game?");
    CheckScreen("really?");
    // Going back from the question means no, and the game continues.
    Back();
    Play(1);
    EXPECT_EQ(State(), UIState::LemurGame);
    // Far enough from the gems that the player is still walking when the game is left.
    TeleportTo({-46, -6});
    WaitUntil("there is a fresh gem", [] { return bool(FreshGem()); });
    Tap(FreshGem()->ID());
    Back();
    Tap("Question Widget/Yes"); // on the way to the gem
    WaitUntilCalm();
    CheckScreen("left");
    EXPECT_EQ(Faults(), Texts());
    EXPECT_FALSE(Player()->GetEquippedTool());
    EXPECT_FALSE(WidgetManager::Instance().IsActive("LemurGame HUD Widget"));

    // Entering the house and coming out shows that a player who has left is free to move about,
    // although the round is still running.
    Tap(Thing(IdentifierType::House));
    Tap(ActionButtonID::BuildingEnter);
    WaitUntilCalm();
    Tap(Thing(IdentifierType::Warp));
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::Normal);
    // The mailbox is open when the result is due. The result must neither close it nor make the
    // player cheer, but wait until it is closed.
    Tap("Main HUD Widget/MailBox");
    SkipTo(Game().RewardStartAt);
    EXPECT_TRUE(WidgetManager::Instance().IsActive("MailBox Widget")) << "the player is doing something else";
    EXPECT_FALSE(Player()->HasEmotion());
    Back();
    Tap("LemurGame Result Widget/Collect");
    WaitUntilCalm();
    EXPECT_GT(Hearts(), hearts);
}

TEST_F(ContestsPlay, AGuestWithoutTurnsCannotJoinAndAnotherCloverFollows) {
    StartGrown([] {
        // Take returns false once nothing is left, so this empties the tokens whatever their
        // number.
        while (Rules::TokensOf(Blueprint::TokenType::Lemur).Take()) {}
    });
    Visit(host);
    PressTheClover();
    WaitForText("no turns");
    EXPECT_FALSE(Game().IsJoined);
    // Stops just short of the end and plays the last three seconds, so that the clover's
    // withdrawal happens in normal play and not inside a jump.
    SkipTo(Game().JoinEndAt.Get() - Seconds(3));
    Play(3);
    ExpectAnEmptyMeadow();
    WaitUntil("another clover grows", [] { return bool(Meadow().Clover); }, /*seconds=*/10);

    const DateTime end = Game().JoinEndAt;
    RunOnService([] { Rules::Town().LemurGame->JoinEndAt = Rules::Now(); }); // its clock may be ahead
    WaitUntil("the next game can be joined", [end] { return Game().JoinEndAt.Get() > end; }, /*seconds=*/10);
    // The client now reaches the end that it knew before. That must not remove the clover of the
    // game that has replaced it.
    SkipTo(end);
    EXPECT_TRUE(Meadow().Clover);
}

TEST_F(ContestsPlay, ShowsAGuestsSwingAndTheirScoreOnTheNamePlate) {
    StartWithClover();
    auto& game = Game();
    // The clover appears from level thirteen on, so the guest is raised to it before she joins.
    service->ActAs(rosa, rosa, [] { Rules::Me().AvatarLevel->Level = 13; });
    Guest guest(*service, rosa, player, [this] { Step(); });
    guest.Send(guest.SpawnAt({-60, 0}, MathFunctions::InvalidHeight));
    Tap(Thing(IdentifierType::Clover));
    // Reads the number of players on each call, so the second call expects one more than the
    // first. If three are needed, that is 1/3 and then 2/3.
    auto seePlayers = [&] { WaitForText(Format("{0}/{1}", game.Players.size(), LemurGameData::MinJoinCount())); };
    seePlayers();
    service->HandleRequestFrom(rosa, player, *New<Orvo::LemurGamePlayerJoinReq>());
    WaitUntil("she is in the game", [&] { return bool(game.FindPlayer(rosa)); });
    seePlayers();
    NetworkHelper::SendLemurGameStart();
    WaitFor(UIState::LemurGame);

    WaitUntil("there is a fresh gem", [] { return bool(FreshGem()); });
    auto gem = FreshGem();
    // What others see and what counts are two messages: this action only moves her figure, while
    // the hit request further down brings the score.
    auto swing = guest.NewAction<Orvo::LemurGameHitRoute>();
    swing->GemNo = gem->ID().No;
    swing->HitCount = 3;
    swing->HitSuccess = true;
    guest.Send(swing);
    auto figure = AvatarManager::Instance().GetAvatar(rosa)->Character;
    WaitUntil("her swing is visible", [&] { return figure->IsInState({E_CHARACTER_STATE::PICK_UP}); });
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::LemurGamePlayerHitReq>(gem->ID().No));
    WaitUntil("her score has arrived", [&] { return game.FindPlayer(rosa)->TotalScore > 0; });
    WaitForText("(" + std::to_string(game.FindPlayer(rosa)->TotalScore) + ")");
    EXPECT_FALSE(gem->Object->IsBroken) << "each player breaks it only for themselves";
    WaitUntil("her name plate shows the score", [] { return Spot("Friend Locator Widget/game/score").Object(); });
    CheckScreen("a guest");
    WaitUntil("she is done", [&] { return figure->IsInState({E_CHARACTER_STATE::IDLE}); });
    SkipTo(game.PlayEndAt);
    // The player smashed nothing, and the guest's score doesn't earn them a reward.
    WaitForText("No gem, no reward");
    Play(1);
    Back();
    WaitUntilCalm();
}

TEST_F(ContestsPlay, TheGameGoesOnWhileItsHostIsInAnotherArea) {
    StartGrown([] {
        // Needs a second area of the same town, opened before play starts, to travel to without
        // leaving the game's town.
        Rules::Town().LemurSchedule = Rules::Make<Orvo::LemurSchedule>(Rules::Now());
        Rules::Town().TownRefList.push_back(2);
        Rules::Announce(Rules::AreaOpened{2});
    });
    WaitUntil("the clover appears", [] { return bool(Meadow().Clover); });
    int hearts = Hearts();
    PressTheClover();
    WaitForGems();
    SmashAGem();
    SceneHelper::LeaveTown(player, /*townRefID=*/2);
    WaitUntil("the player is in the other area", [] { return Data().Town->TownRefID == 2; });
    WaitUntilCalm();
    EXPECT_EQ(Game().State, LemurGameState::Playing);
    // The phases advance by the clock alone while the player is away, from Playing to Finished and
    // on to Idle. Nothing is paid until the player returns to the first area.
    SkipTo(Game().PlayEndAt);
    EXPECT_EQ(Game().State, LemurGameState::Finished);
    SkipTo(Game().RewardStartAt.Get() + Seconds(2));
    EXPECT_EQ(Game().State, LemurGameState::Idle);
    EXPECT_EQ(Hearts(), hearts);

    SceneHelper::LeaveTown(player, /*townRefID=*/1);
    WaitForText("Your reward");
    Tap("LemurGame Result Widget/Collect");
    WaitUntilCalm();
    EXPECT_GT(Hearts(), hearts);
}

TEST_F(ContestsPlay, TheCloverAppearsAtLevelThirteen) {
    Start([] {
        auto& me = *Rules::Me().AvatarLevel;
        me.Level = me.RewardLevel = 12;
        // One point short of the value in the row for level 12, so any gain is enough: with 500 in
        // the row, the player starts at 499 and the harvest lifts the level.
        me.Exp = Row<Blueprint::UserLevel>(12)->Exp - 1;
        Rules::Town().LemurSchedule = Rules::Make<Orvo::LemurSchedule>(Rules::Now());
    });
    // The schedule is already in place, so only the level holds the clover back.
    EXPECT_FALSE(Meadow().Clover);
    NetworkHelper::SendFarmCropCollectMulti({3});
    WaitForText("Level up");
    WaitUntilCalm();
    Back();
    WaitUntil("the clover appears", [] { return bool(Meadow().Clover); });
    WaitUntilCalm();
}

TEST_F(ContestsPlay, ThePlayerIsToldThatAResultHasExpired) {
    StartWithClover();
    // Refuses the request for the result, which the client makes when the reward time begins. The
    // player must get a message and an empty meadow, not a screen that waits.
    service->Fail("LemurGameResultInfoReq", Fault::Parse("BadState"));
    PressTheClover();
    WaitForGems();
    SkipTo(Game().RewardStartAt);
    WaitForText("The lemur game's result has expired");
    WaitUntilCalm();
    ExpectAnEmptyMeadow();
}

TEST_F(ContestsPlay, APlayerWhoCannotJoinIsToldWhy) {
    StartWithClover();
    // A running fishing contest is the first reason not to join. The game must stay joinable,
    // since the refusal isn't the game's end.
    NetworkHelper::SendPondFishingContestOpen();
    WaitUntilCalm();
    PressTheClover();
    WaitForText("The lemur waits until the fishing contest is over");
    EXPECT_EQ(Game().State, LemurGameState::Joinable);

    service->ActAs(player, host, [] {
        Rules::Announce(Rules::Renewal{}); // opens a game there
        auto& players = Rules::Town().LemurGame->PlayerList;
        players.clear(); // neighbours would make room for the guest
        // Four invented players, with ids just above the player's own, fill every place. The
        // refused guest must keep their turn.
        for (int other : {1, 2, 3, 4})
            Rules::Add(players, Rules::Make<Orvo::LemurGamePlayer>(player + other, "Somebody"));
    });
    Visit(host);
    int turns = Turns();
    PressTheClover();
    WaitForText("This game is full");
    EXPECT_EQ(Turns(), turns);
}
}
