// A walk through the town.
#include "app/startup/game_flow.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/looks/character_face.h"
#include "characters/players/player_character.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/render/flat/text_mesh.h"
#include "engine/render/particle_system.h"
#include "engine/render/renderer.h"
#include "engine/render/screen.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/ui_walk.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "scripting/behaviortree/blackboard.h"
#include "services/rules/player.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/level_lock.h"
#include "world/effects/touchable_fx.h"
#include "world/effects/vfx_light.h"
#include "world/effects/vfx_select.h"
#include "world/effects/vfx_transparent.h"
#include "world/environment/sky_manager.h"
#include "world/objects/go_helper.h"
#include "world/scene/ground.h"
#include "world/terrain/terrain.h"
#include <algorithm>
#include <cmath>
#include <set>

namespace {
// Leads the player through the town by tapping, and checks where he ends up, what opens and what
// hides what. The fixture holds well-known places and a few measuring helpers; walking, visiting
// and waiting come from PlayTest. Tests bring the player or the camera to a place, let some time
// pass so that the picture settles, and then ask a Spot whether it can be touched or read what is
// shown. Cells have their y along the world's z axis, and a smaller z lies further behind a thing
// as the camera sees it.
class TownPlay : public PlayTest {
protected:
    const GridPos platform{-16, -24}, stationSquare{-13, -21};
    // These are looked up anew at each use, so they work after a journey too: during a visit,
    // house is the neighbour's house.
    const Spot house = Thing(IdentifierType::House), exit = Thing(IdentifierType::Warp);

    const Spot tips = "Main HUD Widget/Tip/Grid";

    // Both waits are needed, in this order. Right after the tap there is no curtain yet, so
    // waiting only for its absence would succeed before the journey has begun.
    void AwaitCurtain() {
        WaitUntil("the curtain comes down", [] { return bool(SceneHelper::FindSceneTransition()); });
        WaitUntil("the curtain has risen", [] { return !SceneHelper::FindSceneTransition(); });
    }
    void OpenOnTheWay(const Spot& button) { // while the player walks to a door
        Tap(button);
        WaitUntilCalm();
        EXPECT_NE(State(), UIState::Normal) << "what was opened is closed at the door";
        Back();
    }
    static int Raindrops() { return int(FindInScene("FX_EnvironRain")->GetInChildren<ParticleSystem>()->Count()); }
    // Goes from the widget's world position through UI coordinates to a pixel of the screen. The
    // widget must be there, since its object is used without asking.
    static Vec2 PixelOf(const Spot& widget) {
        return GUIUtil::UIScreenPointToScreen(GUIUtil::UIWorldToUIScreenPoint(widget.Object()->WorldPosition()));
    }
    static Ptr<SceneObject> ThingUnder(const Spot& picture) {
        return InputManager::Instance().ThingUnder(PixelOf(picture));
    }
    // Goes through the widgets in drawing order and lets the first of the two that it meets
    // decide. The answer is also false if either of them isn't on screen, so a missing widget
    // can't make a check pass.
    static bool IsDrawnFirst(Spot widget, Spot other) {
        UIWalk walk;
        for (auto& layer : walk.layers)
            for (auto& part : layer.widgets) {
                if (part.element->object == widget.Object()) return bool(other.Object());
                if (part.element->object == other.Object()) return false;
            }
        return false;
    }
    static bool Glows(Spot thing) {
        return std::ranges::any_of(
            thing.Object()->GetAllInChildren<VFXSelect>(), [](auto& glow) { return glow->IsPlaying(); });
    }
};
}

TEST_F(TownPlay, ANewPlayerArrivesByTrainAndWalksToTheTappedPlace) {
    Start();
    EXPECT_LT(DistanceTo(platform), 3);
    CheckScreen("at the station");
    const GridPos besideTheGlobe{-16, -19};
    // The cell beside the globe must be free to touch: the globe may not catch taps meant for the
    // ground next to it.
    EXPECT_EQ(Spot(besideTheGlobe).AimToTouch().obstacle, "");
    Tap(stationSquare);
    WaitUntilCalm();
    EXPECT_LT(DistanceTo(stationSquare), 0.3f);
}

TEST_F(TownPlay, EachJourneyShowsOneOfSeveralTips) {
    Start();
    auto cover = SceneHelper::GetSceneTransition();
    auto picture = cover->Find("Picture")->Get<SceneTransitionWidgetKit>();
    std::set<std::string> read;
    // Shows the picture of a journey without travelling, so a hundred of them take only a hundred
    // times 0.1 seconds. The set keeps the titles, and a title seen for the first time gets its
    // screen checked.
    auto travel = [&] {
        picture->Show();
        Play(0.1f);
        const std::string title = picture->Find("title")->Get<TextLabel>()->text;
        if (read.insert(title).second) CheckScreen(title);
        picture->Hide();
    };
    for (int journeys = 0; journeys < 100; ++journeys) travel();
    const size_t tips = read.size();
    EXPECT_GT(tips, 5u);
    // With its two texts gone, the first tip must drop out of the choice. If it were still drawn,
    // its picture would add an unknown title to the set.
    for (auto* text : {"tip_title_1", "tip_msg_1"}) Table<Blueprint::L10N::UIString>().erase(text);
    for (int journeys = 0; journeys < 100; ++journeys) travel();
    EXPECT_EQ(read.size(), tips) << "a tip without texts isn't shown";
    cover->DestroyAll();
}

