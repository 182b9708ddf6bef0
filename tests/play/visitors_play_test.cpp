// Two players in one town: the game's own player, and a guest with a separate connection.
#include "characters/attachments/character_widget_holder.h"
#include "characters/base/character_helper.h"
#include "characters/players/player_emotions.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync_playback.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "engine/render/camera.h"
#include "engine/render/flat/text_mesh.h"
#include "engine/render/mesh_renderer.h"
#include "features/gifts/leaving.h"
#include "features/mail/mail_box_widget.h"
#include "features/main_hud/locators/friend_locator_widget.h"
#include "foundation/math/protocol_extensions.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/outfit.h"
#include "protocol/road_shop.h"
#include "requests/social/chat_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/production/facility_data.h"
#include "state/social/chat_data.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/above_head.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/action_points/trait_prop_action_point_sit.h"
#include "world/buildings/facility_manager.h"
#include "world/cached_scene_objects.h"
#include "world/effects/level_lock.h"
#include "world/effects/trait_prop_fx_dice.h"
#include "world/environment/sky_manager.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include "world/traits/trait_visibility.h"

namespace {
// Each test drives the real game through PlayTest and a second connection, the guest. A test
// builds a route, sends it, lets game time pass and then checks two sides: what the game shows of
// the other character (Data(), AvatarManager, objects in the scene) and what the guest got from
// the player (receivedRoutes). Helpers that use the guest need a login first, and those that read
// Data() need a loaded town.
class VisitorsPlay : public PlayTest {
protected:
    using enum E_CHARACTER_STATE;
    static constexpr int64_t rosa = Rules::Neighbours[0], oskar = Rules::Neighbours[1];
    // These are row IDs of the content tables, the same for every copy of a thing. Furniture and
    // facility routes name one particular piece by its instance number instead, which
    // FurnitureNo() or ID().No supplies.
    static constexpr int32_t hello = 1001, strawHat = 10400, apronDress = 10310, bed = 80001, chair = 80003,
                             sofa = 80004, hammock = 55002;
    // Places on the ground: the second component is the z of a Vec3, so {25, 10} is {25, 0, 10} in
    // the world. A greater z is lower on the screen.
    static constexpr Vec2 platform{-14, -24}, square{-13, -21}, farAway{0, -8}, beyondTheCorner{25, 10};
    // Owns Rosa's connection, so resetting it is how she leaves. It is empty until a test logs her
    // in, and Send() and SpawnInTheHouse() dereference it without a check.
    std::unique_ptr<Guest> guest;

    void TearDown() override {
        // The guest was built with the service and with a callback into this fixture, so it goes
        // before the base class takes its own things down.
        guest.reset();
        PlayTest::TearDown();
    }

    // Returns the connection without storing it, so the caller decides how long the visitor stays.
    // The first ID says who logs in and the second whose town it is: (rosa, player) makes a
    // visitor, (rosa, rosa) an owner at home. Logging in shows no figure yet; a spawn route has to
    // follow.
    std::unique_ptr<Guest> LogIn(int64_t avatarID, int64_t town, std::string language = "") {
        return std::make_unique<Guest>(*service, avatarID, town, [this] { Step(); }, /*token=*/"", language);
    }
    void Send(Ref<Record> route) {
        guest->Send(route);
        // Gives the game time to receive and handle the route, so that a check can follow
        // directly. Guests other than the member send through their own Send(), which leaves the
        // waiting to the test.
        Play(0.2f);
    }
    // Rosa enters whichever town is loaded now, be it the player's or another one, so this has to
    // follow Start() or Visit(). The height is left invalid outdoors, whereas the indoor spawns
    // give 0.
    void RosaComes() {
        guest = LogIn(rosa, Data().Town->ID);
        Send(guest->SpawnAt(platform, MathFunctions::InvalidHeight));
    }
    void RosaLeaves() {
        guest.reset();
        // Waits for the list of peers to become empty, not for Rosa in particular. With a second
        // guest still logged in, this would run into the timeout.
        WaitUntil("Rosa has gone", [] { return Data().PeerLocations.empty(); });
    }
    // Builds the route but doesn't send it, so that callers can first change the position, add an
    // action or clear Broadcast. The house number is read from the loaded town at the time of the
    // call; after a change of town or house a new route is needed.
    Ref<Orvo::PositionSpawnRoute> SpawnInTheHouse(const Guest& who) {
        auto spawn = who.SpawnAt({2, 2}, /*height=*/0);
        spawn->InteriorType = int32_t(IdentifierType::HouseInterior);
        spawn->HouseId = Data().GetHouse()->InteriorId.No;
        return spawn;
    }
    Ref<Orvo::PositionSpawnRoute> SpawnInTheHouse() { return SpawnInTheHouse(*guest); }

    // Null if the avatar is unknown and also if it has no figure at present, for example because
    // that player is in another room. Several tests check for exactly this null.
    static Ptr<CharacterBase> FigureOf(int64_t avatarID) {
        auto avatar = AvatarManager::Instance().GetAvatar(avatarID);
        return avatar ? avatar->Character : nullptr;
    }
    static Ptr<CharacterBase> Rosa() { return FigureOf(rosa); }
    // Allows 0.3 units of difference and dereferences the figure, so it must exist.
    static bool IsAt(Ptr<CharacterBase> figure, Vec2 place) { return Length(figure->currentPosition - place) < 0.3f; }
    // Goes through the routes from the newest to the oldest, since both a walk and a new spawn
    // change the position and the later one counts. After a spawn, a move and an emotion, the
    // result is the move's target. Without any position it is the origin.
    static Vec2 WhereSees(const Guest& other) { // where the guest sees the player
        for (auto route = other.receivedRoutes.rbegin(); route != other.receivedRoutes.rend(); ++route) {
            if (auto move = As<Orvo::PositionMoveRoute>(*route)) return ToEngineVector2(move->TarPos);
            if (auto spawn = As<Orvo::PositionSpawnRoute>(*route)) return ToEngineVector2(spawn->CurPos);
        }
        return {};
    }
    // She must have a figure during the whole wait, as it is dereferenced at each check.
    void WaitUntilRosaIs(E_CHARACTER_STATE state) {
        WaitUntil("Rosa is in the state " + Name(state), [=] { return Rosa()->IsInState({state}); }, 15);
    }
    // The piece has to be in the loaded room, because the result of the search is dereferenced at
    // once.
    static int64_t FurnitureNo(int32_t row) { return FurnitureManager::Instance().FindByRefID(row)->ID().No; }
    // Looks at the data as well as the scene, since an avatar could be forgotten while its figure
    // or its marker remains. By ID it asks for Rosa alone; other players are covered by the online
    // friends and the object names.
    static bool IsAnybodyLeft() {
        return AvatarManager::Instance().HasOnlineFriends() || AvatarManager::Instance().GetAvatar(rosa) ||
               FindInScene("Friend Character") || FindInScene("Invisible friend") ||
               FindInScene(FriendLocatorWidget::Id);
    }
};
}

// One whole visit in order. Each part starts from the state that the last one left: she greets
// from the square, changes clothes after the block has been lifted, and leaves while she still
// holds a tool.
TEST_F(VisitorsPlay, AVisitorComesWalksGreetsChangesClothesAndLeaves) {
    Start();
    RosaComes();
    WaitForText("Rosa has come to visit.");
    EXPECT_TRUE(IsAt(Rosa(), platform));
    EXPECT_FALSE(Rosa()->IsPartLoadingScheduled(EquipmentSocket::Hair | EquipmentSocket::Body)) << "she is dressed";
    Rosa()->GetVisibility()->isVisible = true; // normally set when she is drawn
    Play(0.5f);
    EXPECT_TRUE(Labelled("Rosa").Object());
    CheckScreen("she has come");
    // Converts a place beside the name from the label's own space to the screen and asks which
    // object a touch there would hit. The text is centred, so its edge is at 0.5 widths: 0.45 is
    // just inside, 0.6 just outside.
    auto touchedBesideName = [](float widths) { // widths: from the name's middle
        auto label = Labelled("Rosa").Object();
        Vec3 place = label->ToWorld({widths * label->Get<TextLabel>()->TextSize().x, 0, 0});
        return InputManager::Instance().ThingUnder(
            GUIUtil::UIScreenPointToScreen(GUIUtil::UIWorldToUIScreenPoint(place)));
    };
    EXPECT_EQ(touchedBesideName(0.45f), Rosa()->object) << "her name can be tapped, too";
    EXPECT_NE(touchedBesideName(0.6f), Rosa()->object);
    auto boxOf = [](Spot part) { return GUIUtil::GetBoundsOnScreen(part.Object()); };
    const Bounds quest = boxOf("Quest Widget/Main");
    const Vec3 hers = Rosa()->object->WorldPosition(), right = GameManager->Scene->MainCamera()->object->Right();
    constexpr Vec3 below{0, 0, 0.5f};
    auto isRightOfIt = [=, this] { return PointAboveHead(Rosa()).x > quest.Center().x; };
    auto isBelowIt = [=, this] { return PointAboveHead(Rosa()).y < quest.Center().y; };
    // Moves the camera until she is behind the quest widget: first to the right, which shifts her
    // left on the screen, then down, which lifts her. The offset grows from her fixed position in
    // steps of 0.5, and Step() lets each camera position take effect before the next measurement.
    for (Vec3 aside; isRightOfIt() || isBelowIt(); Step()) {
        aside = aside + (isRightOfIt() ? right * 0.5f : below);
        BringCameraTo(hers + aside);
    }
    Play(0.5f);
    CheckScreen("behind the quests");
    auto name = Labelled("Rosa").Object();
    // The name's centre minus half its width is its left edge. That has to lie right of the
    // widget's right edge, so the label has moved aside although she herself is behind the widget.
    EXPECT_GT(GUIUtil::UIWorldToUIScreenPoint(name->WorldPosition()).x - name->Get<TextLabel>()->TextSize().x / 2,
        quest.max.x);
    BringCameraTo(hers);

    Send(guest->MoveTo(square));
    // Send() has played only 0.2 seconds, so she must still be on her way. This tells a walk from
    // a jump to the target.
    EXPECT_FALSE(IsAt(Rosa(), square)) << "she walks";
    Play(3);
    EXPECT_TRUE(IsAt(Rosa(), square));

    auto greeting = guest->NewRoute<Orvo::EmotionRoute>();
    greeting->EmotionRef = hello;
    greeting->ActeeID = player;
    greeting->ActeePos = ToProtocolVector2(Player()->currentPosition);
    Send(greeting);
    WaitUntilRosaIs(IDLE_FOR_EMOTION);
    EXPECT_NEAR(Rosa()->DistanceTo(*Player()), 1, 0.3f);
    WaitForText("Hello there!");
    // The depth belongs to the panel around the label, not to the label, hence the search through
    // the parents. The lower one is drawn beneath the other.
    auto depthOf = [](const char* text) { return Labelled(text).Object()->GetInParents<LayerPanel>()->depth; };
    EXPECT_LT(depthOf("Rosa"), depthOf("Hello there!")) << "her name covers no words";
    Play(0.6f);
    CheckScreen("she greets");
    EXPECT_GT(boxOf(Labelled("Hello there!")).min.y, boxOf(Labelled("Rosa")).max.y) << "her words stand above her name";

    // The first greeting has to vanish before the same one is sent again, or its words would still
    // be found and the check of the blocked player would fail.
    Play(3);
    Data().BlockedAvatars.push_back(rosa);
    Send(greeting);
    Play(1);
    EXPECT_FALSE(IsTextShown("Hello there!")) << "a blocked player isn't heard";
    Data().BlockedAvatars.clear();
    // Runs on the service as Rosa in the player's town, so the change of clothes reaches the game
    // in the same way as any news from the service. The later call leaves out the hat, which takes
    // it off.
    service->ActAs(rosa, player, [] { Rules::TellTown(Rules::Make<Orvo::OutfitChangeBasic>(apronDress, strawHat)); });
    WaitUntil("she wears the hat", [] { return bool(Rosa()->GetEquipment(EquipmentSocket::HeadAcc)); }, 3);
    Play(2);
    EXPECT_EQ(Rosa()->GetEquipment(EquipmentSocket::Body)->Item->SourceRefID, apronDress);
    CheckScreen("new clothes");
    // The tool is put into her hand before the next change of clothes, to show that replacing the
    // outfit doesn't empty the hand.
    CharacterHelper::PutToolInHand(Rosa(), GameConfig::Contents::ItemRefID_Fishrod);
    service->ActAs(rosa, player, [] { Rules::TellTown(Rules::Make<Orvo::OutfitChangeBasic>(apronDress)); });
    WaitUntil("she has taken it off", [] { return !Rosa()->GetEquipment(EquipmentSocket::HeadAcc); }, 3);
    EXPECT_TRUE(Rosa()->GetEquippedTool()) << "she may be fishing";

    RosaLeaves();
    WaitForText("Rosa has left.");
    EXPECT_FALSE(IsAnybodyLeft());
    EXPECT_EQ(GameManager->NetSync.Get(), NetSyncMode::Single);
    // One line for her arrival and one for her departure; the greetings aren't counted among the
    // town's messages.
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 2);
}

