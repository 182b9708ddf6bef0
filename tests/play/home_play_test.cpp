// Furnishing the house.
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/resources/layer_def.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/element.h"
#include "features/placement/place_indoor_widget.h"
#include "foundation/text/format.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/town/house_data.h"
#include "state/town/room_layout.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/environment/sky_manager.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_interior_controller.h"
#include "world/interiors/interior_manager.h"
#include "world/objects/identity.h"
#include <random>

namespace home_play_test {
using Blueprint::Direction;

// Entries without a number count on from the one before, so Table is 80002, Chair 80003, Vase
// 80008, Picture 80010 and Closet 80018; inserting a name in the middle shifts those after it. The
// enum is unscoped, so its names convert to the int that PullOut, Lift and WhereIs take.
enum Piece { Bed = 80001, Table, Chair, FloorLamp = 80007, Vase, Rug, Picture, Teapot = 80017, Closet, Window = 80020 };
enum Covering { StripedPaper = 81001, DaisyPaper, PlankFloor = 82001, TiledFloor, Parquet, Screen = 83001 };

// Compares the service's state with the client's and, while the player is at home, with what the room shows.
AUDIT(Room) {
    // Without a house there is nothing to compare, so the audit ends here before anything is
    // dereferenced.
    auto house = DataManager::Instance().GetHouse();
    if (!house) return;
    auto& kept = *Rules::Town().House;
    auto& room = *house->InteriorData;
    bool isShown = DataManager::Instance().IsInHome();
    audit.Compare("the room's points", house->InteriorPoint, kept.InteriorPoint);
    for (auto& item : room.DecoList)
        audit.AddClientValues(
            "furniture", item->ItemNo, item->ItemRef, item->Pos->X, item->Pos->Y, item->Pos->Z, item->Direction);
    // Each of the service's items is entered as "furniture" and, while the player is at home,
    // again as "shown furniture". One list thus serves as the expectation for both the client's
    // data and the objects in the room. The conversion to std::string makes the test compare text
    // rather than pointers.
    for (auto& item : kept.DecoItemList)
        for (auto* kind : {"furniture", "shown furniture"})
            if (isShown || kind == std::string("furniture"))
                audit.AddServiceValues(
                    kind, item->ItemNo, item->ItemRef, item->Pos->X, item->Pos->Y, item->Pos->Z, item->Direction);
    // This loop also runs when the player is away. The service enters no "shown furniture" then,
    // so a controller that outlives the visit to the room turns up as a difference. Heights are
    // kept in tenths of a world unit: an object at y 0.5 is entered as 5, the height of a vase on
    // the table.
    for (auto& [id, ctrl] : FurnitureManager::Instance().Ctrls) {
        auto& place = ctrl->Placement;
        audit.AddClientValues("shown furniture", id.No, ctrl->Data->FurnitureRef->ID, place.GridPos.gridX,
            place.GridPos.gridY, std::lround(ctrl->GetSceneObject()->WorldPosition().y * 10), place.Direction);
        // The flag is added as 0 or 1, so a piece with two parts on either overlay layer counts 2.
        // The expected 0 means that a piece which was in hand has all its parts back on ordinary
        // layers.
        int overlaid = 0;
        ctrl->GetSceneObject()->ForEach([&](SceneObject& part) {
            overlaid += part.layer == LayerDef::overlay || part.layer == LayerDef::overlay_touchable;
        });
        audit.Compare("parts of " + id.ToString() + " that are drawn over all else", overlaid, 0);
        auto* cell = GridSystem::Instance().GetPlaceGridByGridPos(place.GridPos.gridX, place.GridPos.gridY);
        // The cell is null if there is no room.
        bool takesIt = cell && std::ranges::count(cell->GridObjAttibute(), id, &GridObjectAttribute::propId) > 0;
        audit.Compare(id.ToString() + " takes its cell", takesIt, true);
    }

    // The wallpaper and floor that belong to the house itself are left out of the "shown" values
    // on both sides. The same test has to be applied to the service's slots and to the scene's
    // parts, or the house's own covering would appear as a difference.
    auto isHousesOwn = [&](int covering) {
        return covering == house->HouseRef->WallPaperID || covering == house->HouseRef->LinoleumID;
    };
    // The auto parameters let one lambda take the three list types. A client slot whose
    // FurnitureRef is 0 is empty and is skipped, while the service's slots are entered as they
    // are.
    auto compare = [&](IdentifierType kind, auto client, auto service) {
        for (auto& slot : client)
            if (slot->FurnitureRef != 0) audit.AddClientValues(Name(kind), slot->SlotNo, slot->FurnitureRef);
        for (auto& slot : service) {
            audit.AddServiceValues(Name(kind), slot->SlotNo, slot->FurnitureRef);
            if (isShown && !isHousesOwn(slot->FurnitureRef))
                audit.AddServiceValues("shown " + Name(kind), slot->SlotNo, slot->FurnitureRef);
        }
    };
    compare(IdentifierType::WallPaper, room.WallpaperList, kept.WallPaperList);
    compare(IdentifierType::Linoleum, room.LinoleumList, kept.LinoleumList);
    compare(IdentifierType::Partition, room.PartitionList, kept.PartitionList);
    // What follows reads the HUD and the interior's scene objects, which have to match the service
    // only while the player is in the room.
    if (!isShown) return;
    // The label is compared only if it exists at the moment. It holds formatted text, so the
    // service's number goes through ToNumberString first.
    if (auto points = Spot("Main HUD Widget/InteriorPoint/Rate").Object())
        audit.Compare(
            "the room's points on the HUD", points->Get<TextLabel>()->text, ToNumberString(kept.InteriorPoint));
    // The slots are read back from the scene: a part's Identity gives the kind and slot number in
    // ID() and the covering in refID. These meet the "shown" entries that compare made from the
    // service's lists.
    InteriorManager::Instance().Find<HouseInteriorController>()->GetSceneObject()->ForEach([&](SceneObject& part) {
        using enum IdentifierType;
        auto piece = part.Get<Identity>();
        if (piece && std::ranges::count(std::array{WallPaper, Linoleum, Partition}, piece->ID().Type) > 0 &&
            !isHousesOwn(piece->refID))
            audit.AddClientValues("shown " + Name(piece->ID().Type), piece->ID().No, piece->refID);
    });
}

// A new player's cottage has a rug, a window, a chair at -2,-2, and a table from -2,-1 to -2,0 with a vase at -2,0.
class HomePlay : public PlayTest {
protected:
    // StartAtHome uses this level, and so do the tests that call StartAtLevel themselves in order
    // to lay coverings before the player goes in.
    static constexpr int FirstLevelIndoors = 3;
    // A Spot is looked up each time it is used, so these can be set up before the widget exists.
    // An empty Object() then means that the button isn't offered, which the tests use to check
    // whether a piece may be placed, turned or stored.
    const Spot place = "MoveIndoor Widget/Place", cancel = "MoveIndoor Widget/Cancel";
    const Spot rotate = "MoveIndoor Widget/Rotate", store = "MoveIndoor Widget/Store";
    const Spot box = "FX_PlacementCubeGrid";