TEST_F(TownPlay, ThePlayerWalksToTheHouseAndGoesInAndOut) {
    StartGrown();
    Tap(house);
    WaitUntilCalm();
    CheckScreen("the menu of the house");
    Tap(ActionButtonID::BuildingEnter);
    WaitFor(E_CHARACTER_STATE::OPEN_DOOR);
    EXPECT_LT(DistanceTo(house), 5);
    looksForFaults = false; // the HUD is still sliding
    CheckScreen("at the door");
    looksForFaults = true;
    AwaitCurtain();
    EXPECT_FALSE(tips.Object()) << "the tips belong to the town";
    WaitUntilCalm();
    ASSERT_TRUE(Data().IsInHome());

    const GridPos bareFloor{2, 2};
    Tap(bareFloor);
    WaitUntilCalm();
    EXPECT_LT(DistanceTo(bareFloor), 0.3f);
    CheckScreen("in the house");
    // Furniture has to be within reach of the finger from where the player stands now.
    EXPECT_EQ(Thing(IdentifierType::Furniture).AimToTouch().obstacle, "");

    Tap(exit);
    // The player is already on the way to the door. The shop opens over the walk, and the walk
    // must still end in the journey outside.
    OpenOnTheWay("Main HUD Widget/Coin/Add");
    AwaitCurtain();
    EXPECT_TRUE(tips.Object());
    WaitUntilCalm();
    ASSERT_TRUE(Data().IsOutdoor());
    EXPECT_LT(DistanceTo(house), 5);
    CheckScreen("outside again");

    // A point 1.2 above the player's feet, with the house behind it. The finger rests there for a
    // second, which must not pick up the house, and the release then counts as a tap.
    const Vec3 face = Camera::Main()->WorldToScreen(Player()->object->WorldPosition() + Vec3{0, 1.2f, 0});
    Input->Press({face.x, face.y});
    Play(1);
    EXPECT_EQ(State(), UIState::Normal) << "the house behind the player isn't lifted";
    Release();
    WaitForText("My House");
    Back();

    for (Spot button : {"Main HUD Widget/Coin/Add", "Main HUD Widget/FieldDeco"}) {
        Tap(Thing(IdentifierType::Shop));
        Tap(ActionButtonID::BuildingEnter);
        OpenOnTheWay(button);
        WaitUntilCalm();
    }
}

TEST_F(TownPlay, ThePlayerSitsOnTheBenchAndGetsUpAgain) {
    constexpr int parkBench = 50501;
    const Spot bench = Thing(IdentifierType::FieldDeco, parkBench);
    Start();
    Tap(bench);
    WaitForText("Park Bench");
    // Tapped while the player is still walking to the bench. He has to sit down nevertheless, and
    // the farm's menu stays open meanwhile.
    Tap(Thing(IdentifierType::Farm));
    WaitFor(E_CHARACTER_STATE::SIT_IDLE);
    EXPECT_TRUE(Spot(ActionButtonID::FarmHarvest).Object()) << "the menu that was opened on the way stays open";
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(Player()->IsInState({E_CHARACTER_STATE::SIT_IDLE}));
    EXPECT_LT(DistanceTo(bench), 1);
    CheckScreen("on the bench");

    const GridPos lawn{-37, 11};
    Tap(lawn);
    // Checked directly after the tap: he has to rise first, and only then does he walk.
    EXPECT_TRUE(Player()->IsInState({E_CHARACTER_STATE::SIT_END}));
    WaitUntil("the player is on the lawn", [=] { return DistanceTo(lawn) < 0.3f; });
    WaitUntilCalm();

    // From so near there is hardly any way to walk, and he has to sit down all the same.
    TeleportTo({-37, 8}); // with the bench right in front of the player
    Play(0.5f);
    Tap(bench);
    WaitUntil("the player sits down again", [] { return Player()->IsInState({E_CHARACTER_STATE::SIT_IDLE}); });
}

TEST_F(TownPlay, PetalsFallWhenThePlayerWalksThroughTheRoseArch) {
    constexpr int roseArch = 50703;
    StartGrown();
    const Spot arch = Thing(IdentifierType::FieldDeco, roseArch);
    // A cell is made from the world's x and z, because y is the height there.
    const GridPos place(Vec2{arch.PlaceInTown()->x, arch.PlaceInTown()->z});
    // Starting two cells on one side and aiming at least three cells beyond makes the straight way
    // lead through the arch.
    TeleportTo({place.gridX, place.gridY - 2});
    GridPos beyond(place.gridX, place.gridY + 3);
    while (!Spot(beyond).AimToTouch().obstacle.empty()) ++beyond.gridY; // a flower may have come up there
    Tap(beyond);
    // The petals are awaited during the walk, because they may have vanished again when the player
    // arrives.
    WaitUntil(
        "petals fall", [&] { return arch.Object()->GetInChildren<ParticleSystem>()->Count() > 0; }, /*seconds=*/3);
    CheckScreen("petals");
    WaitUntilCalm();
}

TEST_F(TownPlay, ACharacterFarAwayAtTheTopOfTheScreenCanBeTapped) {
    constexpr int wiz = 2001;
    const Spot neighbour = Thing(IdentifierType::Npc, wiz);
    StartGrown();
    TeleportTo({-36, 0}); // into the view, otherwise the player's marker might cover the neighbour
    TurnWheel(-30);
    Play(3);
    // Only the level part of the view direction counts. The camera is aimed 12 short of the
    // neighbour, which puts him far up on the screen.
    Vec3 ahead = Camera::Main()->object->Forward();
    BringCameraTo(*neighbour.PlaceInTown() - Normalized(Vec3{ahead.x, 0, ahead.z}) * 12);
    Play(1);
    // Makes sure that the situation is the intended one. A neighbour standing nearer could be
    // tapped without proving what this test is for.
    ASSERT_GT(Length(*neighbour.PlaceInTown() - Camera::Main()->object->WorldPosition()), 45);
    ASSERT_EQ(neighbour.AimToTouch().obstacle, ""); // without moving the camera there
    Tap(neighbour);
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::Dialog);
    Back();
}