// Here the service plays Rosa itself after an invitation. No guest is logged in as her, so the
// test can only watch, talk to her and wait for what she does.
TEST_F(VisitorsPlay, ANeighbourVisitsThePlayerAndLeavesNothingBehind) {
    StartAtLevel(5);
    TeleportTo({-14, -19});
    service->Invite(rosa, player);
    WaitForText("Rosa has come to visit.");
    EXPECT_TRUE(IsAt(Rosa(), platform));
    WaitForText("Hello there!");
    EXPECT_LT(Rosa()->DistanceTo(*Player()), 1.5f);
    Play(1);
    CheckScreen("she greets her host");
    // Works in screen pixels, because a distance on the ground doesn't tell whether one figure
    // covers the other.
    auto onScreen = [](Ptr<CharacterBase> figure) {
        return Camera::Main()->WorldToScreen(figure->object->WorldPosition());
    };
    EXPECT_GT(std::abs(onScreen(Rosa()).x - onScreen(Player()).x), 50) << "the player would hide her";
    NetworkHelper::SendChatGroupSend("Welcome!", /*penalty=*/false);
    WaitForText("Welcome!");
    // Taken after the player's own message is on the screen. A further change of the chat must
    // therefore come from somebody else.
    const int said = Data().TownChat->changes;
    WaitUntil("she answers", [&] { return Data().TownChat->changes > said; });
    // A second visitor with another language shows what the service tells somebody who arrives
    // while she is already there: her present place and her name in the visitor's language.
    auto witness = LogIn(oskar, player, "zh_s");
    witness->Send(witness->SpawnAt(square, MathFunctions::InvalidHeight));
    Play(0.3f);
    for (auto& route : witness->receivedRoutes)
        if (auto spawn = As<Orvo::PositionSpawnRoute>(route); spawn && spawn->ActorId == rosa) {
            EXPECT_TRUE(IsAt(Rosa(), ToEngineVector2(spawn->CurPos))) << "a later visitor sees her there, too";
            EXPECT_EQ(spawn->PeerInfo->Nickname, "罗莎") << "in the visitor's language";
        }
    witness.reset();
    const Vec2 before = Rosa()->currentPosition;
    WaitUntil("she walks about", [&] { return Length(Rosa()->currentPosition - before) > 3; });
    Player()->MoveTo({-14, 0, 4}); // something may have been built beside the player
    // Used twice, since the private chat interrupts her first departure and she has to say goodbye
    // again afterwards. The long limit leaves time for her whole walk through the town.
    auto seeHerTakeLeave = [&] {
        WaitUntil("she says goodbye", [] { return IsTextShown("Thank you!"); }, /*seconds=*/600);
        EXPECT_LT(Rosa()->DistanceTo(*Player()), 1.5f);
    };
    seeHerTakeLeave();
    Play(10); // she is on her way to the train
    NetworkHelper::SendOneToOneChatPropose(rosa);
    WaitForText("Only the two of you can read this");
    // Two minutes without a word from the player must not end the chat. She leaves only after the
    // player has closed it.
    Play(120);
    EXPECT_FALSE(IsTextShown("has left the chat")) << "the player may still be writing the first sentence";
    Choose("OneToOneChat Widget/Close");
    seeHerTakeLeave();
    WaitUntil("she goes home", [this] { return !service->HasVisitor(); });
    WaitForText("Rosa has left.");
    EXPECT_FALSE(IsAnybodyLeft());

    // The visit ends in two other ways: first the player goes to another town, then the connection
    // breaks. Both times the service has to forget its visitor and the game has to remove her
    // figure and marker.
    for (bool loses : {false, true}) {
        service->Invite(rosa, player);
        WaitForText("Rosa has come to visit.");
        if (loses) {
            service->DropConnections();
            Play(2); // until a message appears
            Reconnect();
        } else
            Visit(oskar);
        WaitUntil("she has left, too", [this] { return !service->HasVisitor(); });
        // The next invitation is for the player's own town, so the player has to be back there
        // before the second round.
        if (!loses) Visit(player);
        Play(1);
        EXPECT_FALSE(IsAnybodyLeft()) << loses;
    }
}

// Visits two towns, checks the sign and takes pictures of two places in each. Comparing them shows
// that the content depends on the owner.
TEST_F(VisitorsPlay, TownsfolkHaveTownsOfTheirOwn) {
    constexpr int64_t lina = 40001, agnes = 330001;
    Start();
    for (auto [town, name] : {std::pair(lina, "Tiny Acre"), {agnes, "Grand Orchard"}}) {
        Visit(town);
        EXPECT_EQ(Thing(IdentifierType::TownSign).Object()->GetInChildren<TextMesh>()->text, name);
        auto padlock = Thing(IdentifierType::DeliveryPot).Object()->Get<LevelLock>()->Icon();
        // The icon exists only while the thing is locked, so it is expected in the first town and
        // must be null in the second.
        EXPECT_EQ(bool(padlock), town == lina) << "on the pot that is still broken";
        CheckScreen(name);
        TeleportTo({-25, 10});
        CheckScreen(std::string(name) + ", the fields");
        // Checked inside the loop, so that a fault is reported with the name of the town in which
        // it happened.
        EXPECT_EQ(Faults(), Texts()) << name;
    }
    Visit(player);
}

// All neighbours stand at the same place off the screen. Their markers would therefore coincide if
// nothing pushed them apart.
TEST_F(VisitorsPlay, MarkersOfPlayersOffTheScreenCoverNeitherButtonsNorEachOther) {
    StartGrown();
    std::vector<std::unique_ptr<Guest>> guests;
    std::vector<Vec2> markers;
    // Measures the icon instead of the whole plate, in the interface's own units, so that the
    // distances don't depend on the size of the window.
    auto markerOf = [](int64_t id) {
        auto plate = FigureOf(id)->Get<CharacterWidgetHolder>()->GetUI2D(FriendLocatorWidget::Id);
        return GUIUtil::UIWorldToUIScreenPoint(plate->Find("DRT/pos/icon")->WorldPosition());
    };
    for (int64_t id : Rules::Neighbours) {
        guests.push_back(LogIn(id, Data().Town->ID));
        guests.back()->Send(guests.back()->SpawnAt(beyondTheCorner, MathFunctions::InvalidHeight));
    }
    Play(1);
    CheckScreen("three markers");
    for (int64_t id : Rules::Neighbours) {
        Vec2 marker = markerOf(id);
        // Each marker is compared with all those before it, which covers every pair. With three
        // markers that makes 0 + 1 + 2 comparisons.
        for (Vec2 other : markers) EXPECT_GE(Length(marker - other), 59);
        markers.push_back(marker);
    }
    Tap("Main HUD Widget/FieldDeco"); // the nearest button can be touched
    WaitUntilCalm();
    Back();

    // The camera looks at z = 42 while the visitors stand at z = 10. A smaller z is higher on the
    // screen, so they are above it.
    BringCameraTo({beyondTheCorner.x - 5, 0, 42}); // the visitors are now beyond the upper edge
    Play(1);
    CheckScreen("the markers are at the top");
    for (int64_t id : Rules::Neighbours) EXPECT_GT(markerOf(id).y, 100) << "it is in the middle of the screen";

    const int64_t rude = Rules::Neighbours[0];
    auto plate = FigureOf(rude)->Get<CharacterWidgetHolder>()->GetUI2D(FriendLocatorWidget::Id);
    // Changes the avatar's data and reads the label's colour without a step in between, so the
    // plate has to follow the data at once. Red is recognised by the missing green. The limit lies
    // between 99 and 100 points.
    auto isNameRed = [&](int penaltyPoints) {
        Data().Avatars.at(rude)->PenaltyPoint = penaltyPoints;
        return plate->Find("DRT/nick/name")->Get<TextLabel>()->color.g == 0;
    };
    EXPECT_FALSE(isNameRed(99));
    EXPECT_TRUE(isNameRed(100));
}