    // Each entry gives one piece, so a type listed twice gives two: {Chair, Chair} adds two chairs
    // to the storage. The gains are made in the callback of StartAtLevel, before the player enters
    // the house.
    void StartAtHome(std::vector<int> presents = {}) {
        StartAtLevel(FirstLevelIndoors, [=] {
            for (int piece : presents) Rules::Gain(Rules::Stock::Furniture, piece, 1);
        });
        GoIn();
    }
    // A failed ASSERT returns from this helper only, not from the test that called it.
    void GoIn() {
        Enter(Thing(IdentifierType::House));
        ASSERT_TRUE(Data().IsInHome());
    }
    // The player has to be at home at the start, because the first step goes out through the door.
    // At the end they are back inside, so a test can go on furnishing.
    void UpgradeHouse() { // also gives the player everything that the upgrade requires
        Choose(Thing(IdentifierType::Warp));
        // The next house is the row whose ID is one higher, so there has to be such a row. It is
        // looked up here because the lambda for the service captures it.
        auto next = Row<Blueprint::House>(Data().MyHouse->HouseRef->ID + 1);
        RunOnService([=] {
            SetLevel(next->LevLimit);
            for (auto need : {next->Material1, next->Material2, next->Material3})
                Rules::Gain(need->ItemRef, need->Count);
        });
        // The level and the materials were changed directly on the service; the new login brings
        // the client up to date before the upgrade is requested.
        LogInAgain();
        Choose(Thing(IdentifierType::House));
        Choose(ActionButtonID::HouseUpgrade);
        Choose("Building Upgrade Widget/Button");
        Choose("Requirement/Button");
        Choose("Exciting Shot Widget/Close");
        ASSERT_EQ(Data().MyHouse->HouseRef, next);
        GoIn();
    }
    void OpenCatalogue() { Choose("Main HUD Widget/HomeDeco"); }
    void CloseCatalogue() { Choose("Place Indoor Widget/Close"); }
    void BeginArranging() {
        Choose("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/Edit");
    }
    // The catalogue has to be open. The card is searched for by a lambda when the spot is used, so
    // it is found where it is at that moment even if the cards have shifted.
    void PullOut(int piece, Spot to) {
        Drag(Spot("its card", [=] { return WidgetManager::Instance().Get<PlaceIndoorWidget>()->FindSlot(piece); }), to);
        WaitUntilCalm();
    }
    // Picks the piece up and lets go without moving the finger, which leaves it in hand at its own
    // cell with the buttons beside it. A test then moves it by tapping a cell.
    void Lift(int piece) {
        PickUp(Thing(IdentifierType::Furniture, piece));
        Release();
        WaitUntilCalm();
    }

    // Gives "x,y,height direction", such as "-2,-1,5 South" for a lamp on the table. With several
    // pieces of one type it describes the first in the list, and "stored" means no more than that
    // none is placed. The data changes with the service's response, so it can lag behind the
    // screen.
    static std::string WhereIs(int piece) { // according to the client's data
        auto item = FindBy(Data().MyHouse->InteriorData->DecoList, &Orvo::DecoItem::ItemRef, piece);
        return item ? Format("{0},{1},{2} {3}", item->Pos->X, item->Pos->Y, item->Pos->Z, Name(item->Direction))
                    : "stored";
    }
    // Counts the pieces in storage; those standing in the room are not included.
    static int Stored(int piece) { return MyAvatar().Furniture->GetCount(piece); }