TEST_F(TownPlay, TheHouseIsClosedBelowItsLevel) {
    Start();
    Tap(house);
    WaitForText("Lv. 3");
    WaitUntilCalm();
    CheckScreen("the locked button");
    Tap(ActionButtonID::BuildingEnter);
    WaitForText("Opens at level 3");
    WaitUntilCalm();
    EXPECT_FALSE(Data().IsInHome());
    Back();
}

TEST_F(TownPlay, ATapOnAPadlockShowsWhenTheThingOpens) {
    Start();
    for (auto& mark : GameManager->Scene->OutdoorMarkGroup->GetAllInChildren<TouchProxy>(/*activeOnly=*/true))
        EXPECT_TRUE(GOHelper::FindTouchableObject(mark->object))
            << "the mark over " << mark->thing->name << " can't be tapped";
    const Spot tree = Thing(IdentifierType::Talktree);
    // A Spot with its own finder, because the padlock's icon has no fixed path. The finder runs
    // when the tap happens, so the icon may appear later than this line.
    Tap({"its padlock", [=] { return tree.Object()->Get<LevelLock>()->Icon(); }});
    WaitForText("Opens at level 9");
    WaitUntilCalm();
    // Kept from before the notice is closed. An exact comparison is possible because the player
    // must not move at all.
    const Vec2 stands = Player()->currentPosition;
    Choose("LevelLock Widget/Bottom");
    EXPECT_FALSE(IsTextShown("Opens at level 9"));
    EXPECT_EQ(Player()->currentPosition, stands) << "the tap must not send the player to the ground behind the padlock";
    Visit(Rules::Neighbours[2]); // the guild's road is open there
    Visit(player);
    EXPECT_FALSE(Thing(IdentifierType::PuzzleBoard).Object()->Get<LevelLock>()->Icon())
        << "the padlock would hang over the clouds";
}

TEST_F(TownPlay, TheCrossingAndTheBridgeOpenAtTheirLevels) {
    Start();
    // Plot, level, experience and a place that is still closed. The experience is just short of
    // the next level, so that one harvest is enough to reach it: 3999 at level 13, 9999 at level
    // 19.
    for (auto [no, level, exp, beyond] : {std::tuple(1, 13, 3999, GridPos(-27, -34)), {2, 19, 9999, GridPos(31, -1)}}) {
        // The level is changed on the service only, so the game has to log in again to learn of
        // it.
        RunOnService([=] { Rules::Me().AvatarLevel = Rules::Make<Orvo::AvatarLevel>(exp, level, level); });
        LogInAgain();
        const Spot plot = InstanceID{IdentifierType::Farm, no};
        Tap(plot);
        // Harvesting is a drag: the finger goes down on the menu's button, moves over the plot and
        // lets go there.
        Press(ActionButtonID::FarmHarvest);
        MoveFingerTo(plot);
        Release();
        WaitForText("Level up!");
        auto rewards = Spot("Level Up Widget/Rewards/List/View").Object()->Get<ScrollView>();
        // The content must not be wider than its panel, otherwise some rewards could be seen only
        // by scrolling.
        EXPECT_LE(rewards->ContentBounds().Size().x, rewards->Panel()->Region().w) << "there is room for seven";
        Tap("Level Up Widget/Ok");
        WaitUntilCalm();
        Tap(beyond);
        WaitUntilCalm();
        EXPECT_LT(DistanceTo(beyond), 0.3f);
        CheckScreen("beyond");
        LeaveScreens(); // a level may bring an offer
        // The camera has to reach this point exactly. A limit that stops it earlier would give
        // another z.
        BringCameraTo({0, 0, -50});
        EXPECT_EQ(GameManager->Scene->CameraController->GetLookAtPos().z, -50);
    }
}

TEST_F(TownPlay, AMissingScreenDoesNotBlockThePlayer) {
    StartGrown();
    // No screen has this name, so exactly one error is expected. Afterwards the game must still
    // take taps, which the menu of the pond shows.
    UIManager::Instance().ChangeToGUIView("Any Other Widget", GUIViewOption::Default);
    EXPECT_EQ(TakeErrors().size(), 1u);
    Tap(Thing(IdentifierType::PondFishing));
    WaitForText("Open a contest");
    Back();
}

TEST_F(TownPlay, TheStationmasterAnswersWhatHeIsAsked) {
    constexpr int james = 1000;
    Start();
    Tap(Thing(IdentifierType::Npc, james));
    WaitForText("Welcome, Farmer!");
    WaitUntilCalm();
    Tap("Dialog Widget/Frame");
    WaitUntilCalm();
    CheckScreen("his question");
    // He may begin either of two talks, so the answer is chosen by what is on screen. The wait
    // below accepts the reply of either one.
    Tap(Labelled(IsTextShown("Hear what?") ? "Hear what?" : "Tell me about the train"));
    WaitUntil(
        "the stationmaster answers", [] { return IsTextShown("It brings visitors") || IsTextShown("Nothing, then."); });
    WaitUntilCalm();
    auto face = Thing(IdentifierType::Npc, james).Object()->Get<CharacterFace>();
    EXPECT_EQ(face->GetCurrentFacialExpr(), "Smile");
    Tap("Dialog Widget/Frame");
    // His smile lasts only as long as the talk's line, so the face has to return to Idle within
    // three seconds.
    WaitUntil("he opens his eyes again", [=] { return face->GetCurrentFacialExpr() == "Idle"; }, 3);
}