// Choosing a free place for a marker could make it jump back and forth between two equally good
// ones. Each case lets it settle for three seconds and then watches it for ten.
TEST_F(VisitorsPlay, TheMarkerOfAVisitorWhoStandsStillStaysInItsPlace) {
    StartGrown();
    guest = LogIn(rosa, player);
    Ptr<SceneObject> plate;
    // Each pair holds the place the player is teleported to, which sets the view, and the place
    // where Rosa stands. Together they lead to different obstacles for her marker.
    for (auto [view, place] : {std::pair<GridPos, Vec2>{{20, 20}, {28, 33.9f}}, // beside a throbbing badge
             {{0, 0}, {-7.5f, -13}},  // on the screen, but under a button, so that the name moves aside
             {{0, 0}, {-30, -22}}}) { // a button is in the marker's way
        TeleportTo(view);
        Send(guest->SpawnAt(place, MathFunctions::InvalidHeight));
        Play(3);
        plate = Rosa()->Get<CharacterWidgetHolder>()->GetUI2D(FriendLocatorWidget::Id)->Find("DRT");
        const Vec3 aside = plate->position;
        // Compares every frame with the settled place instead of with the frame before, so that
        // slow drifting is noticed as well as a single jump.
        for (double end = Time::now + 10; Time::now < end; Step())
            ASSERT_LT(Length(plate->position - aside), 0.1) << place.x;
    }
    // Still belongs to the last case of the loop, in which a button was in the marker's way. The
    // plate is declared outside the loop for this purpose.
    auto marker = plate->Find("pos/icon");
    const Vec3 place = marker->WorldPosition();
    Choose("Main HUD Widget/Chat"); // covers the marker's place
    EXPECT_GT(Length(marker->WorldPosition() - place), 100);
    Back();
    Play(1);
    // Opening the chat pushed the marker away by more than 100 units. Once the chat is closed it
    // has to return to about its old place, with 30 units of tolerance.
    EXPECT_LT(Length(marker->WorldPosition() - place), 30) << "it stays in the middle of the screen";

    Send(guest->SpawnAt({-8.55f, -10.72f}, MathFunctions::InvalidHeight)); // almost within the screen
    Play(3);
    // Just beyond the edge, the marker has to be close to the real place above her head, so that
    // it doesn't jump far when she walks into view.
    EXPECT_LT(Length(GUIUtil::UIWorldToUIScreenPoint(marker->WorldPosition()) - PointAboveHead(Rosa())), 200);
}

// The camera is moved away while the player stands still. The portrait at the edge then has to
// bring the view back, which is checked through the player's position on the screen before and
// after the tap.
TEST_F(VisitorsPlay, ThePortraitOnTheScreensEdgeLeadsBackToThePlayer) {
    const Spot portrait = "Avatar Locator Widget/face/bg";
    StartGrown();
    BringCameraTo({beyondTheCorner.x, 0, beyondTheCorner.y});
    Play(1);
    CheckScreen("the player is off the screen");
    EXPECT_FALSE(GUIUtil::IsInScreen(Player()->object->WorldPosition()));
    Choose(portrait);
    Play(1);
    EXPECT_TRUE(GUIUtil::IsInScreen(Player()->object->WorldPosition()));
    CheckScreen("he is found");

    // Looking nine units below the player puts him near the upper edge but still on the screen.
    // There his name must keep its usual place above the head, exact to one unit.
    constexpr Vec3 below{0, 0, 9};
    BringCameraTo(Player()->object->WorldPosition() + below);
    Play(1);
    Vec2 mark = GUIUtil::UIWorldToUIScreenPoint(Spot("Avatar Locator Widget/nick").Object()->WorldPosition());
    EXPECT_LT(Length(mark - PointAboveHead(Player())), 1) << "it stays above the player's head";
    CheckScreen("near the upper edge");
}

// Rosa walks to exactly the player's position. The player's own game has to make room and also
// tell her about it, otherwise the two screens would show different places.
TEST_F(VisitorsPlay, APlayerStepsAsideWhenAnotherComesToTheSamePlace) {
    Start();
    RosaComes();
    Send(guest->MoveTo(Player()->currentPosition));
    Play(15);
    Vec3 between = Player()->object->WorldPosition() - Rosa()->object->WorldPosition();
    // The dot product with the camera's right keeps just the sideways part of the distance. If one
    // stood 0.6 units straight behind the other as the camera looks, the result would be near 0
    // although they are apart.
    EXPECT_GT(std::abs(Dot(between, GameManager->Scene->MainCamera()->object->Right())), 0.4f)
        << "as the camera sees it";
    EXPECT_TRUE(IsAt(Player(), WhereSees(*guest)));
    CheckScreen("side by side");
}

// Rosa blocks the spot where the player gets off the bench. The order to enter the house must
// survive the step aside that this may cause.
TEST_F(VisitorsPlay, APlayerWhoGetsUpInFrontOfSomebodyFollowsTheOrder) {
    constexpr int32_t parkBench = 50501;
    StartGrown();
    RosaComes();
    Tap(Thing(IdentifierType::FieldDeco, parkBench));
    WaitFor(SIT_IDLE);
    const Vec3 house = Thing(IdentifierType::House).Object()->WorldPosition();
    // Asks the seat for the end point towards the house, as the player will use that one when the
    // order comes. It has to be read while the player still sits, since later there is no occupied
    // prop.
    const Vec3 inFront = Player()->GetOccupyingProp()->GetEndPoint(Player(), house)->WorldPosition();
    Send(guest->MoveTo({inFront.x, inFront.z}));
    WaitUntil("Rosa stands in front of the seat", [=] { return IsAt(Rosa(), {inFront.x, inFront.z}); });
    Enter(Thing(IdentifierType::House));
    EXPECT_TRUE(Data().IsInHome());
}

// Rosa is at home and the player comes to her, so her position arrives as an answer. The second
// round also sends it while the town is still loading.
TEST_F(VisitorsPlay, AnArrivingPlayerStandsBesideOthersNotBehindThem) {
    Start();
    guest = LogIn(rosa, rosa);
    // Without Broadcast the route only states where she is. It is neither an arrival nor a
    // question that needs an answer.
    auto tellOnly = [this](Vec2 place) { // as a response, or when something about her has changed
        auto details = guest->SpawnAt(place, MathFunctions::InvalidHeight);
        details->Broadcast = false;
        Send(details);
    };
    for (bool comesMeanwhile : {false, true}) {
        SceneHelper::LeaveTown(rosa, /*tryVisitHouse=*/false);
        // The list of peers is filled before the town has been loaded. This wait hits the moment
        // in between, which the assertion after it confirms.
        WaitUntil("the player is on the way", [] { return !Data().PeerLocations.empty(); });
        ASSERT_FALSE(Data().TownLoadFinished);
        if (comesMeanwhile) {
            Send(guest->SpawnAt(platform, MathFunctions::InvalidHeight));
            tellOnly(platform);
        }
        Arrive();
        // A smaller z is further from the viewer, so she would be hidden behind the player here.
        constexpr Vec2 behind{0, -0.6f};
        tellOnly(Player()->currentPosition + behind);
        Play(3);
        Vec3 between = Player()->object->WorldPosition() - Rosa()->object->WorldPosition();
        EXPECT_GT(std::abs(Dot(between, GameManager->Scene->MainCamera()->object->Right())), 0.6f) << comesMeanwhile;
        EXPECT_TRUE(IsAt(Player(), WhereSees(*guest)));
        CheckScreen("side by side");

        const Vec2 place = Player()->currentPosition;
        // The same situation once more, relative to the new place. A player who gave way each time
        // would wander on with every route.
        tellOnly(place + behind);
        Play(3);
        EXPECT_TRUE(IsAt(Player(), place)) << "the player makes room only once";
        Visit(player);
    }
}

// Both come out of a door at the same spot. Rosa is put there first, and then the player goes
// through in, out and in again, starting outside.
TEST_F(VisitorsPlay, GoingThroughADoorLeavesRoomForThePlayerWhoWentFirst) {
    StartGrown();
    RosaComes();
    Enter(Thing(IdentifierType::House));
    // A first walk through the door without company finds out where a player appears on either
    // side. These two places are then used for her.
    const Vec2 inside = Player()->currentPosition;
    Choose(Thing(IdentifierType::Warp));
    const Vec2 outside = Player()->currentPosition;
    for (bool goesIn : {true, false, true}) {
        auto hers = goesIn ? SpawnInTheHouse() : guest->SpawnAt(outside, MathFunctions::InvalidHeight);
        hers->CurPos = ToProtocolVector2(goesIn ? inside : outside);
        Send(hers);
        // Old routes would satisfy the wait below at once. After clearing, a spawn route can only
        // come from this passage through the door.
        guest->receivedRoutes.clear();
        Tap(Thing(goesIn ? IdentifierType::House : IdentifierType::Warp));
        if (goesIn) Tap(ActionButtonID::BuildingEnter);
        WaitUntil(
            "the player has sent the position", [this] { return guest->LastReceived<Orvo::PositionSpawnRoute>(); });
        // The same route, now as her answer to the player's arrival. It tells the player's game
        // that the spot is taken.
        hers->Broadcast = false;
        Send(hers);
        Play(4);
        // Stepping aside so close to a door must not lead back through it, so the room is checked
        // before the distance.
        ASSERT_EQ(Data().IsInHome(), goesIn);
        Vec3 between = Player()->object->WorldPosition() - Rosa()->object->WorldPosition();
        EXPECT_GT(std::abs(Dot(between, GameManager->Scene->MainCamera()->object->Right())), 0.7f) << goesIn;
        CheckScreen("side by side");
    }
}