    // Returns the numbers of the slots that show this covering.
    static std::vector<int> SlotsShowing(int covering) {
        // The scene is read here, not the data, so a covering that is in hand or still waits for a
        // response shows up as the player sees it. The numbers come in the order in which the
        // scene is walked, and the tests compare them in that order.
        std::vector<int> slots;
        InteriorManager::Instance().Find<HouseInteriorController>()->GetSceneObject()->ForEach([&](SceneObject& part) {
            if (auto identity = part.Get<Identity>(); identity && identity->refID == covering)
                slots.push_back(int(identity->ID().No));
        });
        return slots;
    }
    using Slots = std::vector<int>;
};

TEST_F(HomePlay, FurnitureIsPlacedTurnedAndUsed) {
    StartAtHome();
    CheckScreen("a new player's room");
    OpenCatalogue();
    CheckScreen("the catalogue");
    PullOut(Bed, GridPos(-2, -2));
    EXPECT_FALSE(place.Object()) << "the chair stands there";
    CheckScreen("no room here");
    // A tap on the floor moves the piece in hand to that cell, so the bed needn't be pulled out
    // again.
    Tap(GridPos(1, -2));
    Tap(place);
    const Spot points = "Tooltip House/Label";
    auto isCounted = [=] { return points.Object() && points.Object()->Get<TextLabel>()->text == "60"; };
    // This wait comes before WaitUntilCalm because the tooltip with the points may be gone once
    // everything has settled.
    WaitUntil("the points are counted up", isCounted, /*seconds=*/2);
    CheckScreen("the points");
    WaitUntilCalm();
    EXPECT_EQ(WhereIs(Bed), "1,-2,0 South");
    EXPECT_EQ(Stored(Bed), 0);
    EXPECT_EQ(Data().MyHouse->InteriorPoint, 60);
    EXPECT_EQ(Spot("Main HUD Widget/Coin").AimToTouch().obstacle, "") << "the money is in view again";

    PullOut(Closet, GridPos(3, 1)); // the finger meets the wall above its cell 2, 2
    // Each tap is a quarter turn, in the order South, West, North, East, so three of them take the
    // closet from South to East.
    for (int quarters = 0; quarters < 3; ++quarters) Choose(rotate);
    Choose(place);
    EXPECT_EQ(WhereIs(Closet), "2,2,0 East");
    GameManager->Scene->CameraController->SetLookAtGround({-2, 0, 3}); // otherwise the catalogue would cover the door
    Choose(Thing(IdentifierType::Warp));
    EXPECT_TRUE(Data().IsInHome()) << "the tap only closes the catalogue";

    using enum E_CHARACTER_STATE;
    // The bed comes twice so that the player gets from lying to sitting and from sitting back to
    // lying, as well as from standing into bed.
    for (auto [seat, rests] : {std::pair{Bed, LIE_IDLE}, {Chair, SIT_IDLE}, {Bed, LIE_IDLE}}) {
        Tap(Thing(IdentifierType::Furniture, seat), /*times=*/2, /*secondsApart=*/0.3f);
        WaitFor(rests); // the player has to get up before the next one
    }
    CheckScreen("in bed");
    // The player is still lying in the bed when it is lifted, so this also covers a piece that is
    // taken away from under its user.
    Lift(Bed);
    EXPECT_FALSE(Player()->IsInState({LIE_IDLE})) << "the player has got up";
    EXPECT_TRUE(place.Object()) << "the bed isn't in its own way";
    Choose(store);
    // The room had 60 points with the bed and before the closet. Storing the bed takes its 20
    // away, which leaves 40 and what the closet adds.
    EXPECT_EQ(Data().MyHouse->InteriorPoint, 40 + Row<Blueprint::Furniture>(Closet)->InteriorPoint);
}

TEST_F(HomePlay, ATableMovesAndTurnsWithTheThingsOnIt) {
    StartAtHome({FloorLamp, Picture, Table});
    OpenCatalogue();
    for (int piece : {Picture, FloorLamp}) { // the picture hangs above the table
        PullOut(piece, GridPos(-2, -1));
        Choose(place);
    }
    // Height 5 shows that the lamp stands on the table and not on the floor. The rest of the test
    // depends on this, hence the ASSERT.
    ASSERT_EQ(WhereIs(FloorLamp), "-2,-1,5 South");
    CloseCatalogue();

    Lift(Table);
    EXPECT_FALSE(store.Object()) << "the things on it would hang in the air";
    // The table starts on -2,-1 and -2,0, with the lamp on the first cell and the vase on the
    // second, one step along y. After a quarter turn the vase is one step along x from the lamp:
    // lamp at 1,-2 and vase at 2,-2. Both turn along with the table, the lamp from South to West.
    Tap(GridPos(2, -1));
    Choose(rotate);
    CheckScreen("the table in hand");
    Choose(place);
    EXPECT_EQ(WhereIs(Table), "2,-2,0 North");
    EXPECT_EQ(WhereIs(Vase), "2,-2,5 West");
    EXPECT_EQ(WhereIs(FloorLamp), "1,-2,5 West");
    // The cell where the vase stood has to be back at floor level, or the next piece put there
    // would hang in the air.
    EXPECT_EQ(GridSystem::Instance().GetPlaceGridByGridPos(-2, 0)->CurrentHeight(), 0);
    // After a new login the room is built afresh from what the service has kept, so the later
    // steps work on loaded pieces rather than on the ones just moved.
    LogInAgain();

    // Now the lamp leaves the table by itself. Its old cell 1,-2 must stay blocked, since the
    // table is still on it.
    Lift(FloorLamp);
    Tap(GridPos(-1, -1));
    Choose(place);
    EXPECT_FALSE(GridSystem::Instance().IsWalkable(/*outdoor=*/false, 1, -2)) << "the table still stands there";

    Lift(Table);
    Tap(GridPos(2, 2));
    Choose(place);
    OpenCatalogue();
    GameManager->Scene->CameraController->SetLookAtGround({1, 0, -1}); // so that the cards cover the table
    PullOut(Table, GridPos(0, -1)); // a second one, which must not take the things with it
    Choose(cancel);
    CloseCatalogue();
}

TEST_F(HomePlay, APictureStaysOnTheWallsAndMovesUpAndDown) {
    StartAtHome({Picture});
    OpenCatalogue();
    PullOut(Picture, GridPos(0, -1));
    EXPECT_FALSE(place.Object()) << "the window hangs there";
    EXPECT_FALSE(rotate.Object());
    Choose("MoveIndoor Widget/Up");
    // The picture went up one step and comes down three, so it ends two steps below where it
    // started, which is enough to clear the window.
    for (int steps = 0; steps < 3; ++steps) Choose("MoveIndoor Widget/Down");
    EXPECT_TRUE(place.Object()) << "below the window";
    Choose("MoveIndoor Widget/Up");
    // The finger goes to 1,1, but the picture keeps to the wall and ends at 2,1, facing East. It
    // has no rotate button; its direction comes from the wall it hangs on.
    Drag(Thing(IdentifierType::Furniture, Picture), GridPos(1, 1));
    CheckScreen("on the left wall");
    Choose(place);
    EXPECT_EQ(WhereIs(Picture), "2,1,10 East");
    CloseCatalogue();
    for (auto [yaw, isSeen] : {std::pair{150.f, true}, {220.f, false}}) { // whether the picture and its wall are seen
        GameManager->Scene->CameraController->SetYaw(yaw);
        // The camera and the walls get time to settle before the drawing is examined.
        Play(2);
        const Spot picture = Thing(IdentifierType::Furniture, Picture);
        std::vector<DrawItem> drawn;
        // Collect gathers what the renderer would draw for the main camera, so an empty list means
        // that the picture is hidden from this side.
        picture.Object()->GetInChildren<Renderer>()->Collect(*Camera::Main(), drawn);
        EXPECT_EQ(!drawn.empty(), isSeen);
        EXPECT_EQ(picture.AimToTouch().obstacle.empty(), isSeen) << "what isn't seen can't be touched";
    }
}

TEST_F(HomePlay, APlayerWhoStartsAtHomeRestsOnlyWhereTheyCanGetUp) {
    StartAtHome();
    // Where the player rests is decided when a session starts in the room, so the test logs in
    // again at home, once with the chair free and once with it enclosed.
    LogInAgain();
    EXPECT_TRUE(Player()->IsInState({E_CHARACTER_STATE::SIT_IDLE})) << "on the only chair";
    OpenCatalogue();
    PullOut(Closet, GridPos(-1, -2)); // beside the chair, so that a wall, the table and the closet enclose it
    Choose(place);
    CloseCatalogue();
    LogInAgain();
    EXPECT_FALSE(Player()->IsInState({E_CHARACTER_STATE::SIT_IDLE}));
    CheckScreen("at home");
}

TEST_F(HomePlay, ASittingPlayerGetsUpAndGoesToTheLastTappedPlace) {
    StartAtHome();
    // Both taps follow without a wait, so the second one arrives while the player is still getting
    // up or on the way to 2,-2. The door comes last in the list because it ends the stay in the
    // room.
    for (Spot goal : {Spot(GridPos(2, 2)), Thing(IdentifierType::Warp)}) {
        Choose(Thing(IdentifierType::Furniture, Chair));
        ASSERT_TRUE(Player()->IsInState({Orvo::E_CHARACTER_STATE::SIT_IDLE}));
        Tap(GridPos(2, -2));
        Tap(goal);
        WaitUntilCalm();
        // Once the player is outdoors the distance isn't computed, so the goal inside the room
        // isn't looked up any more.
        EXPECT_TRUE(Data().IsOutdoor() || DistanceTo(goal) < 0.3f);
    }
    EXPECT_TRUE(Data().IsOutdoor());

    GoIn();
    Choose(Thing(IdentifierType::Furniture, Chair));
    Choose(Thing(IdentifierType::Warp));
    EXPECT_TRUE(Data().IsOutdoor());
}

TEST_F(HomePlay, WalkingAlongTheOpenSideDoesNotLeaveTheRoom) {
    constexpr float edge = 2.49f;
    StartAtHome();
    // Both points have z 2.49, so the walk runs parallel to the open side from x -2 to x 2. The
    // check of x shows that the player got all the way and wasn't stopped at the edge.
    Player()->WarpTo({-2, edge});
    Player()->MoveTo({2, 0, edge});
    WaitUntilCalm();
    EXPECT_TRUE(Data().IsInHome());
    EXPECT_NEAR(Player()->currentPosition.x, 2, 0.1f);
}

TEST_F(HomePlay, TappingTheNextPiecePutsTheLastOneDown) {
    StartAtHome();
    BeginArranging();
    Choose(Thing(IdentifierType::Furniture, Table));
    Tap(GridPos(0, -1)); // with the vase on it
    // The table hasn't been confirmed with the place button. Taking the chair puts it down, just
    // as taking the vase later puts down the chair.
    Choose(Thing(IdentifierType::Furniture, Chair));
    Tap(GridPos(2, 0));
    CheckScreen("arranging");
    Choose(Thing(IdentifierType::Furniture, Vase));
    EXPECT_EQ(WhereIs(Chair), "2,0,0 South") << "taking the next piece puts the last one down";
    Choose(store);
    EXPECT_EQ(Stored(Vase), 1);

    Choose(Thing(IdentifierType::Furniture, Chair));
    for (int y : {2, 3}) {
        Drag(Thing(IdentifierType::Furniture, Chair), GridPos(0, y));
        WaitUntilCalm();
        EXPECT_FALSE(place.Object()) << "the doorway and the doormat stay free";
    }
    Tap(GridPos(1, -1));
    for (auto* wayOn : {"Exit Place Button/Button", "Furniture Mode Button/ETC", "Furniture Mode Button/Place"})
        EXPECT_FALSE(Spot(wayOn).Object()) << wayOn << " would take back what has just been moved";
    // Cancelling returns the chair to 2,0, where it was last put down, and not to -2,-2, where it
    // stood at the start of the test.
    Choose(cancel);
    EXPECT_EQ(WhereIs(Chair), "2,0,0 South");
    Choose("Exit Place Button/Button");
}

TEST_F(HomePlay, RefusedChangesAreUndoneInTheRoom) {
    StartAtHome();
    // Each of the four requests is refused once the steps below send it: the chair is moved, the
    // vase removed, the bed added and a floor tile laid.
    for (auto* request : {"DecoItemMoveReq", "DecoItemRemoveReq", "DecoItemAddReq", "LinoleumReplaceReq"})
        service->Fail(request, Fault::Parse("BadHouseId"));
    Lift(Chair);
    Tap(GridPos(1, -1));
    Choose(place);
    Lift(Vase);
    Choose(store);
    OpenCatalogue();
    PullOut(Bed, GridPos(1, -2));
    Choose(place);
    Choose(Labelled("Floors"));
    PullOut(TiledFloor, GridPos(2, 1));
    Choose(place);
    // After a tile is laid the next one is in hand, so it has to be given up before the catalogue
    // can be closed.
    Choose(cancel);
    CloseCatalogue();
    EXPECT_EQ(TakeErrors().size(), 4u);
    EXPECT_EQ(WhereIs(Chair), "-2,-2,0 South");
    EXPECT_EQ(Stored(Bed), 1);
    EXPECT_EQ(SlotsShowing(TiledFloor), Slots());
}

TEST_F(HomePlay, ARefusalLeavesLaterMovesOnScreen) {
    StartAtHome();
    // The chair's move is answered late and the vase's removal is refused, while the window's move
    // succeeds. Undoing the removal must leave the two moves alone. The steps use Tap and not
    // Choose so that they are all made before the first response.
    service->Fail("DecoItemMoveReq", Fault::Parse("late:5"));
    service->Fail("DecoItemRemoveReq", Fault::Parse("BadHouseId"));
    BeginArranging();
    Tap(Thing(IdentifierType::Furniture, Chair)); // its response delays the others
    Tap(GridPos(1, -1));
    Tap(place);
    Tap(Thing(IdentifierType::Furniture, Vase));
    Tap(store);
    Tap(Thing(IdentifierType::Furniture, Window));
    Tap("MoveIndoor Widget/Down");
    Tap(place);
    EXPECT_EQ(WhereIs(Chair), "-2,-2,0 South") << "no response has arrived yet";
    WaitUntilCalm();
    EXPECT_EQ(TakeErrors().size(), 1u);
    // The window keeps its new height although the refusal for the vase arrived after it had been
    // moved on screen.
    EXPECT_EQ(WhereIs(Window), "0,-2,10 South");
    Choose("Exit Place Button/Button");
}

TEST_F(HomePlay, APlacedPieceArrivesEvenIfThePlayerHasMovedOn) {
    StartAtHome({Chair, Chair, FloorLamp, Teapot});
    OpenCatalogue();
    PullOut(Bed, GridPos(1, -2));
    // The response is held back so that the player can cancel first. Until it arrives the bed
    // still counts as stored, which is why its card is offered again.
    service->Fail("DecoItemAddReq", Fault::Parse("late:8"));
    Tap(place);
    Tap(cancel);
    auto offered = [](int piece) { return WidgetManager::Instance().Get<PlaceIndoorWidget>()->FindSlot(piece); };
    EXPECT_TRUE(offered(Bed));
    // The finger is already down on the lamp's card when the bed's card disappears and the cards
    // behind it move up. The release must not pull out whatever card has come to lie there.
    Press(Spot("the lamp's card", [=] { return offered(FloorLamp); }));
    WaitUntil("the bed's card has disappeared", [=] { return !offered(Bed); });
    MoveFingerTo(GridPos(2, 2));
    Release();
    WaitUntilCalm();
    EXPECT_FALSE(cancel.Object()) << "the teapot's card is now below the finger, but wasn't pressed";
    EXPECT_EQ(WhereIs(Bed), "1,-2,0 South");

    PullOut(Chair, GridPos(0, 1));
    Tap(place);
    Tap(cancel);
    PullOut(Chair, GridPos(0, 1)); // because the first one seems to be lost
    Tap(place);
    Tap(GridPos(2, 0));
    Choose(cancel);
    // Two chairs were given. The first is placed by its late response and the second finds 0,1
    // taken, so one remains in storage.
    EXPECT_EQ(Stored(Chair), 1) << "the first one has arrived there meanwhile, so there is no room for another";

    Choose(Labelled("Floors"));
    PullOut(TiledFloor, GridPos(1, -1));
    service->Fail("LinoleumReplaceReq", Fault::Parse("late:5"));
    Tap(place);
    // While the request is pending the player may cancel but not place again. The place button's
    // return shows that the response has arrived and the next tile is in hand.
    WaitUntil("the player may leave", [&] { return bool(cancel.Object()); });
    EXPECT_FALSE(place.Object()) << "the request is pending";
    WaitUntil("the next tile is in hand", [&] { return bool(place.Object()); });
    Tap(cancel);
    WaitUntilCalm();
    EXPECT_EQ(SlotsShowing(TiledFloor).size(), 1u);
    CloseCatalogue();
}

TEST_F(HomePlay, CoveringsAreLaidInRunsOrAllAtOnce) {
    StartAtHome({Screen});
    OpenCatalogue();
    Choose(Labelled("Floors"));
    PullOut(TiledFloor, GridPos(1, -1));
    for (int tiles = 0; tiles < 3; ++tiles) Choose(place);
    // Slots count from 1 in rows of five, with x falling from 2 to -2 and y rising from -2. Cell
    // 1,-1 is therefore slot 7, then comes 1,-2 as slot 2 and 0,-2 as slot 3. The list is in slot
    // order, not in the order of laying.
    EXPECT_EQ(SlotsShowing(TiledFloor), (Slots{2, 3, 7})) << "to the wall, and along it";
    Choose("Furniture OnOff Button/Button");
    CheckScreen("a run of tiles");
    Choose(cancel);

    Choose(Labelled("Wallpaper"));
    PullOut(DaisyPaper, GridPos(2, -1));
    for (int strips = 0; strips < 4; ++strips) Choose(place);
    EXPECT_EQ(SlotsShowing(DaisyPaper), (Slots{4, 5, 6, 7})) << "round the corner";
    CheckScreen("a run of wallpaper");
    // The whole room gets the paper in hand, so no slot may show the striped paper afterwards.
    Choose("MoveIndoor Widget/FillWalls");
    EXPECT_EQ(SlotsShowing(StripedPaper), Slots());

    Choose(Labelled("Partitions"));
    PullOut(Screen, GridPos(1, -1));
    Choose(rotate);
    for (int screens = 0; screens < 2; ++screens) Choose(place);
    EXPECT_TRUE(IsTextShown("Stop")) << "the two placed screens stay";
    CheckScreen("partitions");
    Choose(cancel);
    CloseCatalogue();

    LogInAgain();
    ASSERT_TRUE(Data().IsInHome());
    // The expected slot numbers are worked out from the layout, since a partition stands on the
    // edge of a cell. The two screens form a run along y, on the East edges of 1,-1 and 1,0.
    auto edges = RoomLayout{2}.Partitions();
    EXPECT_EQ(SlotsShowing(Screen), (Slots{RoomLayout::NumberOf(edges, {1, -1, Direction::East}),
                                        RoomLayout::NumberOf(edges, {1, 0, Direction::East})}));
    // The room has 5 by 5 cells; the three tiles leave 22 of its 25 slots with planks.
    EXPECT_EQ(SlotsShowing(PlankFloor).size(), 22u);
    CheckScreen("after a new login");
}

TEST_F(HomePlay, ALaidCoveringIsMovedPutBackOrTakenAway) {
    // The coverings are put into the house on the service before the player enters. Slots 6, 7 and
    // 11 are the cells 2,-1, 1,-1 and 2,0. The casts to int make the templates see the number and
    // not the enum's own type.
    StartAtLevel(FirstLevelIndoors, [] {
        Rules::Gain(Rules::Stock::Furniture, Screen, 1);
        auto& house = *Rules::MyTown().House;
        for (int slot : {6, 7, 11}) Rules::Add(house.LinoleumList, Rules::Make<Orvo::Linoleum>(slot, int(TiledFloor)));
        Rules::Add(house.PartitionList, Rules::Make<Orvo::Partition>(3, int(Screen)));
    });
    GoIn();
    BeginArranging();
    Choose("Furniture Mode Button/ETC");
    Choose(GridPos(2, 1));
    EXPECT_FALSE(cancel.Object()) << "the house's own floor stays";

    // Taking a tile up clears its slot 11 at once. It is then dragged to 2,2, which is slot 21.
    Choose(GridPos(2, 0));
    EXPECT_EQ(SlotsShowing(TiledFloor), (Slots{6, 7}));
    Drag(box, GridPos(2, 2));
    CheckScreen("a tile in hand");
    Choose(place);
    EXPECT_EQ(SlotsShowing(TiledFloor), (Slots{6, 7, 21}));
    Choose(GridPos(2, 2));
    Drag(box, GridPos(2, 0));
    Choose(GridPos(2, 1));
    // The tap on 2,1 meets the house's own floor. It puts the tile down at 2,0 but takes nothing
    // up, so the place button is gone.
    EXPECT_EQ(SlotsShowing(TiledFloor), (Slots{6, 7, 11})) << "a tap beside it puts it down";
    EXPECT_FALSE(place.Object());

    Choose(GridPos(0, -2)); // this cell is behind the partition
    EXPECT_EQ(SlotsShowing(Screen), Slots());
    Choose(cancel);
    EXPECT_EQ(SlotsShowing(Screen), Slots{3});
    Choose("Furniture Mode Button/Furniture");
    Choose("Furniture Mode Button/ETC");

    Choose(GridPos(2, -1));
    Choose(store);
    EXPECT_EQ(SlotsShowing(TiledFloor), (Slots{7, 11}));
    // One of the two remaining tiles is in hand and the other on the floor, and both have to go.
    // Back answers the question with no, so it has to be asked a second time.
    Choose(GridPos(2, 0));
    Choose("MoveIndoor Widget/StoreAll");
    CheckScreen("the question");
    Back();
    Choose("MoveIndoor Widget/StoreAll");
    Choose(Labelled("Yes"));
    EXPECT_EQ(SlotsShowing(TiledFloor), Slots());
    Choose("Exit Place Button/Button");
    Choose(Thing(IdentifierType::Warp));
    EXPECT_TRUE(Data().IsOutdoor()) << "the door works again";
}

TEST_F(HomePlay, ACoveringInHandIsNotShownAgainWhenAnotherKindIsStored) {
    StartAtLevel(FirstLevelIndoors, [] {
        Rules::Gain(Rules::Stock::Furniture, Parquet, 1);
        for (auto [slot, floor] : {std::pair(6, TiledFloor), {11, Parquet}})
            Rules::Add(Rules::MyTown().House->LinoleumList, Rules::Make<Orvo::Linoleum>(slot, int(floor)));
    });
    GoIn();
    BeginArranging();
    Choose("Furniture Mode Button/ETC");
    Choose(GridPos(2, -1));
    Choose("MoveIndoor Widget/StoreAll");
    // The response for the tiles comes late, when the parquet from slot 11 is already in hand.
    // Showing the floor afresh at that point must not bring the parquet back to its slot; only the
    // cancel does that.
    service->Fail("LinoleumRemoveByRefReq", Fault::Parse("late:3"));
    Tap(Labelled("Yes"));
    Choose(GridPos(2, 0));
    EXPECT_EQ(SlotsShowing(TiledFloor), Slots());
    EXPECT_EQ(SlotsShowing(Parquet), Slots());
    Choose(cancel);
    EXPECT_EQ(SlotsShowing(Parquet), Slots{11});
    Choose("Exit Place Button/Button");
}

TEST_F(HomePlay, ACoveringLaidOverAnotherCanBeMovedBeforeTheResponse) {
    StartAtLevel(FirstLevelIndoors, [] {
        Rules::Gain(Rules::Stock::Furniture, Parquet, 1);
        for (auto [slot, floor] : {std::pair(6, TiledFloor), {11, Parquet}})
            Rules::Add(Rules::MyTown().House->LinoleumList, Rules::Make<Orvo::Linoleum>(slot, int(floor)));
    });
    GoIn();
    BeginArranging();
    Choose("Furniture Mode Button/ETC");
    // The parquet goes from slot 11 onto the tile in slot 6. It is shown there before the response
    // and is taken up again at once, so the late response must not leave a copy behind: slot 21
    // alone shows it in the end.
    Choose(GridPos(2, 0));
    Drag(box, GridPos(2, -1));
    service->Fail("LinoleumReplaceReq", Fault::Parse("late:3*1"));
    Tap(place);
    EXPECT_EQ(SlotsShowing(Parquet), Slots{6});
    Tap(GridPos(2, -1));
    Drag(box, GridPos(2, 2));
    Choose(place);
    EXPECT_EQ(SlotsShowing(Parquet), Slots{21});
    Choose("Exit Place Button/Button");
}

TEST_F(HomePlay, ALateResponseDoesNotShowAPartitionInHandAgain) {
    StartAtLevel(FirstLevelIndoors, [] {
        Rules::Gain(Rules::Stock::Furniture, Screen, 1);
        for (int slot : {3, 11})
            Rules::Add(Rules::MyTown().House->PartitionList, Rules::Make<Orvo::Partition>(slot, int(Screen)));
    });
    GoIn();
    BeginArranging();
    Choose("Furniture Mode Button/ETC");

    Choose(GridPos(2, 0)); // a tap on a cell takes the partition in front of it
    Choose(rotate);
    Choose(GridPos(0, -2)); // puts the first one down
    auto standing = SlotsShowing(Screen);
    // One screen is in hand and one stands. The ASSERT also guards the access to standing[0]
    // below.
    ASSERT_EQ(standing.size(), 1u);
    EXPECT_NE(standing[0], 11) << "it has been turned to another edge";
    Choose(cancel);
    EXPECT_EQ(SlotsShowing(Screen).size(), 2u);
    Choose("Exit Place Button/Button");
}

TEST_F(HomePlay, RandomStepsNeverLoseOrDuplicateAPiece) {
    // The seed is fixed and the generator's sequence is laid down by the C++ standard, so each run
    // makes the same rolls and a failing step can be repeated. The plain modulo keeps it so, as
    // the standard's distributions may differ between libraries.
    std::mt19937 dice(7);
    auto roll = [&](int sides) { return int(dice() % unsigned(sides)); };
    const std::vector<int> pieces{Bed, Table, Chair, Vase, Rug, Picture, Closet};
    // Counts each type in storage and in the room together. Placing or storing moves a piece from
    // one to the other and leaves the sum as it was.
    auto owned = [&] {
        std::vector<int> counts;
        for (int piece : pieces)
            counts.push_back(Stored(piece) + int(std::ranges::count(Data().MyHouse->InteriorData->DecoList, piece,
                                                 &Orvo::DecoItem::ItemRef)));
        return counts;
    };
    StartAtHome({Chair, Chair, Table, Vase, Picture});
    const auto atFirst = owned();
    std::map<std::string, int> endings;

    for (int step = 1; step <= 60; ++step) {
        int piece = pieces[size_t(roll(int(pieces.size())))];
        // x runs from -2 to 2 and y from -2 to 1. Many of these cells are taken or don't suit the
        // piece, which is wanted here: the place button is then missing and the step ends another
        // way.
        GridPos cell(roll(5) - 2, roll(4) - 2);
        // A stored piece is pulled out in two of three cases. Otherwise one that stands in the
        // room is moved, if it can be touched; if neither is possible, the step goes on with
        // nothing in hand.
        if (Stored(piece) > 0 && roll(3) > 0) {
            OpenCatalogue();
            PullOut(piece, cell);
        } else if (Thing(IdentifierType::Furniture, piece).AimToTouch().obstacle.empty()) {
            PickUp(Thing(IdentifierType::Furniture, piece));
            MoveFingerTo(cell);
            Release();
            WaitUntilCalm();
        }
        if (roll(2) && rotate.Object()) Choose(rotate);
        // Placing fills two of the four entries and so comes up twice as often. An ending that
        // isn't offered is skipped, and LeaveScreens then closes whatever is still open before the
        // pieces are counted.
        const Spot ending = std::array{place, place, store, cancel}[size_t(roll(4))];
        if (ending.Object()) {
            Choose(ending);
            ++endings[ending.Description()];
        }
        LeaveScreens();
        // The house grows after steps 25 and 50, so the pieces have to survive the move into a
        // larger room too.
        if (step % 25 == 0) UpgradeHouse();
        ASSERT_EQ(owned(), atFirst) << "after step " << step;
        ASSERT_EQ(Faults(), Texts()) << "after step " << step;
    }
    EXPECT_EQ(endings.size(), 3u) << "each ending was tried";
    CheckScreen("at the end");
    LogInAgain();
    EXPECT_EQ(owned(), atFirst);
}

TEST_F(HomePlay, AVisitorSeesTheOwnerFurnish) {
    using namespace Rules;
    const int64_t owner = Neighbours[0];
    StartGrown();
    Visit(owner);
    GoIn();
    // The request goes straight to the service in the owner's name while the client is only a
    // visitor. The short play gives the client time to show the change, and Faults then reports
    // what went wrong.
    auto ownerAsks = [&](Ref<Record> request) {
        EXPECT_EQ(ResultName(*service->HandleRequestFrom(owner, owner, *request)), "Success");
        Play(0.5f);
        EXPECT_EQ(Faults(), Texts());
    };
    const int rug = 1;
    // Moving and removing name the item by its number, here 1, while adding names the type of
    // furniture.
    ownerAsks(Make<DecoItemMoveReq>(rug, Make<GrPos3>(1, 1, 0), Direction::East));
    ownerAsks(Make<DecoItemRemoveReq>(rug));
    ownerAsks(Make<DecoItemAddReq>(int(Rug), Make<GrPos3>(0, 1, 0), Direction::South));
    ownerAsks(Make<LinoleumAddAllReq>(int(TiledFloor)));
    // The smallest room has 25 cells, and a grown neighbour's may have more, so this is a lower
    // bound.
    EXPECT_GE(SlotsShowing(TiledFloor).size(), 25u);
    CheckScreen("a neighbour's room");

    const Vec2 place{1, -2};
    // The visitor stands on the very cell the closet is about to take, so they have to be moved to
    // the free cell in front of it.
    Player()->WarpTo(place);
    service->ActAs(owner, owner, [] { Gain(Stock::Furniture, Closet, 1); });
    ownerAsks(Make<DecoItemAddReq>(int(Closet), Make<GrPos3>(1, -2, 0), Direction::South));
    EXPECT_EQ(Player()->CurrentGridPos(), GridPos(1, -1)) << "in front of the closet";
    ownerAsks(Make<HouseInteriorRemoveAllReq>());
    EXPECT_EQ(SlotsShowing(TiledFloor), Slots());
}

TEST_F(HomePlay, LampsAreLitWhenNightFallsAtHome) {
    StartGrown();
    GoIn();
    auto lamp = Thing(IdentifierType::Furniture, FloorLamp).Object()->GetInChildren<Light>();
    EXPECT_FALSE(lamp->On());
    SkipTime(Minutes(31));
    // The light changes over this time after the clock has moved on, so the lamp is checked only
    // when it has passed.
    Play(SkyManager::VARIATION_TIME);
    EXPECT_TRUE(lamp->On());
    CheckScreen("an evening at home");
}

TEST_F(HomePlay, ACompleteSetOfFurnitureGivesItsCrystalsOnce) {
    StartGrown();
    int crystals = MyAvatar().Money->Crystal();
    Tap(Thing(IdentifierType::AchievementStatue));
    Choose(ActionButtonID::FurnitureCategory);
    CheckScreen("the sets");
    // With the response held back, the reward can be asked for twice: closing and reopening the
    // screen offers it again. The crystals must still rise by 15 once, and the set must end as
    // complete.
    service->Fail("FurnitureCollectionRewardCollectReq", Fault::Parse("late:5*1"));
    Tap(Beside(Labelled("Country Kitchen"), "On"));
    EXPECT_FALSE(Spot("Furniture Category Widget/1/On").Object()) << "a second tap would be refused";
    Back();
    Tap(Thing(IdentifierType::AchievementStatue));
    Tap(ActionButtonID::FurnitureCategory);
    Tap(Beside(Labelled("Country Kitchen"), "On")); // until the response, it is offered again
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals + 15);
    EXPECT_TRUE(Spot("Furniture Category Widget/1/Complete").Object());
    EXPECT_FALSE(Spot("Furniture Category Widget/1/On").Object());
    Back();
    GoIn();
    CheckScreen("a grown player's room");
}
}