TEST_F(TownPlay, ABubbleFromOffTheScreenDoesNotCoverTheHud) {
    Start();
    const Vec2 coins = PixelOf("Main HUD Widget/Coin");
    // Screen coordinates grow upwards, so this is above the upper edge: on a screen 720 high it is
    // at 1080.
    const float beyondTheEdge = float(Screen->height) * 1.5f;
    auto speaker = SceneObject::Create("speaker");
    // The speaker stands 20 along the ray through that pixel, so he is exactly where the check
    // needs him, whatever the camera shows.
    speaker->position = Camera::Main()->ScreenToRay({coins.x, beyondTheEdge, 0}).At(20);
    auto bubble = WidgetManager::Instance().SayBubble(
        speaker, "What a lovely day for a walk up here!", Pivot::Bottom, {}, /*timeOut=*/3, Color());
    Play(1);
    CheckScreen("a call from above");
    auto heightOf = [](Ptr<SceneObject> widget) { return GUIUtil::UIWorldToUIScreenPoint(widget->WorldPosition()).y; };
    EXPECT_LT(heightOf(bubble->object), heightOf(Spot("Main HUD Widget/Coin").Object()) - 50);
    // The bubble lasts three seconds. Waiting them out keeps it from mixing with the next one.
    Play(3);

    speaker->position = Camera::Main()->ScreenToRay({coins.x, coins.y, 0}).At(20);
    // A remark behaves differently from other words: it gives way to the HUD and isn't shown,
    // instead of moving to a free place.
    WidgetManager::Instance()
        .SayBubble(speaker, "Nobody sees me here.", Pivot::Bottom, {}, /*timeOut=*/3, Color())
        ->isRemark = true;
    Play(1);
    CheckScreen("a remark behind the coins");
    EXPECT_FALSE(IsTextShown("Nobody sees me here."));
    Play(3);

    speaker->position = Camera::Main()->ScreenToRay({coins.x, coins.y - 90, 0}).At(20);
    const float face = GUIUtil::TownWorldToUIScreenPoint(speaker->position).y;
    // A short and a long text, because the bubble grows with its lines. Its upper edge has to stay
    // below the speaker's point in both cases.
    for (auto words : {"I am below them.", "I am below them, and I have so much to say that it takes three lines."}) {
        WidgetManager::Instance().SayBubble(speaker, words, Pivot::Bottom, {}, 3, Color());
        Play(1);
        CheckScreen("words below the coins");
        EXPECT_LT(GUIUtil::GetBoundsOnScreen(Labelled(words).Object()).max.y, face) << "they don't cover it";
        Play(3);
    }

    const Spot quest = "Quest Widget/Main";
    // The speaker is 110 pixels to the right of the quest's centre. The text may begin only where
    // the quest ends, so the bubble has to shift to the right.
    const Vec2 besideIt = PixelOf(quest) + Vec2{110, 0};
    speaker->position = Camera::Main()->ScreenToRay({besideIt.x, besideIt.y, 0}).At(20);
    WidgetManager::Instance().SayBubble(speaker, "Who stands beside the quests?", Pivot::Bottom, {}, 3, Color());
    Play(1);
    CheckScreen("words beside the quests");
    EXPECT_GT(GUIUtil::GetBoundsOnScreen(Labelled("Who stands beside the quests?").Object()).min.x,
        GUIUtil::GetBoundsOnScreen(quest.Object()).max.x);
    Play(3);
}

TEST_F(TownPlay, ABubbleGivesWayToMenusScreensAndTalks) {
    constexpr int32_t wiz = 2001;
    StartGrown();
    Tap(house);
    WaitUntilCalm();
    // With a timeOut of 0 the bubble stays until it is hidden. It therefore outlasts the menu, the
    // screen and the talk below, and has to come back after each.
    auto bubble = WidgetManager::Instance().SayBubble(
        house.Object(), "What a fine house!", Pivot::Bottom, {}, /*timeOut=*/0, Color());
    Play(0.5f);
    CheckScreen("a remark below the menu");
    EXPECT_FALSE(IsTextShown("What a fine house!"));
    Back();
    WaitUntilCalm();
    WaitForText("What a fine house!");
    Choose("Main HUD Widget/MailBox");
    EXPECT_TRUE(IsDrawnFirst("Bubble Widget/Text", "Backscreen/Sprite"))
        << "the screen's shade must not dim the bubble";
    CheckScreen("a remark below a screen");
    LeaveScreens();
    const Spot speaker = Thing(IdentifierType::Npc, wiz);
    BringCameraTo(*speaker.PlaceInTown());
    WidgetManager::Instance().SayBubble(speaker.Object(), "Come here!", Pivot::Bottom, {}, /*timeOut=*/3, Color());
    Play(1);
    CheckScreen("an invitation");
    auto answer = WidgetManager::Instance().SayBubble(
        Player()->object, "I can't see him.", Pivot::Bottom, {}, /*timeOut=*/0, Color());
    Play(0.1f);
    // The player's own words lie over other things in the town. A finger on them must not find the
    // player himself.
    EXPECT_NE(ThingUnder(Labelled("I can't see him.")), Player()->object) << "taps go through to what is behind it";
    answer->Hide();
    // Pressed at the label's pixel, because a Spot made from a label would pass the tap to a
    // button. The invitation has to lead to the talk with its speaker.
    Input->Press(PixelOf(Labelled("Come here!")));
    Play(0.1f);
    Release();
    WaitFor(UIState::Dialog);
    Play(1);
    CheckScreen("a remark during a talk");
    EXPECT_FALSE(IsTextShown("What a fine house!"));
    LeaveScreens();
    WaitForText("What a fine house!");
    bubble->Hide();

    // The hint is placed 320 above the lower edge of the usable area, so it sits in the same place
    // on screens with different margins. With the edge at 34 it is at 354.
    const float lowerEdge = WidgetManager::Instance().GetSafeRect({0, 0}).y;
    const Vec3 behindItsHint{0, lowerEdge + 320, 0};
    // Without a speaker there is nothing in the town to follow, so the given offset alone decides
    // where the bubble stands.
    bubble = WidgetManager::Instance().SayBubble(
        /*speaker=*/nullptr, "Down here!", Pivot::Bottom, behindItsHint, /*timeOut=*/0, Color());
    WaitForText("Down here!");
    OpenCatalogue(CatalogueTab::Deco);
    CheckScreen("a remark behind the catalogue");
    EXPECT_FALSE(IsTextShown("Down here!"));
    LeaveScreens();
    WaitForText("Down here!");
    bubble->Hide();
}