// The list of visitors has to outlast the visit: she is chosen from it after her connection has
// closed, and the trade still opens.
TEST_F(VisitorsPlay, TheOwnerCanTradeWithAVisitorWhoHasLeft) {
    StartGrown();
    RosaComes();
    RosaLeaves();
    Choose("Main HUD Widget/Chat"); // opens the town's chat, where something was said
    Choose("Chat Widget/Buttons/Visitors");
    Choose(Labelled("Rosa"));
    CheckScreen("she has left");
    Choose("Chat Widget/Trade/Child/Go");
    WaitForText("Trade with Rosa");
    CheckScreen("a trade");
    LeaveScreens();

    // Opens the list anew at each call, so the answer belongs to the town in which the player is
    // at that moment.
    auto isListed = [this] {
        Choose("Main HUD Widget/Chat");
        Choose("Chat Widget/Buttons/Visitors");
        return IsTextShown("Rosa");
    };
    Visit(oskar);
    EXPECT_FALSE(isListed()) << "she was only in the player's own town";
    // Her login goes to the loaded town, which is Oskar's now. Coming and going there must not
    // remove her from the list in the player's own town.
    RosaComes();
    RosaLeaves();
    Visit(player);
    EXPECT_TRUE(isListed()) << "the player can still trade with her";
}

// Rosa is the owner and logged in before the player arrives, so her list holds everything the
// player's game sends from the first route on. The test then goes through the player's actions and
// compares each with what she received.
TEST_F(VisitorsPlay, OtherPlayersSeeThePlayerArriveWalkGreetAndGoIndoors) {
    StartGrown();
    guest = LogIn(rosa, rosa);
    Visit(rosa);
    ASSERT_EQ(guest->receivedRoutes.size(), 1u) << "sent when the player has left the train";
    auto arrival = guest->LastReceived<Orvo::PositionSpawnRoute>();
    EXPECT_TRUE(arrival->Broadcast);
    EXPECT_EQ(arrival->PeerInfo->Nickname, "Farmer");
    EXPECT_TRUE(IsAt(Player(), ToEngineVector2(arrival->CurPos)));

    auto response = guest->SpawnAt(square, MathFunctions::InvalidHeight);
    response->Broadcast = false;
    Send(response);
    EXPECT_TRUE(IsAt(Rosa(), square));
    // Her route had no Broadcast, so the game treats her as present and doesn't announce her.
    EXPECT_FALSE(IsTextShown("has come")) << "she was there before";
    EXPECT_EQ(guest->receivedRoutes.size(), 1u) << "a response gets no response";

    Tap(GridPos(-15, -21));
    WaitUntilCalm();
    Play(1.5f);
    EXPECT_TRUE(IsAt(Player(), ToEngineVector2(guest->LastReceived<Orvo::PositionMoveRoute>()->TarPos)));

    // No addressee is given here. The game picks her, since she is near, and the route has to name
    // her.
    EngineUtil::RunEmotion(Row<Blueprint::Emotion>(hello));
    WaitForText("Hello there!");
    EXPECT_TRUE(Player()->IsInState({IDLE_FOR_EMOTION}));
    EXPECT_EQ(guest->LastReceived<Orvo::EmotionRoute>()->ActeeID, rosa);
    Play(3);

    Tap("Main HUD Widget/MenuBar");
    // The walk is interrupted after 0.8 seconds by a screen. Its target was sent when it began, so
    // she would see the player at a place never reached if the stop weren't sent, too.
    for (bool writes : {false, true}) { // both screens stop the player on their way
        Tap(GridPos(writes ? -15 : -8, -21));
        Play(0.8f);
        writes ? Leaving::TryToLeaveGift(UILetterType::Letter) : Tap("Main HUD Widget/5-ClothBag");
        Play(0.5f);
        EXPECT_TRUE(IsAt(Player(), WhereSees(*guest))) << writes;
        LeaveScreens();
    }

    UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
    Play(0.5f);
    EXPECT_EQ(guest->LastReceived<Orvo::UpdateStateRoute>()->UIState, "GUIView") << "she sees that the player is busy";
    UIManager::Instance().ChangeToBasicState();
    WaitUntilCalm();
    EXPECT_EQ(guest->LastReceived<Orvo::UpdateStateRoute>()->UIState, "Idle");

    // Remembered to count the routes: a teleport must add exactly one, even if the game runs on
    // for four seconds.
    const size_t heardBefore = guest->receivedRoutes.size();
    TeleportTo({-15, -12}); // as happens after a talk, some work or a cutscene
    Play(4);
    EXPECT_TRUE(IsAt(Player(), ToEngineVector2(guest->LastReceived<Orvo::PositionMoveRoute>()->TarPos)));
    EXPECT_EQ(guest->receivedRoutes.size(), heardBefore + 1) << "sent only once";
    Player()->WarpTo({-15, -12.6f}); // like a step aside that a slow computer shows only the end of
    Play(4);
    EXPECT_TRUE(IsAt(Player(), WhereSees(*guest)));

    Enter(Thing(IdentifierType::House));
    EXPECT_EQ(guest->LastReceived<Orvo::PositionSpawnRoute>()->InteriorType, int32_t(IdentifierType::HouseInterior));
    EXPECT_FALSE(Rosa()) << "she has stayed outside";
}

// The player walks along the line z = 4.2 from x = -2 to 2 and back, and Rosa stands on it at x =
// 0. Avoiding her must not bring the player onto the exit.
TEST_F(VisitorsPlay, WalkingPastSomebodyInTheDoorDoesNotLeaveTheRoom) {
    constexpr float besideTheDoormat = 4.2f;
    StartGrown();
    RosaComes();
    auto spawn = SpawnInTheHouse(*guest);
    spawn->CurPos = ToProtocolVector2(Vec2{0, besideTheDoormat});
    Send(spawn);
    Enter(Thing(IdentifierType::House));
    Player()->WarpTo({-2, besideTheDoormat});
    for (float x : {2.f, -2.f}) {
        Player()->MoveTo({x, 0, besideTheDoormat});
        WaitUntilCalm();
        EXPECT_NEAR(Player()->currentPosition.x, x, 0.1f);
        EXPECT_TRUE(Data().IsInHome());
    }
}

TEST_F(VisitorsPlay, APlayerGetsUpWhenTheOwnerMovesWhatTheyRestOn) {
    StartGrown();
    Visit(rosa);
    // Three things make up standing: no prop is occupied, the body is back at ground level and the
    // cell beneath is walkable. Somebody who left the seat but still lies in the air would pass
    // the first alone.
    auto isOnHisFeet = [] {
        auto [x, y] = Player()->CurrentGridPos();
        return !Player()->GetOccupyingProp() && std::abs(Player()->RootBone()->position.y) < 0.01f &&
               GridSystem::Instance().IsWalkable(Player()->isOutdoor, x, y);
    };
    // Sends a request to the service in Rosa's name. A refusal is reported here, as the later
    // checks would mislead if nothing had been moved.
    auto ofRosa = [&](const Record& request) {
        EXPECT_EQ(ResultName(*service->HandleRequestFrom(rosa, rosa, request)), "Success");
    };
    auto net = FacilityManager::Instance().FindByRefID(hammock);
    auto moveNet = [&](GridPos place, Blueprint::Direction direction) {
        ofRosa(*Rules::Make<Orvo::FacilityMoveReq>(
            int32_t(net->ID().No), Rules::MainTownRef, Rules::Make<Orvo::GrPos>(place.gridX, place.gridY), direction));
    };
    // A copy of the first position, because the facility's data change with every move and the
    // hammock is brought back here later.
    const GridPos before = net->Data->GridPos, lawn(-41, 15);
    // The first two cases only turn the hammock in its place, the third moves it. Each round taps
    // it where the last one left it, so the player must be able to find and use it again.
    for (auto [place, direction] : {std::pair{before, Blueprint::Direction::West},
             {before, Blueprint::Direction::South}, {lawn, Blueprint::Direction::South}}) {
        Tap(Thing(IdentifierType::Facility, hammock));
        WaitFor(LIE_IDLE);
        moveNet(place, direction);
        Play(0.5f);
        EXPECT_TRUE(isOnHisFeet());
    }
    Tap(Thing(IdentifierType::Facility, hammock));
    Play(0.5f);
    // Half a second after the tap, the player is still walking to the lawn. The walk has to end at
    // the new place, not at the one that was valid when it began.
    moveNet(before, Blueprint::Direction::South); // while the player is on the way there
    WaitFor(LIE_IDLE);
    EXPECT_LT(DistanceTo(Thing(IdentifierType::Facility, hammock)), 0.5f) << "the player has followed it";
    moveNet(lawn, Blueprint::Direction::South);
    Play(0.5f);
    EXPECT_TRUE(isOnHisFeet());

    Enter(Thing(IdentifierType::House));
    Tap(Thing(IdentifierType::Furniture, chair));
    WaitFor(SIT_IDLE);
    ofRosa(*Rules::Make<Orvo::DecoItemMoveReq>(
        int32_t(FurnitureNo(chair)), Rules::Make<Orvo::GrPos3>(0, 2, 0), Blueprint::Direction::South));
    Play(0.5f);
    EXPECT_TRUE(isOnHisFeet());
    CheckScreen("the chair has gone");
}

// Goes through the ways in which a seat can be taken and given up: by a spawn with an action, by
// separate routes, by moving the furniture and by leaving. The occupants are counted each time, as
// a seat that isn't released would stay taken.
TEST_F(VisitorsPlay, AVisitorGoesIndoorsSitsDownAndLiesDown) {
    StartGrown();
    RosaComes();
    auto resting = guest->SpawnAt(square, MathFunctions::InvalidHeight);
    // With an action the spawn places her in the hammock directly, which is why she lies there
    // without any wait.
    resting->Action = New<Orvo::SpawnAction>();
    resting->Action->FacilityLie = guest->NewAction<Orvo::FacilityLieRoute>();
    resting->Action->FacilityLie->FacilityId = FacilityManager::Instance().FindByRefID(hammock)->ID().No;
    Send(resting);
    EXPECT_TRUE(Rosa()->IsInState({LIE_IDLE}));
    // Kept because her figure disappears with the next route and the hammock could no longer be
    // reached through her.
    auto net = Rosa()->GetOccupyingProp();
    Send(SpawnInTheHouse());
    EXPECT_FALSE(Rosa());
    EXPECT_EQ(net->GetOccupantCount(), 0);
    Enter(Thing(IdentifierType::House));
    // She entered while the player was outside. The game has to remember that and create her
    // figure when the player comes into the same room.
    ASSERT_TRUE(Rosa());

    auto second = LogIn(player + HubAccounts::ShardsPerUser, player); // the player makes room on the exit's side
    auto entry = SpawnInTheHouse(*second);
    entry->CurPos = ToProtocolVector2(Player()->currentPosition);
    second->Send(entry);
    Play(4);
    ASSERT_TRUE(Data().IsInHome()) << "making room inside the door doesn't lead outside";
    EXPECT_GT(Player()->DistanceTo(*FigureOf(second->id)), 0.4f);
    EXPECT_TRUE(IsAt(Player(), WhereSees(*second)));
    second.reset();

    auto sit = guest->NewAction<Orvo::FurnitureSitRoute>();
    sit->FurnitureId = FurnitureNo(chair);
    Send(sit);
    Send(sit);
    WaitUntilRosaIs(SIT_IDLE);
    Play(2);
    EXPECT_TRUE(Rosa()->IsInState({SIT_IDLE})) << "the repeated route changes nothing";
    CheckScreen("she sits");

    // The question that is expected below has to be new, so the earlier spawn routes are removed
    // first.
    guest->receivedRoutes.clear();
    PickUp(Thing(IdentifierType::Furniture, chair));
    Release();
    EXPECT_FALSE(Rosa()->IsInState({SIT_IDLE}));
    Choose("MoveIndoor Widget/Cancel");
    Play(2);
    auto question = guest->LastReceived<Orvo::PositionSpawnRoute>();
    ASSERT_TRUE(question && question->Broadcast) << "she hasn't got up, so her game has to repeat it";
    // Her answer repeats where she is and that she sits. The chair is back in its place after the
    // cancelled move, so she is seated again at once.
    auto stillSeated = SpawnInTheHouse();
    stillSeated->Action = New<Orvo::SpawnAction>();
    stillSeated->Action->FurnitureSit = sit;
    Send(stillSeated);
    EXPECT_TRUE(Rosa()->IsInState({SIT_IDLE}));

    auto seat = Rosa()->GetOccupyingProp();
    auto unsit = guest->NewAction<Orvo::UnsitRoute>();
    unsit->Direction = PropActionPointDirection::Left;
    auto lie = guest->NewAction<Orvo::FurnitureLieRoute>();
    lie->FurnitureId = FurnitureNo(bed);
    // The second route comes while she is still getting up. She must finish that first and only
    // then go to the bed.
    Send(unsit);
    Send(lie);
    EXPECT_TRUE(Rosa()->IsInState({SIT_END}));
    WaitUntilRosaIs(LIE_IDLE);
    EXPECT_EQ(seat->GetOccupantCount(), 0);

    auto mattress = Rosa()->GetOccupyingProp();
    auto seated = SpawnInTheHouse();
    seated->Action = New<Orvo::SpawnAction>();
    seated->Action->FurnitureSit = sit;
    // A spawn replaces whatever she did before, so she changes from the bed to the chair at once
    // and the bed has to be released. A spawn without an action takes her off the chair again.
    Send(seated);
    EXPECT_TRUE(Rosa()->IsInState({SIT_IDLE})) << "without a walk";
    EXPECT_EQ(mattress->GetOccupantCount(), 0);
    Send(SpawnInTheHouse());
    EXPECT_TRUE(IsAt(Rosa(), {2, 2}));
    Send(seated);
    RosaLeaves();
    EXPECT_EQ(seat->GetOccupantCount(), 0);
}

// A changed house is built anew. The test lets this happen twice, once while the player walks to
// the door and once while he sits inside with a screen open.
TEST_F(VisitorsPlay, AVisitorStaysInTheSameRoomAsOthersWhenTheHouseGrows) {
    StartGrown();
    Visit(rosa);
    guest = LogIn(rosa, rosa);
    Tap(Thing(IdentifierType::House));
    // These two taps begin the walk without waiting for its end, as the change has to come while
    // the player is outside.
    Tap(ActionButtonID::BuildingEnter);
    auto standsAnew = [] { Rules::TellTown(Rules::Make<Orvo::HouseChangeState>(Rules::MyTown().House->HouseRef)); };
    service->ActAs(rosa, rosa, standsAnew); // as happens after an upgrade, while the player is on the way to the door
    WaitUntil("the player is inside", [] { return Data().IsInHome(); });
    Tap(Thing(IdentifierType::Furniture, chair));
    WaitUntil("the player sits", [] { return Player()->IsInState({SIT_IDLE}); });
    UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
    const int32_t next = Data().GetHouse()->HouseRef->ID + 1;
    // Gives Rosa the level and the materials that the next house needs, so that the request after
    // this succeeds. A row may have fewer than three materials, hence the check for null.
    service->ActAs(rosa, rosa, [=] {
        auto row = Row<Blueprint::House>(next);
        Rules::Me().AvatarLevel->Level = row->LevLimit;
        for (auto& material : {row->Material1, row->Material2, row->Material3})
            if (material) Rules::GainEvenIfFull(material->ItemRef, material->Count);
    });
    service->HandleRequestFrom(rosa, rosa, *Rules::Make<Orvo::HouseUpgradeReq>(next));
    WaitUntil("the house is larger", [=] { return Data().GetHouse()->HouseRef->ID == next; });
    EXPECT_EQ(State(), UIState::GUIView) << "the mailbox stays open";
    LeaveScreens();
    WaitUntil("the player is in the new room", [] { return Data().IsInHome(); });
    // The chair he sat on belonged to the old room, so nothing may still refer to it.
    EXPECT_FALSE(Player()->GetOccupyingProp());
    // The route is built only now, since the house number has to be that of the new room.
    Send(SpawnInTheHouse());
    EXPECT_TRUE(Rosa());
    WaitUntilCalm();
    CheckScreen("in the new room");
    Choose(Thing(IdentifierType::Warp));
    EXPECT_LT(DistanceTo(Thing(IdentifierType::House)), 6) << "the player comes out at its door";
}

// Tests the moment in which the sofa exists but its model doesn't. Her seat then has to be found
// from her position, and both seats are tried, since a fixed choice would be right for one of
// them.
TEST_F(VisitorsPlay, AVisitorKeepsTheSeatOnASofaWhoseModelLoadsLater) {
    StartGrown();
    RosaComes();
    Enter(Thing(IdentifierType::House));
    auto& pieces = FurnitureManager::Instance();
    for (const char* name : {"Seat1", "Seat2"}) {
        const Vec3 seat = GOHelper::FindChild(pieces.FindByRefID(sofa)->GetSceneObject(), name)->WorldPosition();
        auto seated = SpawnInTheHouse();
        seated->CurPos = ToProtocolVector2(Vec2{seat.x, seat.z});
        Send(seated);
        Orvo::SpawnAction action;
        action.FurnitureSit = guest->NewAction<Orvo::FurnitureSitRoute>();
        action.FurnitureSit->FurnitureId = FurnitureNo(sofa);
        auto data = pieces.FindByRefID(sofa)->Data;
        // Removing and creating the sofa just before the action leaves no frame in which its model
        // could load. The data are fetched first, since they are needed to create it again.
        pieces.Despawn(data->FurnitureID);
        pieces.Spawn(data);
        // Played directly instead of sent, because Send() would let 0.2 seconds pass and the model
        // could be there by then.
        Rosa()->Get<CharacterNetSyncPlayback>()->PlaySpawnAction(action);
        EXPECT_TRUE(Rosa()->IsInState({SIT_IDLE}));
        EXPECT_LT(Length(Rosa()->currentPosition - Vec2{seat.x, seat.z}), 0.3f) << name;
    }
}

TEST_F(VisitorsPlay, APlayerAtTheHairdresserSitsInTheChairOnAllScreens) {
    // Takes the number of the room from the scene the player is in, so the player has to enter
    // before this is called.
    auto comesIn = [this] {
        auto entry = guest->SpawnAt({1, 2}, /*height=*/0);
        entry->InteriorType = int32_t(IdentifierType::BeautyShopInterior);
        entry->HouseId = Data().GetWorldScene()->InteriorID.No;
        return entry;
    };
    // Returns the route it has sent, so that a later spawn can carry the same one as its action.
    auto tell = [this](const char* state) {
        auto route = guest->NewAction<Orvo::UpdateStateRoute>();
        route->UIState = state;
        Send(route);
        return route;
    };
    auto chair = [] { return GameManager->Scene->FindInRoom<BeautyShopChair>()->object; };
    StartGrown();
    RosaComes();
    Enter(Thing(IdentifierType::BeautyShop));
    Send(comesIn());
    // The same state seats her later in her own town. Here she is a visitor, so her state changes
    // and the chair stays free.
    tell("BeautyShop");
    EXPECT_FALSE(Rosa()->GetOccupyingProp()) << "the chair is the owner's";
    Choose(chair());
    Choose(ActionButtonID::Makeover);
    WaitFor(BEAUTY_WAIT);
    EXPECT_EQ(guest->LastReceived<Orvo::UpdateStateRoute>()->UIState, "BeautyShop");
    // Her spawn asks who is there. The answer must say that the player sits in the chair, as she
    // couldn't know it from the position.
    Send(comesIn());
    EXPECT_EQ(guest->LastReceived<Orvo::PositionSpawnRoute>()->Action->UpdateState->UIState, "BeautyShop");
    const Vec3 way = Player()->object->Forward();
    // One unit in front of his face, between him and the camera that looks at it.
    const Vec2 beforeHim = Player()->currentPosition + Vec2{way.x, way.z};
    Send(guest->MoveTo(beforeHim));
    // A hidden figure keeps its objects, and its renderers carry a time until which they aren't
    // drawn. One of them with a time in the future is enough.
    auto isHidden = [](Ptr<CharacterBase> who) {
        return std::ranges::any_of(
            who->object->GetAllInChildren<Renderer>(), [](auto& part) { return part->hiddenUntil > Time::now; });
    };
    WaitUntil("she doesn't cover the player's face", [&] { return isHidden(Rosa()); });
    CheckScreen("he sits in the chair");
    Back();
    WaitFor(IDLE);
    EXPECT_EQ(guest->LastReceived<Orvo::UpdateStateRoute>()->UIState, "Idle");
    guest.reset();

    Visit(rosa);
    RosaComes();
    Enter(Thing(IdentifierType::BeautyShop));
    Send(comesIn());
    Send(guest->MoveTo({3, 2})); // she is still on her way there
    // The state arrives during her walk. She has to reach the chair all the same, instead of
    // sitting down where she is or stopping.
    auto sitting = tell("BeautyShop");
    WaitUntilRosaIs(BEAUTY_WAIT);
    Play(1);
    ASSERT_TRUE(Rosa()->GetOccupyingProp());
    EXPECT_LT(Length(Rosa()->object->WorldPosition() - chair()->WorldPosition()), 0.5f);
    CheckScreen("she sits in the chair");
    tell("Idle");
    WaitUntilRosaIs(IDLE);
    EXPECT_FALSE(Rosa()->GetOccupyingProp());
    auto seated = comesIn(); // as she responds to anybody who comes in
    seated->Action = New<Orvo::SpawnAction>();
    seated->Action->UpdateState = sitting;
    for (int time = 0; time < 2; ++time) { // the second time while she sits, as when another player comes in
        Send(seated);
        WaitUntilRosaIs(BEAUTY_WAIT);
    }
}