TEST_F(TownPlay, AHudShortcutClosesTheScreenAndItsArrowCanBeTapped) {
    constexpr int koi = 15005;
    // The fish in the keepnet is what the catch screen further down shows.
    StartGrown([] { Rules::Me().FishKeepnet = Rules::Make<Orvo::FishKeepnet>(koi, 2000, /*grade=*/2); });
    const Spot statue = Thing(IdentifierType::AchievementStatue), shortCut = "Main HUD Widget/19_AchievementStatue";
    ShortCutHelper::ShowArrowAt(house.Object()); // as a quest does, which places the arrow lower
    UIManager::Instance().ChangeToGUIView("Rose Info Widget", GUIViewOption::Default);
    Play(1); // the short-cuts may still move
    Tap(shortCut);
    Play(1);
    EXPECT_EQ(State(), UIState::Normal);
    // The arrow lies over the statue, so a tap on it has to reach what it points at.
    EXPECT_EQ(ThingUnder("Touch Arrow Back Widget/Shape"), statue.Object());
    float foot = GUIUtil::TownWorldToUIScreenPoint(statue.Object()->WorldPosition()).y;
    // The arrow must be at least 60 above the statue's foot, even though the earlier one for the
    // house was placed lower.
    EXPECT_GT(Spot("Touch Arrow Back Widget").Object()->position.y, foot + 60) << "it doesn't cover the statue";
    CheckScreen("the arrow over the statue");

    // Opened as if from the list of friends, which is where closing it would normally lead back
    // to. The short-cut has to skip that step.
    Screens::ShowAvatarInfo(Rules::Neighbours[0], /*isConnectFromFriend=*/true, /*isExistBackWidget=*/false);
    Choose(shortCut);
    EXPECT_EQ(State(), UIState::Normal) << "the friends' screen would come back and cover the statue";

    auto showCatch = [] { UIManager::Instance().ChangeState(UIStateFishingResult::OfKeepnet(/*isFinishNet=*/true)); };
    // Shown twice: once to leave it directly by the short-cut, and once to open the guidebook from
    // it, which has a way back to the catch.
    showCatch();
    Choose(shortCut);
    EXPECT_EQ(State(), UIState::Normal) << "the fish waits in the keepnet";
    showCatch();
    Choose("Fishing Result Widget/Guidebook");
    // Called directly, since the short-cuts aren't beside the book at every screen width.
    EXPECT_TRUE(ShortCutHelper::CloseScreensOrAlert()) << "on a wide screen the book has short-cuts beside it";
    EXPECT_EQ(State(), UIState::Normal) << "it leads back to the catch";

    UIManager::Instance().ChangeToGUIView("Letter Widget", GUIViewOption::Default);
    Choose(shortCut);
    EXPECT_EQ(State(), UIState::Normal) << "nothing is written yet";

    Choose(Thing(IdentifierType::TownSign));
    // The counterpart of the empty letter above: once something has been typed, the short-cut must
    // leave the screen open and say why.
    Tap("TownName Widget/Field");
    Type("dale");
    Tap(shortCut);
    WaitForText("Close this screen first.");
    EXPECT_TRUE(IsTextShown("dale")) << "nothing typed is lost";
    LeaveScreens();
}

TEST_F(TownPlay, TheStallThatHidesTheTrainStaysOpaque) {
    Start();
    GameFlow::VisitAnotherTown(
        New<AuthCtxVisitTown>(Rules::Neighbours[2], Rules::MainTownRef, /*tryVisitHouse=*/false));
    WaitFor(UIState::Cinematic);
    auto isFaint = [](auto& part) { return part->IsHidden(); };
    // Looks ten times a second for as long as the arrival is playing, because the stall could turn
    // faint for just a moment. The parts are collected anew each time.
    for (; State() == UIState::Cinematic; Play(0.1f)) {
        auto parts = GameManager->Scene->GetGround()->roadShop->GetAllInChildren<VFXTransparent>();
        ASSERT_FALSE(std::ranges::any_of(parts, isFaint));
    }
    WaitUntilCalm();
}

TEST_F(TownPlay, AStatueThatHidesThePlayerTurnsTransparentWithItsBird) {
    StartGrown();
    const Spot statue = Thing(IdentifierType::AchievementStatue);
    const GridPos behind{-30, -14};
    TeleportTo(behind);
    Play(1);
    auto parts = statue.Object()->GetAllInChildren<VFXTransparent>();
    // Without this check the loop below would also pass if the bird weren't among the parts at
    // all.
    EXPECT_TRUE(std::ranges::any_of(parts, [](auto& part) { return part->object->name == "Skin"; })) << "the bird";
    for (auto& part : parts) EXPECT_TRUE(part->IsHidden()) << part->object->Path();
    EXPECT_EQ(statue.AimToTouch().obstacle, "") << "it can be opened from there";
    CheckScreen("behind the statue");

    // An arrow in the town asks the player to tap its target, so the statue turns opaque again
    // although he still stands behind it. When the arrow goes, the rule about hiding him applies
    // again.
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown)->SetTarget(statue.Object());
    Play(1);
    for (auto& part : parts) EXPECT_FALSE(part->IsHidden()) << "it has to be tapped: " << part->object->Path();
    WidgetManager::Instance().Hide(ArrowWidget::InTown);
    Play(1);
    for (auto& part : parts) EXPECT_TRUE(part->IsHidden()) << "the arrow has gone: " << part->object->Path();
}