// Three players want one chair, and each game must come to the same result without asking. The
// lowest ID wins, whoever came first, so the player who already sits has to get up.
TEST_F(VisitorsPlay, AllScreensAgreeWhoGetsAChairThatTwoPlayersTakeAtOnce) {
    StartGrown();
    Enter(Thing(IdentifierType::House));
    guest = LogIn(rosa, player);
    Send(SpawnInTheHouse(*guest));
    auto other = LogIn(oskar, player);
    auto takesTheChair = [&](Guest& who) {
        auto sit = who.NewAction<Orvo::FurnitureSitRoute>();
        sit->FurnitureId = FurnitureNo(chair);
        who.Send(sit);
        Play(4);
    };
    other->Send(SpawnInTheHouse(*other));
    Tap(Thing(IdentifierType::Furniture, chair));
    WaitUntil("the player sits", [] { return Player()->IsInState({SIT_IDLE}); });
    // Oskar tries before and after Rosa. If the order mattered, one of his attempts would take the
    // chair from her.
    for (Guest* who : {other.get(), guest.get(), other.get()}) takesTheChair(*who);
    EXPECT_TRUE(Rosa()->IsInState({SIT_IDLE})) << "her ID is the lowest";
    EXPECT_FALSE(Player()->GetOccupyingProp());
    EXPECT_FALSE(FigureOf(oskar)->GetOccupyingProp());
    auto his = guest->LastReceived<Orvo::PositionSpawnRoute>();
    // A spawn without an action tells the others that the player stands again. With an action,
    // they would still show him seated.
    ASSERT_TRUE(his && !his->Action);
    EXPECT_LT(Length(ToEngineVector2(his->CurPos) - Player()->currentPosition), 1) << "they know the player's position";
    CheckScreen("the chair is hers");
}

// First the player builds on the spot where Rosa stands, then the owner places a bench where the
// player stands. In both cases the figure has to end on a walkable cell.
TEST_F(VisitorsPlay, APlayerIsMovedBesideANewBuildingOnAllScreens) {
    constexpr int32_t laboratory = 901, parkBench = 50501;
    auto isOutside = [](Ptr<CharacterBase> who) {
        auto [x, y] = who->CurrentGridPos();
        return GridSystem::Instance().IsWalkable(/*outdoor=*/true, x, y);
    };
    StartAtLevel(12, [] { Rules::Earn(Rules::Coin, 10000); });
    RosaComes();
    Send(guest->SpawnAt({-25, 14}, MathFunctions::InvalidHeight));
    PlaceFromCatalogue(CatalogueTab::Building, laboratory, {-25, 14});
    // Checked at once and again after two seconds, so that a later correction of her position
    // can't bring her back into the building.
    EXPECT_TRUE(isOutside(Rosa()));
    Play(2);
    EXPECT_TRUE(isOutside(Rosa()));
    guest.reset();
    WaitUntilCalm();

    Visit(rosa);
    RosaComes();
    Player()->WarpTo({-41, 15});
    service->ActAs(rosa, rosa, [] { Rules::Gain(Rules::Stock::Artifact, parkBench, 1); });
    service->HandleRequestFrom(rosa, rosa,
        *Rules::Make<Orvo::FieldDecoAddReq>(
            parkBench, Rules::MainTownRef, Rules::Make<Orvo::GrPos>(-41, 15), Blueprint::Direction::South));
    WaitUntil("the bench has been placed", [&] { return !IsAt(Player(), {-41, 15}); });
    EXPECT_TRUE(isOutside(Player()));
    Play(0.3f);
    // The move wasn't ordered by the player, yet it has to be sent, or Rosa would still see him
    // inside the bench.
    EXPECT_TRUE(IsAt(Player(), ToEngineVector2(guest->LastReceived<Orvo::PositionSpawnRoute>()->CurPos)));
}

TEST_F(VisitorsPlay, AtNightTheLanternHidesNeitherPlayerInAPicture) {
    StartGrown();
    SkipTime(Minutes(31));
    Play(SkyManager::VARIATION_TIME + 2);
    ASSERT_TRUE(SkyManager::Instance().IsNight());
    RosaComes();
    TeleportTo(GridPos(square));
    // Rosa stands once on either side of the player, since the lantern needs another place each
    // time.
    for (int side : {-1, 1}) {
        Send(guest->SpawnAt(square + Vec2{float(side), 0}, MathFunctions::InvalidHeight));
        Choose("Main HUD Widget/Camera");
        Play(2);
        auto columnOf = [](Spot thing) { return Camera::Main()->WorldToScreen(*thing.PlaceInTown()).x; };
        // Half the distance between the two serves as the width to keep free. With him at 100 and
        // her at 160 it is 30: a lantern at 130 is exactly 30 from both and fails, one at 60
        // passes. So it can't be anywhere between them.
        const float lantern = columnOf("FX_Flash_LanternA01"), his = columnOf(Player()->object),
                    hers = columnOf(Rosa()->object), head = std::abs(his - hers) / 2;
        EXPECT_GT(std::abs(lantern - his), head);
        EXPECT_GT(std::abs(lantern - hers), head);
        CheckScreen("both at night");
        LeaveScreens();
    }
}

TEST_F(VisitorsPlay, TwoPlayersSitSideBySideInTheSwingingShip) {
    constexpr int32_t ship = 50807;
    constexpr int64_t shipNo = 900;
    const GridPos lawn(16, 42), beside(11, 42);
    StartGrown([&] {
        using namespace Rules;
        // The ship is added to the town's data before the game starts, with a known number, so
        // that the routes can name it.
        Add(MyTown().FieldDecoList, Make<FieldDeco>(shipNo, ship, MainTownRef, Make<GrPos>(lawn.gridX, lawn.gridY)));
    });
    TeleportTo(beside);
    RosaComes();
    // Uses the root bone because the swinging moves the body.
    auto place = [](Ptr<CharacterBase> who) { return who->RootBone()->WorldPosition(); };
    auto swings = [&](Ptr<CharacterBase> who) {
        const Vec3 before = place(who);
        Play(0.5f);
        return Length(place(who) - before) > 0.2f;
    };
    auto sit = [&] {
        auto route = guest->NewAction<Orvo::FieldDecoSitRoute>();
        route->FieldDecoId = shipNo;
        return route;
    };
    auto besideHim = guest->SpawnAt({11, 41}, MathFunctions::InvalidHeight);
    for (float later : {0.f, 0.6f, 3.f}) { // together, one while the other sits down, or into the swinging ship
        SCOPED_TRACE(later);
        Send(besideHim);
        Tap(Thing(IdentifierType::FieldDeco, ship));
        WaitFor(SIT_START);
        Play(later);
        Send(sit());
        WaitUntilRosaIs(SIT_IDLE);
        Play(1);
        EXPECT_TRUE(swings(Rosa()));
        EXPECT_NEAR(Length(place(Rosa()) - place(Player())), 0.9f, 0.05f) << "each on their own seat";
        CheckScreen("both in the ship");
        // The player gets off alone. The ship has to go on swinging for Rosa, who still sits in
        // it.
        Tap(beside);
        WaitUntil("the player has got off", [] { return !Player()->GetOccupyingProp(); });
        Play(1.5f);
        EXPECT_TRUE(swings(Rosa())) << "even without the player";
    }

    Send(besideHim);
    Play(2); // until it hangs still
    auto seats = Thing(IdentifierType::FieldDeco, ship).Object()->GetInChildren<TraitPropActionPointSit>();
    auto seatFor = [&](Ptr<CharacterBase> who) {
        return seats->GetSocketPoint(seats->GetStartPoint(who->object->WorldPosition()));
    };
    const Vec3 wanted = seatFor(Rosa())->WorldPosition();
    // A condition of the next case: both would choose the same seat from where they stand.
    // Otherwise there would be no conflict to settle.
    ASSERT_EQ(seatFor(Player()), seatFor(Rosa()));
    Tap(Thing(IdentifierType::FieldDeco, ship));
    Play(0.3f);
    // The player tapped 0.3 seconds earlier but is still walking. Her route claims the seat first,
    // so the player has to change to the other one.
    Send(sit()); // she has got there first
    WaitFor(SIT_IDLE);
    WaitUntilRosaIs(SIT_IDLE);
    EXPECT_TRUE(IsAt(Rosa(), {wanted.x, wanted.z})) << "on the seat that she has on her own screen, too";
    EXPECT_GT(Player()->DistanceTo(*Rosa()), 0.8f);
    Tap(beside); // immediately
    WaitUntilCalm();

    auto inTheShip = guest->SpawnAt({11, 41}, MathFunctions::InvalidHeight); // as sent to later arrivals
    inTheShip->Action = New<Orvo::SpawnAction>();
    inTheShip->Action->FieldDecoSit = sit();
    Tap(Thing(IdentifierType::FieldDeco, ship));
    WaitFor(SIT_IDLE);
    Play(1);
    Send(inTheShip);
    EXPECT_NEAR(Length(place(Rosa()) - place(Player())), 0.9f, 0.05f);
    Tap(beside);
    auto unsit = guest->NewAction<Orvo::UnsitRoute>();
    unsit->Direction = PropActionPointDirection::Front;
    Send(unsit);
    WaitUntil("both have got off", [] { return !Player()->GetOccupyingProp() && !Rosa()->GetOccupyingProp(); });
    // Puts her position on each seat in turn. The seat has to be chosen by it, because a visitor
    // who arrives later sees her only through this spawn.
    for (auto& seat : seats->socketSets) {
        const Vec3 hers = seat.sockets[0].SocketPoint->WorldPosition();
        inTheShip->CurPos = ToProtocolVector2(Vec2{hers.x, hers.z});
        Send(inTheShip);
        EXPECT_LT(Length(Vec2{place(Rosa()).x - hers.x, place(Rosa()).z - hers.z}), 0.1f) << "on the seat that she has";
    }

    Send(besideHim);
    Tap(Thing(IdentifierType::FieldDeco, ship));
    WaitFor(SIT_IDLE);
    Play(1);
    Send(sit());
    // The ship waits while somebody sits down. If she vanishes at this moment, nobody tells it
    // that she is done, and it must still start again for the player.
    WaitUntilRosaIs(SIT_START);
    RosaLeaves(); // while it stands still for her
    Play(1.5f);
    EXPECT_TRUE(swings(Player()));
}