TEST_F(TownPlay, TapsHitBuildingsFromBehindButPassThroughDecorations) {
    constexpr int32_t gazebo = 55004, pagoda = 50808, teaTable = 50506, plotBehindIt = 24;
    StartGrown([] {
        auto decos = Rules::MyTown().FieldDecoList;
        auto place = [&](int32_t kind, int x, int y) {
            // Takes the next free number for the new decoration, so it can't collide with one that
            // the grown town already has.
            Rules::Add(decos, Rules::Make<Orvo::FieldDeco>(Rules::NextNo(decos, &Orvo::FieldDeco::FieldDecoNo), kind,
                                  Rules::MainTownRef, Rules::Make<Orvo::GrPos>(x, y)));
        };
        place(pagoda, -38, 28);
        place(teaTable, -37, 12);
    });
    auto isFaint = [](Spot thing) { return thing.Object()->GetInChildren<VFXTransparent>()->IsHidden(); };
    for (auto& thing : {Thing(IdentifierType::GuildRaceLandingPort), Thing(IdentifierType::GuildHouse),
             Thing(IdentifierType::HotAirBallon), Thing(IdentifierType::Facility, gazebo)}) {
        const Vec3 place = *thing.PlaceInTown();
        // Three cells behind the thing. The conversion to int cuts towards zero: a z of -13.5
        // becomes -13, and the player stands at -16.
        TeleportTo({int(place.x), int(place.z) - 3});
        EXPECT_TRUE(isFaint(thing)) << thing.Description();
        EXPECT_EQ(thing.AimToTouch().obstacle, "") << thing.Description();
        // Both have to be within reach at the same pixel-wide distance: the thing in front, and
        // the player who shows through it.
        EXPECT_EQ(Spot(Player()->object).AimToTouch().obstacle, "") << "the player, behind " << thing.Description();
    }
    TeleportTo({-36, 24});
    Play(1);
    EXPECT_TRUE(isFaint(Thing(IdentifierType::FieldDeco, pagoda)));
    // The pagoda stands in front of the plot, but a tap passes through it to the farm.
    EXPECT_EQ(Spot(InstanceID{IdentifierType::Farm, plotBehindIt}).AimToTouch().obstacle, "");
    CheckScreen("behind the pagoda");

    const Spot table = Thing(IdentifierType::FieldDeco, teaTable);
    const Vec3 place = *table.PlaceInTown();
    TeleportTo({int(place.x), int(place.z) - 1});
    Play(1);
    EXPECT_TRUE(isFaint(table));
    EXPECT_EQ(table.AimToTouch().obstacle, "") << "it has seats, so it can be tapped";
}

TEST_F(TownPlay, APlayerBehindABuildingIsVisibleAndBothCanBeTapped) {
    StartGrown();
    const Spot house = Thing(IdentifierType::House), dairy = Thing(IdentifierType::Factory, 1013);
    const Spot mixer = Thing(IdentifierType::Factory, 1011);
    for (auto& building : {house, dairy, mixer}) {
        const Vec3 place = *building.PlaceInTown();
        TeleportTo({int(place.x), int(place.z) - 4});
        Play(1);
        // One solid material would be enough to hide the player, so the materials of the visible
        // parts are looked at one by one.
        for (auto& part : building.Object()->GetAllInChildren<Renderer>(/*activeOnly=*/true))
            for (auto& material : part->materials)
                EXPECT_NE(material->GetShader().blend, Shader::Blend::None) << part->object->Path();
        EXPECT_EQ(building.AimToTouch().obstacle, "");
        EXPECT_EQ(Spot(Player()->object).AimToTouch().obstacle, "") << "the player, behind " << building.Description();
    }
    CheckScreen("behind the dairy");

    const Spot tree = Thing(IdentifierType::Tree);
    const Vec3 trunk = *tree.PlaceInTown();
    TeleportTo({int(trunk.x), int(trunk.z) - 1});
    Play(1);
    Tap(Player()->object);
    // The finger is aimed at the player, but the tree in front gets the tap, because it is the
    // thing that has a menu.
    EXPECT_EQ(UIManager::Instance().GetSelectedTarget(), tree.Object()) << "the player is visible through it";
    UIManager::Instance().DeselectObject();

    const Vec3 place = *house.PlaceInTown();
    // Ten cells aside and eighteen behind, so he is out of the picture when the camera comes near.
    // A house that hides nobody on screen has no reason to be faint.
    TeleportTo({int(place.x) + 10, int(place.z) - 18});
    BringCameraTo(place);
    TurnWheel(20);
    Play(2);
    CheckScreen("his house from near");
    EXPECT_FALSE(house.Object()->GetInChildren<VFXTransparent>()->IsHidden()) << "the player isn't in view";
}