// Covers two things that several players use together. The bench is part of the town, while the
// maypole is added with a known number before the start.
TEST_F(VisitorsPlay, TwoPlayersShareABenchAndDanceAroundTheMaypole) {
    constexpr int32_t parkBench = 50501, maypole = 50609;
    constexpr int64_t poleNo = 900;
    const Spot bench = Thing(IdentifierType::FieldDeco, parkBench), pole = Thing(IdentifierType::FieldDeco, maypole);
    Start([&] {
        using namespace Rules;
        Add(MyTown().FieldDecoList, Make<FieldDeco>(poleNo, maypole, MainTownRef, Make<GrPos>(-41, 15)));
    });
    RosaComes();
    Tap(bench);
    WaitUntilCalm();
    auto his = guest->LastReceived<Orvo::FieldDecoSitRoute>();
    ASSERT_TRUE(his);
    auto sit = guest->NewAction<Orvo::FieldDecoSitRoute>();
    // The number of the bench is taken from the player's own route, so both sit on the same one
    // for certain.
    sit->FieldDecoId = his->FieldDecoId;
    Send(sit);
    WaitUntilRosaIs(SIT_IDLE);
    EXPECT_EQ(Rosa()->GetOccupyingProp(), Player()->GetOccupyingProp());
    // The last route she received is still the one about sitting down, so the player hasn't got up
    // or moved since.
    EXPECT_EQ(guest->receivedRoutes.back(), his) << "nothing makes the player leave the bench";
    CheckScreen("on the bench");
    Choose("Main HUD Widget/MenuBar");
    Choose("Main HUD Widget/5-ClothBag");
    Play(1);
    EXPECT_FALSE(Rosa()->object->GetInChildren<SkinnedMeshRenderer>(/*activeOnly=*/true)->IsDrawn())
        << "she would be beside the mirror";
    Back();
    WaitUntilCalm();

    auto unsit = guest->NewAction<Orvo::UnsitRoute>();
    unsit->Direction = PropActionPointDirection::Front;
    auto play = guest->NewAction<Orvo::FieldDecoPlayRoute>();
    play->FieldDecoId = poleNo;
    Send(unsit);
    Tap(GridPos(-37, 11));
    WaitUntil("the player has got up", [] { return !Player()->GetOccupyingProp(); });
    WaitUntilCalm();
    EXPECT_TRUE(guest->LastReceived<Orvo::UnsitRoute>());
    Send(play);
    Tap(pole);
    WaitUntil("both wait", [] { return Player()->IsInState({COPLAY_HOLD}) && Rosa()->IsInState({COPLAY_HOLD}); });
    EXPECT_EQ(guest->LastReceived<Orvo::FieldDecoPlayRoute>()->FieldDecoId, poleNo);
    // The two wait in case others join. Skipping ten seconds ends this wait, and the dance begins
    // with those who are there.
    SkipTime(Seconds(10)); // no third player comes
    WaitUntilRosaIs(COPLAY_IDLE);
    Play(1);
    CheckScreen("the dance");
    const GridPos lawn(-37, 11);
    Tap(GridPos(-38, 10));
    // The second tap comes while the player is still getting out of the dance. The later order has
    // to replace the earlier one.
    Tap(lawn);
    WaitUntil("it is over for both", [] { return !Player()->GetOccupyingProp() && !Rosa()->GetOccupyingProp(); });
    EXPECT_TRUE(guest->LastReceived<Orvo::UnplayRoute>());
    WaitUntil("the player is at the last tapped place", [=] { return DistanceTo(lawn) < 0.3f; });

    // Tries every starting point of the maypole. Her position must decide which one she takes, as
    // with the seats of the ship.
    for (auto& place : pole.Object()->GetInChildren<TraitPropActionPointPlay>()->points) {
        const Vec3 hers = place.start->WorldPosition();
        auto dancing = guest->SpawnAt({hers.x, hers.z}, MathFunctions::InvalidHeight); // as sent to later arrivals
        dancing->Action = New<Orvo::SpawnAction>();
        dancing->Action->FieldDecoPlay = guest->NewAction<Orvo::FieldDecoPlayRoute>();
        dancing->Action->FieldDecoPlay->FieldDecoId = poleNo;
        Send(dancing);
        EXPECT_TRUE(IsAt(Rosa(), {hers.x, hers.z})) << "at the place that she has";
    }
}

// Whoever spins sends the final angle in advance, so that all screens stop alike. It is checked
// for the player's own spin and for one that comes from Rosa.
TEST_F(VisitorsPlay, ASpinnerStopsAtTheSamePlaceForAll) {
    constexpr int32_t spinner = 50611;
    constexpr int64_t spinnerNo = 900;
    const Spot table = Thing(IdentifierType::FieldDeco, spinner);
    Start([&] {
        using namespace Rules;
        Add(MyTown().FieldDecoList, Make<FieldDeco>(spinnerNo, spinner, MainTownRef, Make<GrPos>(-41, 15)));
    });
    RosaComes();
    Tap(table);
    auto rotor = table.Object()->GetInChildren<TraitPropFXRotor>();
    ASSERT_TRUE(rotor->IsPlaying());
    Play(1);
    CheckScreen("the spinner");
    WaitUntil("the spinner has stopped", [&] { return !rotor->IsPlaying(); });
    auto his = guest->LastReceived<Orvo::FieldDecoDiceRoute>();
    EXPECT_NEAR(rotor->target->Angles().y, his->Number, 0.1f);

    auto hers = guest->NewAction<Orvo::FieldDecoDiceRoute>();
    hers->FieldDecoId = spinnerNo;
    // A clearly different angle that stays below 360: 300 becomes 60. With the old angle, a
    // spinner that ignored her number would pass.
    hers->Number = (his->Number + 120) % 360;
    Send(hers);
    WaitUntil("it spins again", [&] { return rotor->IsPlaying(); });
    WaitUntil("the spinner has stopped", [&] { return !rotor->IsPlaying(); });
    EXPECT_NEAR(rotor->target->Angles().y, hers->Number, 0.1f);
}

TEST_F(VisitorsPlay, APlayerWhoHasJustArrivedReceivesAllDetails) {
    Start();
    guest = LogIn(rosa, player);
    Play(0.2f);
    // Claims that she already knows the player. Her arrival must still be answered with all
    // details, as she may have lost the earlier ones.
    Data().PeerLocations.begin()->second->InformedMe = true; // while her town was still loading
    auto spawn = guest->SpawnAt(platform, MathFunctions::InvalidHeight);
    Send(spawn);
    EXPECT_EQ(guest->LastReceived<Orvo::PositionSpawnRoute>()->PeerInfo->Nickname, "Farmer");
    EXPECT_FALSE(guest->LastReceived<Orvo::PositionSpawnRoute>()->Broadcast);
    // Repeating the arrival must add neither a second friend nor a second message in the chat,
    // which the two counts check.
    Send(spawn);
    EXPECT_EQ(AvatarManager::Instance().OnlineFriends.size(), 1u);
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 1);

    // Keeps the old connection open while the new one with the same ID is made. When the old one
    // closes later, its end must not remove the figure that belongs to the new one.
    auto lost = std::move(guest);
    RosaComes(); // while the service still has her old connection
    EXPECT_TRUE(Rosa());
    lost.reset();
    Play(1);
    EXPECT_TRUE(Rosa());
}

// Each case disturbs one move and then sends a proper one. From the platform at {-14, -24} to {1,
// -8} it is about 22 units, and she has two seconds, so the game must catch up instead of walking
// there at leisure from wherever it believes her to be.
TEST_F(VisitorsPlay, ACharacterIsInTheRightPlaceSoonAfterTheNextRoute) {
    const Vec2 besideFarAway = farAway + Vec2{1, 0};
    struct Trouble {
        const char* name;
        Action<> happen; // makes her go far away
    } troubles[] = {
        {"lost", [&] { guest->MoveTo(farAway); }},
        {"late", [&] { guest->Send(guest->MoveTo(farAway)); }},
        {"out of order, and twice",
            [&] {
                auto first = guest->MoveTo(square), second = guest->MoveTo(farAway);
                // The newer move comes first, then the older one twice. The older ones must not
                // call her back from the far place.
                for (auto& move : {second, first, first}) Send(move);
                Play(5);
            }},
    };
    Start();
    RosaComes();
    for (auto& [name, happen] : troubles) {
        // Puts her back to the platform, since the last case left her far away.
        Send(guest->SpawnAt(platform, MathFunctions::InvalidHeight));
        Send(guest->MoveTo(platform));
        Play(1);
        happen();
        auto next = guest->MoveTo(besideFarAway);
        guest->Send(next);
        Play(2);
        EXPECT_TRUE(IsAt(Rosa(), besideFarAway)) << name;
    }
}

// The connection closes while no town is shown, when there is no figure to remove. The game must
// not create her again once the town is back. The second part is the opposite case, and the third
// leads to another town.
TEST_F(VisitorsPlay, APlayerWhoLeavesDuringAChangeOfTownDisappears) {
    Start();
    RosaComes();
    SceneHelper::SwitchTown(Rules::MainTownRef, nullptr);
    WaitUntil("the town is unloaded", [] { return !GameManager->IsTownActive(); });
    guest.reset();
    WaitUntilCalm();
    EXPECT_FALSE(IsAnybodyLeft());

    RosaComes();
    SceneHelper::SwitchTown(Rules::MainTownRef, nullptr);
    WaitUntilCalm();
    ASSERT_TRUE(Rosa()) << "a player who stays is shown again";

    SceneHelper::LeaveTown(oskar, /*tryVisitHouse=*/false);
    WaitUntil("the town is unloaded", [] { return !GameManager->IsTownActive(); });
    guest.reset();
    WaitUntilCalm();
    EXPECT_EQ(Data().Town->ID, oskar);
    EXPECT_FALSE(IsAnybodyLeft());
    EXPECT_EQ(GameManager->NetSync.Get(), NetSyncMode::Single);
}