TEST_F(TownPlay, ThePlayerStandsOnTopOfSoilPlanksAndFloors) {
    constexpr int32_t gazebo = 55004;
    StartGrown();
    const Vec3 plot = *Thing(IdentifierType::Farm).PlaceInTown();
    const Vec3 bench = *Thing(IdentifierType::Facility, gazebo).PlaceInTown();
    const GridPos crossing{-27, -28};
    // Moves the player to the cell and returns the height of his feet, after checking the picture.
    auto heightAt = [&](GridPos cell) {
        TeleportTo(cell);
        CheckScreen("his feet");
        return Player()->object->WorldPosition().y;
    };
    // The three floors differ by little, so the tolerance is small enough to tell them apart:
    // 0.08, the height in the gazebo, would fail on the planks, where at least 0.09 is expected.
    EXPECT_NEAR(heightAt({int(plot.x), int(plot.z)}), 0.13f, 0.01f);
    EXPECT_NEAR(heightAt(crossing), 0.1f, 0.01f);
    EXPECT_NEAR(heightAt({int(bench.x), int(bench.z) + 1}), 0.08f, 0.01f);
}

TEST_F(TownPlay, OnlySceneryInFrontOfThePlayerIsTransparent) {
    StartGrown();
    // Asks the terrain what it would draw for the camera now and counts the matching items, so the
    // checks don't depend on pixels.
    auto count = [](auto isMeant) {
        std::vector<DrawItem> items;
        GameManager->Scene->World->GetInChildren<Terrain>()->Collect(*Camera::Main(), items);
        return std::ranges::count_if(items, isMeant);
    };
    auto thinParts = [&](const std::string& shader) {
        return count([&](auto& item) { return item.material->ShaderName() == shader + " - Transparent"; });
    };
    // Lamps are recognized by their additive shader and count as dim below half of their opacity.
    auto dimLamps = [&] {
        return count(
            [](auto& item) { return item.material->ShaderName() == "Particles/Additive" && item.color.a < 0.5f; });
    };
    const GridPos behindABlossom{-8, -16}, behindTheFountain{-27, -12};
    TeleportTo(behindABlossom);
    EXPECT_EQ(thinParts("Custom/Tree"), 1);
    TeleportTo(behindTheFountain);
    EXPECT_GT(thinParts("Custom/Prop"), 0);
    TeleportTo(stationSquare);
    // The counter-check in the open: nothing stands before the player here, so nothing may be
    // faint.
    EXPECT_EQ(thinParts("Custom/Tree") + thinParts("Custom/Prop"), 0);

    const GridPos underAnOak{-10, 35}, besideItsTrunk{-9, 35}, besideThePond{-12, 30}, behindTheOtherOak{-8, 29};
    TeleportTo(underAnOak);
    EXPECT_EQ(thinParts("Custom/Tree"), 1) << "its crown hangs over the player";
    Choose("Main HUD Widget/MenuBar");
    Choose("Main HUD Widget/5-ClothBag");
    // The view changes for dressing, and the crown has to disappear completely now, not just turn
    // faint: the count goes from 1 to 0.
    Play(1);
    EXPECT_EQ(thinParts("Custom/Tree"), 0) << "the crown would cover the clothes";
    CheckScreen("dressing under an oak");
    Back();
    TeleportTo(besideItsTrunk);
    EXPECT_EQ(thinParts("Custom/Tree"), 1);
    GlobalValues->SetFloat("_StageInScenery", 2.5f);
    EXPECT_EQ(thinParts("Custom/Tree"), 0) << "half of the treetop would stay visible during the whole talk";
    TeleportTo(besideThePond);
    EXPECT_EQ(thinParts("Custom/Tree"), 0);
    Tap(behindTheOtherOak);
    WaitForText("Drag a float");
    EXPECT_EQ(thinParts("Custom/Tree"), 1) << "the ring has to be found";
    Back();

    const GridPos behindALamp{-24, -16};
    // A variation time of 0 brings the night at once, so the lamps are lit without a wait.
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearNight, /*variationTime=*/0);
    TeleportTo(behindALamp);
    EXPECT_GT(dimLamps(), 0) << "its glass would shine in the player's face";
    TeleportTo(stationSquare);
    EXPECT_EQ(dimLamps(), 0);
}

TEST_F(TownPlay, WalkingWithRepeatedTapsOpensNothingThatMovesUnderTheFinger) {
    const GridPos besideTheFountain{-27, -4};
    StartGrown();
    for (GridPos ahead : {GridPos{-27, 1}, {-24, -1}}) {
        TeleportTo(besideTheFountain);
        // Fourteen taps with a third of a second between them last over four seconds, longer than
        // the way to the cell, so some of them come while things are moving past.
        Tap(ahead, /*times=*/14, /*secondsApart=*/0.33f);
        EXPECT_EQ(State(), UIState::Normal);
        // The tapped cells are 5 and about 4.2 away from the start. More than 7 means that the
        // later taps were taken as walking too and led the player further on.
        EXPECT_GT(DistanceTo(besideTheFountain), 7);
    }
    const GridPos nearThePasture{-14, 10}, beforeItsFence{-19, 12};
    TeleportTo(nearThePasture);
    Tap(beforeItsFence, /*times=*/14, /*secondsApart=*/0.33f);
    EXPECT_TRUE(UIManager::Instance().GetSelectedTarget()) << "the player has arrived, and the next taps count";
}

TEST_F(TownPlay, NightFallsAndItRainsByDayAndByNight) {
    using enum E_SKY_STATE;
    StartGrown();
    auto& sky = SkyManager::Instance();
    EXPECT_EQ(sky.GetCurrentSkyState(), Outdoor_ClearDay);
    GameConfig::CurrentSetting->FXSound = false; // the player wants music only

    // The times add up from the start: night after 31 minutes, rain by day after 41, rain by night
    // after 151.
    SkipTime(Minutes(31));
    // The sky changes gradually, so lamps and music are checked when the change is over, with two
    // seconds to spare.
    Play(SkyManager::VARIATION_TIME + 2);
    EXPECT_TRUE(sky.IsNight());
    // The music has to go on, although sound effects have just been switched off.
    EXPECT_EQ(Music(), "BGM-Outdoor-Night");
    EXPECT_EQ(Raindrops(), 0);
    auto& scene = *GameManager->Scene;
    for (auto& group : {scene.World, scene.BuildingGroup, scene.OutdoorPropGroup})
        for (auto& lamp : group->GetAllInChildren<VFXLuminance>(/*activeOnly=*/true))
            EXPECT_EQ(lamp->ratio, 1) << lamp->object->name << " is dark";
    CheckScreen("night");

    SkipTime(Minutes(10));
    Play(SkyManager::VARIATION_TIME);
    EXPECT_EQ(sky.GetCurrentSkyState(), Outdoor_RainyDay);
    EXPECT_GT(Raindrops(), 0);
    CheckScreen("rain");

    SkipTime(Minutes(110));
    Play(SkyManager::VARIATION_TIME);
    EXPECT_EQ(sky.GetCurrentSkyState(), Outdoor_RainyNight);
}

TEST_F(TownPlay, AtNightTheLanternHidesNobodyInATalk) {
    const Spot wiz = Thing(IdentifierType::Npc, 2001);
    StartGrown();
    SkipTime(Minutes(31));
    Play(SkyManager::VARIATION_TIME + 2);
    const Vec3 place = *wiz.PlaceInTown();
    for (int side : {-2, 2}) { // the player stands on either side of Wiz
        // Rounded, not cut off, so that the player stands two cells from Wiz on either side and
        // the two pictures are alike.
        TeleportTo({int(std::round(place.x)) + side, int(std::round(place.z))});
        Tap(wiz);
        WaitFor(UIState::Dialog);
        Play(2);
        auto columnOf = [](Spot thing) { return Camera::Main()->WorldToScreen(*thing.PlaceInTown()).x; };
        // Half the distance between the two on the screen. With Wiz at column 600 and the player
        // at 700 it is 50, so the lantern may not be between 550 and 650.
        const float head = std::abs(columnOf(wiz) - columnOf(Player()->object)) / 2;
        EXPECT_GT(std::abs(columnOf("FX_Flash_LanternA01") - columnOf(wiz)), head);
        EXPECT_FALSE(FindInScene("_Exclam")->GetInChildren<Renderer>()->IsDrawn()) << "somebody else's mark";
        CheckScreen("a talk at night");
        LeaveScreens();
    }
}

TEST_F(TownPlay, TheTownsfolkHaveNewsOnlyAtHome) {
    StartGrown();
    // Asks the talks themselves through their expression, so no dialog has to be opened. The
    // result holds those who have news: three at home, none at the neighbour's.
    auto whoHasNews = [] {
        std::set<int32_t> npcs;
        for (int32_t npc : {1000, 1053, 2001}) // James, Pierre, Wiz
            if (Thing(IdentifierType::Npc, npc).Object()->Get<Talk>()->Blackboard->GetBoolFromExpr("$hasNews") == true)
                npcs.insert(npc);
        return npcs;
    };
    EXPECT_EQ(whoHasNews().size(), 3u);
    Tap(Thing(IdentifierType::Npc, 2001));
    WaitFor(UIState::Dialog);
    Play(2);
    CheckScreen("news from Wiz");
    LeaveScreens();
    Visit(Rules::Neighbours[0]);
    EXPECT_EQ(whoHasNews().size(), 0u);
}

TEST_F(TownPlay, ThePlayerVisitsANeighboursHouseAndComesHome) {
    StartGrown();
    Visit(Rules::Neighbours[0]);
    EXPECT_EQ(Data().Town->Name.Get(), "Rose Cottage");
    EXPECT_LT(DistanceTo(platform), 3);
    CheckScreen("at the neighbour's station");
    for (auto kind : {IdentifierType::AchievementStatue, IdentifierType::FishGuidebook}) {
        Tap(Thing(kind));
        EXPECT_TRUE(Glows(Thing(kind))) << "it offers nothing here, but reacts";
    }
    // The same Spot as at home now finds the neighbour's house.
    Enter(house);
    EXPECT_TRUE(Data().IsInHome());
    EXPECT_EQ(Faults(), Texts());

    Visit(player);
    EXPECT_TRUE(Data().IsInMyTown() && Data().IsOutdoor());
    // Walking once more proves that the controls belong to the player again after the journey
    // back.
    Tap(stationSquare);
    WaitUntilCalm();
    EXPECT_LT(DistanceTo(stationSquare), 0.3f);
    CheckScreen("home again");
}

TEST_F(TownPlay, NobodyNeedsHelpInTheNpcTown) {
    const Spot zodu = Thing(IdentifierType::Npc, 2007);
    StartGrown();
    EXPECT_FALSE(zodu.Object());
    Visit(Rules::NpcTownId);
    EXPECT_TRUE(zodu.Object()) << "Zodu is at home";
    EXPECT_EQ(Thing(IdentifierType::TownSign).Object()->GetInChildren<TextMesh>()->text, "Zodu's Town");
    using enum IdentifierType;
    for (auto kind : {TownSign, Tree, Farm, SpecialtyMaker}) {
        // These are tapped to provoke requests: a thing that offers help here would ask the server
        // for something it refuses.
        Tap(Thing(kind)); // anything that the server refuses would be logged as an error
        WaitUntilCalm();
    }
    EXPECT_FALSE(FindInScene("FieldDeco_PA00_SocialClick01")) << "a maker shows that it needs help";
    CheckScreen("Zodu's farm");
    Visit(player);
    EXPECT_FALSE(zodu.Object());
}