TEST_F(VisitorsPlay, ARouteMovesOnlyItsSendersCharacter) {
    Start();
    auto other = LogIn(oskar, player);
    other->Send(other->SpawnAt(square, MathFunctions::InvalidHeight));
    guest = LogIn(rosa, player);
    const Vec2 mine = Player()->currentPosition;
    // Sends four kinds of routes through Rosa's connection with the given actor in them. The game
    // has to compare this ID with the connection's owner.
    auto sendAs = [&](int64_t actor) {
        auto spawn = guest->SpawnAt(farAway, MathFunctions::InvalidHeight);
        auto move = guest->MoveTo(farAway);
        auto emotion = guest->NewRoute<Orvo::EmotionRoute>();
        auto busy = guest->NewAction<Orvo::UpdateStateRoute>();
        emotion->EmotionRef = hello;
        emotion->ActeePos = move->TarPos;
        busy->UIState = "GUIView";
        spawn->ActorId = move->ActorId = emotion->ActorId = busy->ActorId = actor;
        for (auto route : std::vector<Ref<Record>>{spawn, move, emotion, busy}) Send(route);
    };
    sendAs(oskar);
    sendAs(player);
    Send(guest->SpawnAt(platform, MathFunctions::InvalidHeight));
    // Repeated now that Rosa has a figure. The first attempts came before her spawn, when the game
    // didn't know her position yet.
    sendAs(oskar);
    sendAs(Rules::Neighbours[2]);
    Play(1);
    EXPECT_TRUE(IsAt(FigureOf(oskar), square) && IsAt(Player(), mine) && IsAt(Rosa(), platform));
    // The player, Oskar and Rosa. The third neighbour, named only as an actor, must not come into
    // being.
    EXPECT_EQ(AvatarManager::Instance().Avatars.size(), 3u);

    auto isBusy = [](int64_t id) {
        auto plate = FigureOf(id)->Get<CharacterWidgetHolder>()->GetUI2D(FriendLocatorWidget::Id);
        return plate->Get<FriendLocatorWidget>()->IsGuiMode.Get();
    };
    // With her own ID the same routes do work. This shows that the earlier ones were ignored
    // because of the actor and not for another reason.
    sendAs(rosa);
    EXPECT_TRUE(IsAt(Rosa(), farAway) && isBusy(rosa));
    EXPECT_FALSE(isBusy(oskar));
}

TEST_F(VisitorsPlay, InvalidRoutesDoNoHarm) {
    constexpr float none = std::numeric_limits<float>::quiet_NaN(), endless = std::numeric_limits<float>::infinity();
    Start();
    RosaComes();
    int dropped = 0;
    // Keeps the former output so that lines still reach it and it can be put back afterwards. The
    // replacement refers to a local counter and must not outlive this test.
    auto console = Log::console;
    Log::console = [&](const LogLine& line) {
        dropped += line.text.find("[OnReceiveRmi]") != line.text.npos;
        console(line);
    };
    guest->SendBytes(New<Orvo::PositionMoveRoute>()->type(), "\xff\xff\xff");
    Play(0.2f);
    Log::console = console;
    EXPECT_EQ(dropped, 1);

    // Not a number, infinite, finite but huge, and merely outside the map. A check for finite
    // values alone would let the last two pass.
    for (Vec2 place : {Vec2{none, 0}, Vec2{0, -endless}, Vec2{1e30f, 0}, Vec2{5000, -5000}}) {
        auto emotion = guest->NewRoute<Orvo::EmotionRoute>();
        emotion->EmotionRef = hello;
        emotion->ActeePos = ToProtocolVector2(place);
        Send(emotion);
        Send(guest->MoveTo(place));
    }
    // Both start as valid moves to where she already stands, with one field spoilt in each.
    // Whatever the game does with the rest, she must not leave the platform.
    auto turn = guest->MoveTo(platform), nowhere = guest->MoveTo(platform);
    turn->TarAngle = none;
    nowhere->TarPos = nullptr;
    auto unknownEmotion = guest->NewRoute<Orvo::EmotionRoute>();
    unknownEmotion->ActeePos = ToProtocolVector2(square);
    auto cast = guest->NewAction<Orvo::PondFishingRoute>();
    cast->CharacterState = Name(POND_FISHING_CAST);
    cast->CurPos = ToProtocolVector2(platform);
    cast->CorkPos = ToProtocolVector2({none, 0});
    // The last ones lack the numbers of the things they refer to, and one ends a game that she
    // never began.
    for (auto route : std::vector<Ref<Record>>{turn, nowhere, unknownEmotion, cast, guest->SpawnAt(square, none),
             guest->NewAction<Orvo::FurnitureSitRoute>(), guest->NewAction<Orvo::UnplayRoute>(),
             guest->NewRoute<Orvo::FacilityDiceRoute>()})
        Send(route);
    Play(1);
    EXPECT_TRUE(IsAt(Rosa(), platform) && Rosa()->IsInState({IDLE}));
    // A comparison of positions wouldn't notice a broken angle, and such a value would spread to
    // everything computed from it.
    EXPECT_TRUE(std::isfinite(Rosa()->currentAngle));

    auto spyingHead = guest->SpawnAt(platform, /*height=*/0);
    spyingHead->PeerInfo->Head = Rules::Make<Orvo::AvatarHead>(/*uploaded*/ -1, "http://somewhere.else/1.png");
    Send(spyingHead);
    EXPECT_EQ(AvatarManager::Instance().GetAvatar(rosa)->Head->RemoteUrl, "") << "the game must not fetch that";

    // She is placed outside the map, then a normal move follows. A wrong position mustn't leave
    // her stuck there.
    Send(guest->SpawnAt({5000, 5000}, /*height=*/0));
    Play(1);
    Send(guest->MoveTo(square));
    Play(2);
    EXPECT_TRUE(IsAt(Rosa(), square)) << "back on the map";
}

TEST_F(VisitorsPlay, ATapOnAVisitorOffersProfileChatAndAtHomeATrade) {
    // Opens her menu anew each time, since the buttons depend on data that the test changes
    // between the calls.
    auto press = [this](ActionButtonID button) {
        Tap(InstanceID{IdentifierType::Avatar, rosa});
        Tap(button);
        WaitUntilCalm();
    };
    Start();
    RosaComes();
    Play(3);
    // Two articles in a shop with two places leave none free. This is set in the game's data, and
    // the trade is refused for other reasons first: the player's level, then hers.
    auto shop = Data().Town->RoadShop = Rules::Make<Orvo::RoadShop>(/*capacity=*/2);
    shop->RoadShopItemList = {Rules::Make<Orvo::RoadShopItem>(2), Rules::Make<Orvo::RoadShopItem>(1)};
    Choose("Main HUD Widget/Chat");
    Tap(InstanceID{IdentifierType::Avatar, rosa});
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("Chat")) << "it would cover her menu";
    CheckScreen("her menu");
    EXPECT_FALSE(AvatarManager::Instance().GetAvatar(rosa)->IsNew);
    Tap(ActionButtonID::AvatarTrade);
    WaitForText("Opens at level 11");
    WaitUntilCalm();
    Back();
    // The level is raised in the service and in the game, as both keep their own copy.
    RunOnService([] { SetLevel(11); });
    MyAvatar().Level = 11;
    AvatarManager::Instance().GetAvatar(rosa)->Level = 5;
    press(ActionButtonID::AvatarTrade);
    WaitForText("Rosa can trade from level 6 on.");
    CheckScreen("too early for her");
    WaitUntilCalm();
    // The limit for her is tested on both sides: she was refused at level 5, and at 6 the next
    // obstacle appears, the full shop.
    AvatarManager::Instance().GetAvatar(rosa)->Level = 6;
    press(ActionButtonID::AvatarTrade);
    WaitForText("you need a free place");
    WaitUntilCalm();

    // With a third place for two articles the last obstacle is gone, and the trade opens.
    shop->Capacity = 3;
    press(ActionButtonID::AvatarTrade);
    WaitForText("Trade with Rosa");
    LeaveScreens();
    press(ActionButtonID::AvatarChat);
    WaitForText("Waiting for an answer");
    service->HandleRequestFrom(
        rosa, player, *Rules::Make<Orvo::OneToOneChatProposeReplyReq>(player, Orvo::OneToOneChatReplyType::Deny));
    WaitForText("is busy right now");
    WaitFor(UIState::Normal);
    WaitUntilCalm();
    Tap(InstanceID{IdentifierType::Avatar, rosa});
    WaitUntilCalm();
    // The menu is open while she leaves, so it has to close together with her figure.
    RosaLeaves();
    WaitUntilCalm();
    EXPECT_FALSE(Spot(ActionButtonID::AvatarChat).Object()) << "the menu belongs to nobody";

    Visit(rosa);
    RosaComes();
    WaitForText("Rosa has come home.");
    Tap(InstanceID{IdentifierType::Avatar, rosa});
    WaitUntilCalm();
    // In her town the menu offers no trade, since the article would go into the player's own shop.
    EXPECT_FALSE(Spot(ActionButtonID::AvatarTrade).Object());
    Tap(ActionButtonID::AvatarInfo);
    WaitUntilCalm();
    EXPECT_EQ(State(), UIState::GUIView);
    EXPECT_EQ(guest->LastReceived<Orvo::UpdateStateRoute>()->UIState, "GUIView");
    Back();
}

// Follows a letter from the mailbox to the sender's profile and on to her town, then opens the
// same profile there from the main screen.
TEST_F(VisitorsPlay, ALetterLeadsToTheProfileAndTheTownOfItsSender) {
    Start();
    Tap("Main HUD Widget/MailBox");
    Tap("MailBox Widget/Follower");
    WaitForText("Rosa");
    WaitUntilCalm();
    EXPECT_TRUE(Spot("SocialInfo Widget/Mask").Object()->Get<TextureView>()->texture);
    EXPECT_TRUE(IsTextShown("Good Neighbour")) << "nobody who has lived there for long is a newcomer";
    CheckScreen("her profile");
    Tap("SocialInfo Widget/TownButton");
    // The town's data can be missing for a while during the journey, so they are checked before
    // the ID. The ID alone isn't enough either, as the scene becomes active separately.
    WaitUntil("her town loads", [&] { return Data().Town && Data().Town->ID == rosa && GameManager->IsTownActive(); });
    WaitUntilCalm();

    Tap("Main HUD Widget/ResidentProfile/BG");
    WaitUntilCalm();
    EXPECT_FALSE(Spot("SocialInfo Widget/TownButton").Object()) << "the player is already there";
    Back();
}
