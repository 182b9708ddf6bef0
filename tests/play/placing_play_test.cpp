// Decorating the town with the finger.
#include "characters/players/player_character.h"
#include "engine/render/camera.h"
#include "engine/render/display.h"
#include "engine/render/flat/text_mesh.h"
#include "engine/render/light.h"
#include "engine/render/screen.h"
#include "features/placement/prop_select_widget.h"
#include "features/quests/quest_manager.h"
#include "foundation/text/format.h"
#include "play/audit.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/quest.h"
#include "protocol/town.h"
#include "requests/town/field_deco_requests.h"
#include "services/rules/player.h"
#include "state/avatar/avatar_money_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/production/farm_data.h"
#include "state/quests/quest_data.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/price_view.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/placement/ui_state_place_outdoor.h"
#include "ui/states/placement/ui_state_place_outdoor_select.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/decorations/name_plate_manager.h"
#include "world/effects/vfx_transparent.h"
#include "world/environment/sky_manager.h"
#include "world/grid/grid_system.h"
#include "world/production/factories/factory_manager.h"

// Both loops hand over the kind, number, cell, direction and text in the same order. A field that
// is added to one call has to be added to the other at the same place.
AUDIT(NamePlates) {
    for (auto& [no, plate] : DataManager::Instance().NamePlates)
        audit.AddClientValues(
            "name plate", no, plate->GridPos.gridX, plate->GridPos.gridY, plate->Direction, plate->NamePlateDesc);
    for (auto& plate : Rules::Town().NamePlateList)
        audit.AddServiceValues(
            "name plate", plate->NamePlateNo, plate->Pos->X, plate->Pos->Y, plate->Direction, plate->Text);
}

namespace {
// Shared ground for the tests that place things: named rows of the catalogue, the buttons of the
// placing bar, and helpers that go from a cell to the decoration on it. The usual course is to
// drag a card onto the land, tap or Confirm `place`, then compare the client's data, the models
// and the UI state.
class PlacingPlay : public PlayTest {
protected:
    // The enum is unscoped, so a row converts to a plain int where a test builds service data or
    // looks for a thing by its row.
    enum Artifact {
        StonePath = 50001,
        PicketFence = 50101,
        Stream = 50201,
        Sign = 50301,
        FlowerPot = 50401,
        BlossomTree = 50407,
        Bench = 50501,
        DayBed = 50503
    };
    static constexpr auto Storage = CatalogueTab::Deco, Shop = CatalogueTab::ArtifactShop;
    // Many tests build around this cell, and several name its neighbours by number, such as {-25,
    // 14} for the second piece of a path. Moving it means changing those too. A cell's gridX and
    // gridY are x and z in the world.
    const GridPos lawn{-24, 14};
    // A Spot made from a name is looked up when it is used. The same constant can therefore be
    // checked for absence while the button is missing, and tapped later once it is shown.
    const Spot place = "MoveOutdoor Widget/Place", cancel = "MoveOutdoor Widget/Cancel";
    const Spot turn = "MoveOutdoor Widget/Rotate", closeCatalogue = "PropSelect Widget/Close";

    // The tests read the balance after the start and expect differences from it, so the 1000 coins
    // only have to cover what they buy, such as a bench for 100 or three pieces of a stream for 30
    // each.
    void StartWithCoins(int level) {
        StartAtLevel(level, [] { Rules::Earn(Rules::Coin, 1000); });
    }
    static int Stored(Artifact row) { return MyAvatar().Artifact->GetCount(row); }
    // Compares the decoration's own position, so a thing that covers several cells is found by
    // that one cell and not by the others. The area isn't looked at. A thing that is still in
    // hand, or whose response hasn't arrived, isn't in this data yet, and the result is null.
    static Ref<ArtifactData> DecoAt(GridPos cell) {
        for (auto& [no, deco] : Data().FieldDecos)
            if (deco->GridPos == cell) return deco;
        return nullptr;
    }
    // Needs a decoration on the cell, as the result of DecoAt is used without a check. The cell is
    // the one in the data: after a confirmed move the thing has to be looked up by its new cell.
    static Spot ThingAt(GridPos cell) { return IdOf(*DecoAt(cell)); }
    // Goes from the cell to the artifact's number and from there to its controller among the floor
    // tiles, so it suits paths, fences and streams but not a flower pot or a bench. The index
    // tells which form of the model was chosen to fit the neighbours.
    static int ShapeAt(GridPos cell) {
        return FloorTileManager::Instance().Ctrls.GetOrNull(DecoAt(cell)->ArtifactID)->Object->FloorIndex();
    }
    // Looks at the object's origin alone, so a thing counts as in view even if a part of it sticks
    // out over the edge.
    static bool IsInView(Spot thing) {
        const Vec3 seen = Camera::Main()->WorldToScreen(thing.Object()->WorldPosition());
        return seen.x > 0 && seen.x < float(Screen->width) && seen.y > 0 && seen.y < float(Screen->height);
    }
    // The wait lets the response arrive and the next piece come into the hand, so calls in a loop
    // lay a series. Tests that look at the time before the response use Tap(place) instead.
    void Confirm() {
        Tap(place);
        WaitUntilCalm();
    }
};
}

// The newcomer owns two flower pots. The first is placed in the ordinary way; the second is still
// on its way to the service when a third is dragged from a card whose count is out of date.
TEST_F(PlacingPlay, ANewcomerTakesAFlowerPotFromStorage) {
    Start();
    int coins = MyAvatar().Money->Coin(), points = Data().Town->FieldPoint;
    DragFromCatalogue(Storage, FlowerPot, lawn);
    Confirm();
    ASSERT_TRUE(DecoAt(lawn));
    EXPECT_EQ(Stored(FlowerPot), 1);
    EXPECT_EQ(MyAvatar().Money->Coin(), coins);
    EXPECT_EQ(Data().Town->FieldPoint, points + 3);
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady);
    CheckScreen("back in the catalogue");

    DragFromCatalogue(Storage, FlowerPot, {-27, 14});
    // The fault has to be set before the tap that sends the request. It delays the response, which
    // leaves time to act while the client's count is still 1.
    service->Fail("FieldDecoAddReq", Fault::Parse("late:7"));
    Tap(place);
    Tap(cancel); // "Done", which is offered if the response takes long
    // The flower pot that was just placed is still in the catalogue, because the response hasn't arrived.
    Drag(CatalogueCardOf(FlowerPot), GridPos(-21, 14));
    WaitUntilCalm();
    // By now the response has taken the count from 1 to 0, so placing this pot would mean buying
    // it. The tap may bring up the price but must not spend anything.
    Confirm();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins) << "no flower pot is left, and the price of a new one wasn't shown";
    CheckScreen("its price");
    Tap(cancel);
    // Cancelling leads back to the catalogue; a tap on free ground then closes that as well.
    Tap(GridPos(-24, 12));
    EXPECT_EQ(State(), UIState::Normal);

    OpenCatalogue(Storage);
    Tap("PropSelect Widget/Selected");
    Choose(Labelled("Signs"));
    WaitForText("sorted by kind"); // the storage isn't empty: there are fences
    CheckScreen("no signs");
    Tap(closeCatalogue);
}

// The finger jumps from the card to the middle of the screen within one step, with no positions in
// between from which the game could tell where the card was going.
TEST_F(PlacingPlay, ACardThatIsFlickedUpLandsWhereTheFingerLetGo) {
    Start();
    BringCameraTo({float(lawn.gridX), 0, float(lawn.gridY)});
    OpenCatalogue(Storage);
    WaitUntilCalm();
    const Vec2 middle{float(Screen->width) / 2, float(Screen->height) / 2};
    Press(CatalogueCardOf(FlowerPot));
    Input->Move(middle);
    Step();
    Release();
    // Number 0 is the decoration in hand, which has no number from the service yet. Other tests
    // address it in the same way.
    Vec3 seen = Camera::Main()->WorldToScreen(Spot(InstanceID{IdentifierType::FieldDeco, 0}).Object()->position);
    // Things stand on whole cells, so the model can't be exactly under the finger. Up to 60 pixels
    // of difference are accepted.
    EXPECT_LT(Length(Vec2{seen.x, seen.y} - middle), 60);
    Tap(cancel);
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, ABenchIsBoughtTurnedAndPutWhereThereIsRoom) {
    StartWithCoins(5);
    int coins = MyAvatar().Money->Coin();
    const GridPos onAField{-32, 14};
    BringCameraTo({-24, 0, 12});
    OpenCatalogue(Shop);
    CheckScreen("the shop");
    DragFromCatalogue(Shop, Bench, onAField);
    WaitForText("No room");
    WaitUntilCalm();
    CheckScreen("no room");
    // Without room the button is missing altogether, so there is nothing that could be tapped by
    // mistake.
    EXPECT_FALSE(place.Object());

    Drag(InstanceID{IdentifierType::FieldDeco, 0}, GridPos(-29, 12));
    Tap("MoveOutdoor Widget/Rotate/Label");
    WaitUntilCalm();
    CheckScreen("turned");
    // Dragging and turning are free; the price is due when the bench is placed.
    EXPECT_EQ(MyAvatar().Money->Coin(), coins);
    Choose("MoveOutdoor Widget/Place/Tag"); // the price is a part of the button
    // The town already has a bench elsewhere, so the new one is recognised by its place. This
    // relies on no other decoration having a gridY above 10 at the start.
    auto bench = FieldDecoManager::Instance().Find([](auto& deco) { return deco->Data->GridPos.gridY > 10; });
    ASSERT_TRUE(bench);
    EXPECT_EQ(bench->Data->Direction, Blueprint::Direction::West);
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 100);

    DragFromCatalogue(Shop, Bench, lawn);
    service->Fail("ArtifactItemBuyReq", Fault::Parse("late:8*1"));
    Tap(place);
    Tap(cancel); // "Done", which is offered if the response takes long
    Drag(CatalogueCardOf(Bench), lawn);
    // The first bench isn't in the data yet, as the next line shows, but its cells must count as
    // taken from the moment it was placed. Otherwise a second one could be bought for the same
    // cells.
    EXPECT_TRUE(IsTextShown("No room")) << "the first bench will stand there";
    EXPECT_FALSE(DecoAt(lawn));
    Tap(cancel);
    Tap(closeCatalogue);
    WaitUntilCalm();
    EXPECT_TRUE(DecoAt(lawn));
}

// Three ways to end a move: confirming it, going back, and storing the thing.
TEST_F(PlacingPlay, AFlowerPotIsMovedPutBackAndStored) {
    Start();
    PlaceFromCatalogue(Storage, FlowerPot, lawn);
    const GridPos further{-26, 13};
    // PickUp leaves the finger down, so a Release has to follow even if the thing isn't moved.
    PickUp(ThingAt(lawn));
    MoveFingerTo(further);
    Release();
    WaitUntilCalm();
    CheckScreen("in hand");
    Confirm();
    ASSERT_TRUE(DecoAt(further));
    // A thing picked up from the land leads back to the normal state, while one dragged from a
    // card leads back to the catalogue.
    EXPECT_EQ(State(), UIState::Normal);

    PickUp(ThingAt(further));
    MoveFingerTo(lawn);
    Release();
    Back();
    WaitUntilCalm();
    // The data keeps the old cell while a move isn't confirmed, so ThingAt finds the pot either
    // way. Only the model's position shows whether it was put back.
    EXPECT_EQ(ThingAt(further).Object()->position.x, -26);

    PickUp(ThingAt(further));
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    EXPECT_FALSE(DecoAt(further));
    // Two pots at the start, one placed, one stored again: 2 - 1 + 1 = 2.
    EXPECT_EQ(Stored(FlowerPot), 2);
}

TEST_F(PlacingPlay, APathIsLaidUntilTheStorageIsEmptyAndStoredAllAtOnce) {
    // Indices of a path's forms as ShapeAt returns them. They don't hold for fences, whose end
    // piece has index 1.
    enum Shape { Straight = 2, End = 4 };
    constexpr int32_t otherArea = 2, pieceThere = 900;
    Start([] {
        using namespace Rules;
        constexpr int pointsOfTown = 20009; // a quest that the path completes on the way
        Me().MainQuest = Make<Orvo::MainQuest>(pointsOfTown, Orvo::MainQuestState::Opened);
        // Starts the town two points short of the quest's goal, so the points for the path's
        // pieces complete it while the series is being laid.
        MyTown().FieldPoint = Row<Blueprint::MainQuest>(pointsOfTown)->Action1Param2 - 2;
        MyTown().TownRefList.push_back(otherArea);
        // A piece of the same kind in another area. Storing all pieces here must leave it alone,
        // which is checked at the end.
        Add(MyTown().FieldDecoList,
            Make<Orvo::FieldDeco>(pieceThere, int(StonePath), otherArea, Make<Orvo::GrPos>(0, 0)));
    });
    const int points = Data().Town->FieldPoint;
    DragFromCatalogue(Storage, StonePath, lawn);
    EXPECT_TRUE(IsTextShown("Cancel"));
    for (int piece = 0; piece < 3; ++piece) Confirm();
    EXPECT_TRUE(IsTextShown("Stop")) << "three pieces have been placed";
    CheckScreen("the next piece");
    // The series runs towards smaller x: -24, -25, -26. The two outer pieces have one neighbour
    // each and become ends, the middle one has two and is straight.
    EXPECT_EQ((std::array{ShapeAt({-24, 14}), ShapeAt({-25, 14}), ShapeAt({-26, 14})}),
        (std::array<int, 3>{End, Straight, End}));

    // The fourth piece is already in hand at this point. Moving it one cell up in y changes the
    // direction of the series, so the piece after it goes to {-26, 16} instead of further along x.
    Drag(InstanceID{IdentifierType::FieldDeco, 0}, GridPos(-26, 15));
    for (int piece = 0; piece < 5; ++piece) Confirm();
    EXPECT_TRUE(DecoAt({-26, 16})) << "the series continues from where the player moved it";
    // The storage held eight pieces: three were laid before the turn and five after it.
    EXPECT_EQ(Stored(StonePath), 0);
    EXPECT_TRUE(QuestManager::Instance().MainQuestData->IsClosable());
    // With nothing left to lay, the placing ends by itself, so no tap on `cancel` is needed before
    // the catalogue is closed.
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady);
    Tap(closeCatalogue);
    Tap(ThingAt({-26, 14}));
    WaitUntilCalm();
    EXPECT_LT(DistanceTo(GridPos(-26, 14)), 0.7f) << "the player walks onto the path";

    PickUp(ThingAt(lawn));
    Release();
    Tap("MoveOutdoor Widget/StoreAll");
    WaitForText("Stone Path");
    WaitUntilCalm();
    CheckScreen("the question");
    Tap(Labelled("Yes"));
    WaitUntilCalm();
    EXPECT_EQ(Stored(StonePath), 8);
    // Storing takes back the points that the pieces gave.
    EXPECT_EQ(Data().Town->FieldPoint, points);
    EXPECT_TRUE(Data().FieldDecos.contains(pieceThere));
    // The piece in the other area is in the data but has no controller here, so none may remain.
    EXPECT_EQ(FloorTileManager::Instance().Ctrls.Count(), 0);
}

TEST_F(PlacingPlay, FastTapsLayAPieceWheneverOneIsInHand) {
    Start();
    DragFromCatalogue(Storage, StonePath, lawn);
    service->Fail("FieldDecoAddReq", Fault::Parse("late:0.2"));
    Tap(place, /*times=*/6, /*secondsApart=*/0.33f); // every second tap finds no button
    WaitUntilCalm();
    // Six taps, of which every second one finds no button, lay three of the eight pieces: 8 - 3 =
    // 5.
    EXPECT_EQ(Stored(StonePath), 5);
    Tap(cancel);
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, AnOccupiedCellIsVisibleThroughTheFieldThatHidesIt) {
    constexpr int field = 1009;
    StartWithCoins(4);
    PlaceFromCatalogue(Storage, FlowerPot, lawn);
    // The field is one cell further in y than the pot, so it overlaps the pot's cell and its model
    // is drawn over it.
    DragFromCatalogue(CatalogueTab::FarmTree, field, {lawn.gridX, lawn.gridY + 1});
    WaitForText("No room");
    CheckScreen("no room behind");
    auto& display = OpenDisplay();
    display.Draw();
    auto picture = display.Read();
    const Vec3 seen = Camera::Main()->WorldToScreen({float(lawn.gridX), 0, float(lawn.gridY)});
    // The screen counts y from the bottom and the picture from the top, so the row is turned
    // round.
    auto pixel = picture->At(int(seen.x), picture->height - int(seen.y));
    // Compares red with green: a ratio above 1.5 tells the marked cell from the field's own
    // colour.
    EXPECT_GT(pixel[0], 1.5f * pixel[1]) << "the field is brown, and the cell is red";
    Tap(cancel);
    Tap(closeCatalogue);
}

// A series runs towards smaller x, where the pot stands in the way. The second piece has to go to
// the next row instead of ending the series.
TEST_F(PlacingPlay, APathTurnsInFrontOfAnObstacle) {
    Start();
    PlaceFromCatalogue(Storage, FlowerPot, {lawn.gridX - 1, lawn.gridY});
    DragFromCatalogue(Storage, StonePath, lawn);
    Confirm();
    Confirm();
    EXPECT_TRUE(DecoAt({lawn.gridX, lawn.gridY + 1}));
    Tap(cancel);
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, ARowOfFieldsTurnsAtTheEdgeOfClosedLand) {
    constexpr int field = 1009;
    StartWithCoins(4);
    // Fields are laid two cells apart. The next one would belong at {-42, 18}, which isn't open
    // land, so the row continues at {-40, 20}.
    DragFromCatalogue(CatalogueTab::FarmTree, field, {-40, 18});
    for (int piece = 0; piece < 2; ++piece) Confirm();
    // Fields are kept among the farms and not among the decorations, so DecoAt can't find them.
    auto isFieldAt = [](GridPos cell) {
        return std::ranges::any_of(Data().Farms, [=](auto& plot) { return plot.second->GridPos == cell; });
    };
    EXPECT_TRUE(isFieldAt({-40, 18}) && isFieldAt({-40, 20}));
    Tap(cancel);
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, FencesAndStreamsJoinUp) {
    StartWithCoins(8);
    int coins = MyAvatar().Money->Coin();
    DragFromCatalogue(Storage, PicketFence, lawn);
    for (int piece = 0; piece < 3; ++piece) Confirm();
    Tap(cancel);
    DragFromCatalogue(Shop, Stream, {-24, 16});
    for (int piece = 0; piece < 3; ++piece) Confirm();
    Tap(cancel);
    Tap(closeCatalogue);
    WaitUntilCalm();
    CheckScreen("a fence and a stream");
    // For a fence, 1 is the form with one neighbour and 2 the form with two. The piece of the
    // stream that is checked is the middle one of three.
    EXPECT_EQ((std::array{ShapeAt({-24, 14}), ShapeAt({-25, 14}), ShapeAt({-25, 16})}), (std::array{1, 2, 2}));
    // The fence came from the storage and cost nothing; the three pieces of the stream were bought
    // for 30 coins each.
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - 3 * 30);

    Tap(GridPos(-24, 15));
    WaitUntilCalm();
    PickUp(ThingAt(lawn));
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    EXPECT_EQ(ShapeAt({-25, 14}), 1) << "its neighbour has gone, so no rail leads there";
}

TEST_F(PlacingPlay, ASignIsPutUpAndWrittenOn) {
    StartWithCoins(4);
    PlaceFromCatalogue(Shop, Sign, lawn);
    const Spot sign = Thing(IdentifierType::NamePlate);
    Tap(sign);
    Tap("NamePlate Widget/Field");
    Type("Hens crossing");
    WaitUntilCalm();
    CheckScreen("writing");
    Tap("NamePlate Widget/OK");
    // Looks the mesh up anew at each call, because the sign's model is another one after the
    // login. It can be null while the sign has no text.
    auto writing = [&] { return sign.Object()->GetInChildren<TextMesh>(); };
    WaitUntil("the sign is written on", [&] { return writing() && writing()->text == "Hens crossing"; });
    EXPECT_EQ(writing()->fontSize, 35);
    WaitUntilCalm();
    CheckScreen("the sign");

    PickUp(sign);
    Release();
    Tap(turn);
    Confirm();
    // After a new login the client has just what the service sends, so this shows that turning the
    // sign didn't lose its text there.
    LogInAgain();
    NamePlateManager::Instance().EnsureModelLoaded();
    EXPECT_EQ(writing()->text, "Hens crossing");
    const float lineHeight = writing()->WorldBounds().Size().y;
    // The text is written straight into the mesh and never reaches the service. It has no spaces,
    // so it gets a second line only if the mesh can break between characters.
    writing()->text = "欢迎来到我的小镇，请随便坐坐，喝杯茶吧！";
    EXPECT_GT(writing()->WorldBounds().Size().y, lineHeight) << "on one line, nobody could read it";

    PickUp(sign);
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    EXPECT_EQ(Stored(Sign), 1);
    EXPECT_EQ(NamePlateManager::Instance().Ctrls.Count(), 0);
}

TEST_F(PlacingPlay, CrystalsAreSpentOnlyAfterASecondTapAndIfThereAreEnough) {
    StartWithCoins(10);
    int crystals = MyAvatar().Money->Crystal();
    DragFromCatalogue(Shop, BlossomTree, lawn);
    // The first tap on a price in crystals only asks; nothing may be spent yet.
    Confirm();
    CheckScreen("asking for confirmation");
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals);

    // The tree costs 8 crystals, so 7 is one too few. The client's count is changed here, and it
    // has to be set back below before the tree is really bought.
    MyAvatar().Money->SetCrystal(7);
    Confirm();
    EXPECT_FALSE(DecoAt(lawn));
    // The second tap may have led to the crystal shop, which has to be left before a card can be
    // dragged again.
    if (State() != UIState::PlaceOutdoorReady) Back(); // out of the crystal shop

    MyAvatar().Money->SetCrystal(crystals);
    PlaceFromCatalogue(Shop, BlossomTree, lawn);
    EXPECT_TRUE(DecoAt(lawn));
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 8);
}

// The client has enough coins and sends the request, so the refusal comes from the service while
// the bench still stands on the land as a thing in hand.
TEST_F(PlacingPlay, ARefusedPurchaseEndsThePlacingAndLeavesNothingBehind) {
    StartWithCoins(5);
    int things = FieldDecoManager::Instance().Ctrls.Count();
    service->Fail("ArtifactItemBuyReq", Fault::Parse("UnderflowMoney"));
    DragFromCatalogue(Shop, Bench, lawn);
    Confirm();
    EXPECT_EQ(State(), UIState::Normal);
    EXPECT_EQ(FieldDecoManager::Instance().Ctrls.Count(), things);
    EXPECT_FALSE(GridSystem::Instance().OccupantTexture());
    // These exist only for the time of placing: the grids, the touch box, the extra camera and the
    // bar's contents. One that stayed would lie over the normal view.
    for (auto name : {"FX_PlacementGrid", "FX_RegionGrid", "TouchBox", "Overlay Camera", "MoveOutdoor Widget/Child"})
        EXPECT_FALSE(Spot(name).Object()) << name;
}

// While arranging, a tap on a thing picks it up and a tap on the ground moves it. Tapping the next
// thing confirms the last move without a tap on `place`.
TEST_F(PlacingPlay, WhileArrangingATapOnTheNextThingPutsTheLastOneDown) {
    Start();
    const GridPos second{-27, 13}, further{-24, 11};
    PlaceFromCatalogue(Storage, FlowerPot, second);
    PlaceFromCatalogue(Storage, FlowerPot, lawn);
    Tap("Main HUD Widget/MenuBar");
    Tap("Main HUD Widget/Edit");
    Tap(ThingAt(lawn));
    Tap(further);
    WaitUntilCalm();
    CheckScreen("arranging");
    Tap(ThingAt(second));
    WaitUntilCalm();
    EXPECT_TRUE(DecoAt(further));

    Tap(lawn);
    const Spot done = "Exit Place Button/Button";
    EXPECT_FALSE(done.Object()) << "it would take back what has just been moved";
    // Takes back the move of the thing in hand and nothing else: the second pot returns to x =
    // -27, and the first stays where it was put down.
    Tap(cancel);
    WaitUntilCalm();
    EXPECT_EQ(ThingAt(second).Object()->position.x, -27);
    CheckScreen("nothing in hand");
    Tap(done);
}

TEST_F(PlacingPlay, AFieldIsRemovedOnlyAfterAConfirmation) {
    Start();
    size_t fields = Data().Farms.size();
    PickUp(Thing(IdentifierType::Farm));
    Release();
    Tap("MoveOutdoor Widget/Remove");
    Tap(Labelled("No"));
    WaitUntilCalm();
    EXPECT_EQ(Data().Farms.size(), fields);
    // Answering "No" leaves the field in hand and the bar open, so the button can be tapped again
    // without picking the field up.
    Tap("MoveOutdoor Widget/Remove");
    WaitForText("Remove the field?");
    Tap(Labelled("Yes"));
    WaitUntilCalm();
    EXPECT_EQ(Data().Farms.size(), fields - 1);
}

TEST_F(PlacingPlay, AFactoryPlacedOnThePlayerMovesThemAside) {
    Start();
    TeleportTo(lawn);
    auto factory = FactoryManager::Instance().Ctrls[0].second;
    auto& marks = *Data().GameSession->MovingProps;
    // Marks the factory as due to travel before it is moved. Moving it within its area must not
    // clear the mark.
    marks.InsertMovingData(factory->ID(), Rules::MainTownRef, factory->RefId());
    PickUp(Thing(IdentifierType::Factory));
    MoveFingerTo(lawn);
    Release();
    Confirm();
    EXPECT_FALSE(factory->Placement.Cells().IsInRectPos(Player()->currentPosition));
    // The player is pushed to the factory's side and not to some far place: less than 4 cells from
    // where they stood.
    EXPECT_LT(DistanceTo(lawn), 4);
    WaitUntilCalm();
    EXPECT_TRUE(marks.FindMovingPropInfo(factory->ID())) << "it is still marked for another area";
}

// Leaving the placing must not cancel the request that is under way. The card's count follows the
// response and not the tap: 2 before it, 1 after it.
TEST_F(PlacingPlay, ThePlayerCanLeaveBeforeTheResponseAndSeesItInTheCatalogue) {
    Start();
    DragFromCatalogue(Storage, FlowerPot, lawn);
    service->Fail("FieldDecoAddReq", Fault::Parse("late:8"));
    Tap(place);
    Tap(cancel);
    EXPECT_FALSE(place.Object() || IsTextShown("No room"));
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady);
    // Gives "hidden" for a label that is switched off, so that its old text can't pass for a count
    // that is shown.
    auto shown = [] {
        auto count = CatalogueCardOf(FlowerPot).Object()->Find("View/Collected/Label")->Get<TextLabel>();
        return count->object->Active() ? count->text : "hidden";
    };
    EXPECT_EQ(shown(), "2");
    WaitUntilCalm();
    EXPECT_TRUE(DecoAt(lawn));
    EXPECT_EQ(shown(), "1");
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, ALateResponseDoesNotTakeTheNextThingOutOfThePlayersHand) {
    Start();
    DragFromCatalogue(Storage, FlowerPot, lawn);
    auto& ui = UIManager::Instance();
    // The state is driven directly, without taps or steps in between, so the second pot is certain
    // to be in hand when the response for the first arrives.
    As<UIStatePlaceOutdoor>(ui.GetUIStateBase())->OkPlace();
    ui.ChangeState(New<UIStatePlaceOutdoor>(FlowerPot, IdentifierType::FieldDeco, Vec3{300, 300, 0}, PlacePrice()));
    WaitUntilCalm();
    auto& decorations = FieldDecoManager::Instance().Ctrls;
    // Both have to exist: the first pot under its number from the service and the second under the
    // placeholder's.
    ASSERT_TRUE(DecoAt(lawn) && decorations.GetOrNull(FieldDecoManager::Placeholder));
    EXPECT_FALSE(decorations.GetOrNull(DecoAt(lawn)->ArtifactID)->IsHeld());
    EXPECT_EQ(State(), UIState::PlaceOutdoor);
    ui.ChangeToBasicState();
}

TEST_F(PlacingPlay, TheGardensLanternsBurnAtNight) {
    constexpr int lantern = 50502;
    StartGrown();
    BringCameraTo({-2, 0, 41});
    FieldDecoManager::Instance().EnsureModelLoaded();
    Play(2);
    auto lamp = Thing(IdentifierType::FieldDeco, lantern).Object()->GetInChildren<Light>();
    EXPECT_FALSE(lamp->On());
    // Takes the clock from day to night. The sky then needs its transition time before the lamp
    // can be expected to be on.
    SkipTime(Minutes(31));
    Play(SkyManager::VARIATION_TIME);
    EXPECT_TRUE(lamp->On());
    CheckScreen("the garden at night");
}

TEST_F(PlacingPlay, TheViewFollowsAThingToTheEdgeOfTheScreen) {
    Start();
    auto camera = GameManager->Scene->CameraController;
    // Measures how far the view travels along the camera's right in 0.2 seconds: positive to the
    // right, negative to the left. The step before the measurement lets the game take in the
    // finger's new position.
    auto travelWithFingerAt = [&](float shareOfWidth) {
        Input->Move({float(Screen->width) * shareOfWidth, float(Screen->height) / 2});
        Step();
        Vec3 before = camera->GetLookAtPos();
        Play(0.2f);
        return Dot(camera->GetLookAtPos() - before, camera->targetCamera->object->Right());
    };
    const Spot bench = Thing(IdentifierType::FieldDeco, Bench);
    PickUp(bench);
    // The view stands still at 94% of the width and travels at 96%, so the margin on the right
    // begins between the two.
    EXPECT_NEAR(travelWithFingerAt(0.94f), 0, 0.01);
    EXPECT_GT(travelWithFingerAt(0.96f), 3);
    Play(10);
    EXPECT_TRUE(IsInView(bench)) << "it stays in view at the end of the land";
    EXPECT_LT(travelWithFingerAt(0.04f), -3);
    Release();
    // The limit is wider than before the drag, which leaves the camera room to come to rest after
    // the release.
    EXPECT_NEAR(travelWithFingerAt(0.04f), 0, 0.5);
    Tap(cancel);
}

TEST_F(PlacingPlay, AThingPutDownBehindTheBarComesIntoView) {
    Start();
    DragFromCatalogue(Storage, FlowerPot, lawn);
    const InstanceID pot{IdentifierType::FieldDeco, 0};
    Press(pot);
    Input->Move({float(Screen->width) / 2, 60});
    Play(0.1f);
    Release();
    WaitUntilCalm();
    // The place is captured once as a position in the world, because number 0 no longer names this
    // pot after Confirm. The camera is asked at each call, so the check follows the view.
    auto whatCoversIt = [place = Spot(pot).Object()->WorldPosition()] {
        Vec3 seen = Camera::Main()->WorldToScreen(place);
        return UITouches->At({seen.x, seen.y});
    };
    EXPECT_FALSE(whatCoversIt()) << "the bar's buttons would cover it";
    Confirm();
    EXPECT_FALSE(whatCoversIt()) << "the catalogue, which returns, is higher than the bar";
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, AHeldThingDoesNotFadeInFrontOfThePlayer) {
    StartWithCoins(10);
    TeleportTo({-24, 13});
    DragFromCatalogue(Shop, BlossomTree, {-24, 15});
    Play(0.5f);
    EXPECT_FALSE(Spot(InstanceID{IdentifierType::FieldDeco, 0}).Object()->GetInChildren<VFXTransparent>()->IsHidden());
    Tap(cancel);
    Tap(closeCatalogue);
    // Repeats the scene with the tree placed. Without this half, the first check would also pass
    // if the tree never faded at all.
    PlaceFromCatalogue(Shop, BlossomTree, {-24, 15});
    Play(0.5f);
    EXPECT_TRUE(ThingAt({-24, 15}).Object()->GetInChildren<VFXTransparent>()->IsHidden()) << "once it is placed";
}

TEST_F(PlacingPlay, ABenchIsSentToAnotherArea) {
    constexpr int hills = 2;
    Start([] { Rules::MyTown().TownRefList.push_back(hills); });
    const InstanceID bench = FieldDecoManager::Instance().FindByRefID(Bench)->ID();
    PickUp(bench);
    Release();
    Tap("MoveOutdoor Widget/Moving");
    WaitUntilCalm();
    const Vec3 sign = Spot("Moving Sign/Icon").Object()->WorldPosition();
    // The sign's icon is drawn over the land, so its place goes from the world to the UI's screen
    // and from there to a pixel. The bench itself has to be what a touch finds there.
    const Vec2 pixel = GUIUtil::UIScreenPointToScreen(GUIUtil::UIWorldToUIScreenPoint(sign));
    EXPECT_EQ(InputManager::Instance().ThingUnder(pixel), Spot(bench).Object()) << "a tap there would move the bench";
    CheckScreen("marked");
    Tap(cancel);
    OpenCatalogue(CatalogueTab::Moving);
    EXPECT_FALSE(Spot("Moving Sign").Object());
    CheckScreen("still here");
    // In the area where the bench still stands, the tab offers no card for it, so the drag gives
    // up with an exception. The Release after it makes sure that no finger stays down.
    EXPECT_THROW(DragFromCatalogue(CatalogueTab::Moving, Bench, lawn), Stuck);
    Release();
    Tap(closeCatalogue);

    SceneHelper::SwitchTown(hills, nullptr);
    WaitUntil("the hills are loaded", [] { return Data().Town->TownRefID == hills; });
    WaitUntilCalm();
    auto& grids = GridSystem::Instance();
    DragFromCatalogue(CatalogueTab::Moving, Bench, grids.GetRecommendPos(Player()->CurrentGridPos(), 3, 3));
    service->Fail("FieldDecoMoveReq", Fault::Parse("late:7*1"));
    Tap(place);
    Tap(cancel); // "Done", which is offered if the response takes long
    Play(1);
    // The card has to go as soon as the request is sent, and not when the response arrives.
    EXPECT_FALSE(CatalogueCardOf(Bench).Object()) << "it would be moved a second time, instead of the next bench";
    WaitUntilCalm();
    Tap(closeCatalogue);
    // The bench keeps its number and changes its area: it is moved, not removed and made anew.
    EXPECT_EQ(At(Data().FieldDecos, bench.No)->TownRefID, hills);
    EXPECT_TRUE(FieldDecoManager::Instance().Find(bench));
    EXPECT_TRUE(Data().GameSession->MovingProps->Infos.empty());

    PickUp(bench);
    Release();
    Tap("MoveOutdoor Widget/Moving");
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    // The bench was marked again just before, so storing it has to clear the mark too.
    EXPECT_TRUE(Data().GameSession->MovingProps->Infos.empty()) << "a stored thing doesn't travel";
}

TEST_F(PlacingPlay, LyingDownIsSentToOthersAndEndsWhenAThingIsMovedOrStored) {
    StartWithCoins(8);
    PlaceFromCatalogue(Shop, DayBed, lawn);
    // A second player connected to the same service. The function steps this game, so time goes on
    // here while the guest waits.
    Guest guest(*service, Rules::Neighbours[0], player, [this] { Step(); });
    guest.Send(guest.SpawnAt({-22, 14}, /*height=*/0));
    WaitUntilCalm();
    auto lieDown = [this] {
        Tap(ThingAt(lawn));
        WaitFor(E_CHARACTER_STATE::LIE_IDLE);
    };
    lieDown();
    auto told = guest.LastReceived<Orvo::FieldDecoLieRoute>();
    ASSERT_TRUE(told);
    EXPECT_EQ(told->FieldDecoId, DecoAt(lawn)->ArtifactID);

    // The player lies on the day bed, and it is the bench that is picked up: moving another thing
    // ends the lying as well. This has to happen while the finger is still down.
    PickUp(Thing(IdentifierType::FieldDeco, Bench));
    WaitUntil("the player gets up", [] { return !Player()->GetOccupyingProp(); }, /*seconds=*/5);
    Release();
    Back();
    WaitUntilCalm();

    lieDown();
    auto& marks = *Data().GameSession->MovingProps;
    marks.InsertMovingData(FieldDecoManager::Instance().FindByRefID(Bench)->ID(), Rules::MainTownRef, Bench);
    // Stores the benches by their row instead of by number. That has to clear the mark set above
    // and, again, get the player up from the day bed.
    NetworkHelper::SendFieldDecoRemoveByRef(Bench);
    WaitUntilCalm();
    EXPECT_FALSE(Player()->GetOccupyingProp());
    EXPECT_TRUE(marks.Infos.empty());
}

TEST_F(PlacingPlay, AVisitorSeesTheGardenChangeButCannotWriteOnItsSign) {
    const int64_t host = Rules::Neighbours[2];
    Start();
    Visit(host);
    auto plate = NamePlateManager::Instance().Ctrls[0].second;
    Tap(plate->ID());
    // A visitor gets the sign's name, where the owner would get the field for writing.
    WaitForText("Wooden Sign");
    EXPECT_EQ(State(), UIState::Normal);
    CheckScreen("a neighbour's garden");

    // Sends the changes in the host's name while the visitor looks on, so what is checked below
    // reached this client without a request of its own.
    service->HandleRequestFrom(
        host, host, *Rules::Make<Orvo::NamePlateTextChangeReq>(int(plate->ID().No), std::string("Tea?")));
    service->HandleRequestFrom(
        host, host, *Rules::Make<Orvo::FieldDecoRemoveByRefReq>(int(PicketFence), Rules::MainTownRef));
    WaitUntilCalm();
    EXPECT_EQ(plate->Object->Model()->GetInChildren<TextMesh>()->text, "Tea?");
    EXPECT_FALSE(FloorTileManager::Instance().FindByRefID(PicketFence));
}

TEST_F(PlacingPlay, ATutorialsArrowDisappearsOnceTheThingIsInPlace) {
    const GridPos wanted{-27, 13};
    Start();
    DragFromCatalogue(Storage, FlowerPot, lawn);
    auto state = As<UIStatePlaceOutdoor>(UIManager::Instance().GetUIStateBase());
    // Sets the target on the state directly, so no tutorial has to be played up to this point.
    state->SetRecommendPos(wanted, Rules::Make<Orvo::GrSize>(3, 3), New<Orvo::Vector2f>());
    auto arrow = Spot("ICON_3D_TargetPosA01").Object();
    float height = arrow->position.y;
    CheckScreen("where it should go");

    const InstanceID pot{IdentifierType::FieldDeco, 0};
    auto drag = [&](GridPos to) { Drag(pot, to); };
    auto tap = [&](GridPos to) { Tap(to); };
    // Dragging and tapping are two ways to move the thing, and the arrow has to react to both.
    // Going to the wanted cell lowers it by 5, and leaving that cell raises it to its old height.
    for (Action<GridPos> move : {Action<GridPos>(drag), Action<GridPos>(tap)}) {
        move(wanted);
        Play(0.6f);
        EXPECT_NEAR(arrow->position.y, height - 5, 0.01);
        move(lawn);
        Play(0.6f);
        EXPECT_NEAR(arrow->position.y, height, 0.01);
    }
    Tap(cancel);
    // The reference tests false once its object has been destroyed, so this shows that the arrow
    // is gone and not just lowered.
    EXPECT_FALSE(arrow);
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, TheCatalogueFiltersByKindAndReopensAtTheSamePosition) {
    StartGrown();
    constexpr int fountain = 50610;
    OpenCatalogue(Shop);
    ScrollTo(CatalogueCardOf(fountain), "PropSelect Widget");
    Tap(closeCatalogue);
    OpenCatalogue(Shop);
    // There is no second ScrollTo: the list has to come back at the position where it was closed.
    EXPECT_EQ(CatalogueCardOf(fountain).AimToTouch().obstacle, "");

    Tap("PropSelect Widget/Selected");
    CheckScreen("the kinds");
    EXPECT_FALSE(IsTextShown("Drag a card")) << "the hint is behind the sheet";
    Tap(Labelled("Fences"));
    WaitForText("Drag a card");
    EXPECT_TRUE(CatalogueCardOf(PicketFence).Object() && !CatalogueCardOf(StonePath).Object());
    Press(CatalogueCardOf(PicketFence));
    WaitForText("Freshly painted");
    Play(0.3f);
    CheckScreen("a card is held");
    Release();
    EXPECT_FALSE(IsTextShown("Freshly painted"));

    int capacity = MyAvatar().Facility->Capacity;
    auto& most = Row<Blueprint::Constant>(Blueprint::ConstantType::FacilityStorageCapacityMax)->Value;
    // `most` refers to the blueprint's row itself, so the higher limit holds for the whole game
    // until the old value is put back below. It makes room for the purchases that follow.
    const std::string usual = std::exchange(most, "30");
    OpenCatalogue(Storage);
    Tap("PropSelect Widget/Selected");
    for (int more : {1, 2}) {
        Tap("PropSelect Widget/Add");
        CheckScreen("more room");
        // Read before paying, because the next place has another price.
        const int left =
            MyAvatar().Money->Crystal() - Spot("ExpandView/Count").Object()->Get<PriceView>()->Price().count;
        // The price is in crystals, so the first tap asks and the second one pays.
        Tap("ExpandView/Count");
        Tap("ExpandView/Count");
        WaitForText(Format("0/{0}", capacity + more));
        EXPECT_EQ(MyAvatar().Money->Crystal(), left) << "the price on the button";
    }
    Tap("PropSelect Widget/Add");
    service->Fail("FacilityStorageCapacityIncreaseReq", Fault::Parse("late:3*1"));
    Tap("ExpandView/Count");
    Tap("ExpandView/Count");
    Back();
    Back(); // the player closes the catalogue, and opens it again before the response arrives
    Tap("Main HUD Widget/FieldDeco");
    Tap("PropSelect Widget/Selected");
    // The first purchase is still under way, and the reopened view offers it again. The two taps
    // that follow must not count as a second purchase: the capacity grows by three in total, two
    // from the loop and one from here.
    Tap("PropSelect Widget/Add");
    Tap("ExpandView/Count");
    Tap("ExpandView/Count");
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Facility->Capacity, capacity + 3) << "only one place has been paid for";
    EXPECT_FALSE(Spot("ExpandView/Count").Object()) << "the next place has another price";
    most = usual;
    Choose("PropSelect Widget/Selected");
    EXPECT_FALSE(Spot("PropSelect Widget/Add").Object()) << "every facility that the player can have fits in";
    CheckScreen("the storage's kinds");
    Tap("PropSelect Widget/Mode", /*times=*/2);
    EXPECT_TRUE(IsTextShown("By kind"));
    // Closes the sheet with the kinds but not the catalogue, hence the second Back.
    Back();
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady);
    Back();
}

TEST_F(PlacingPlay, TheCatalogueFitsTheWindowAfterItIsResized) {
    constexpr int logFence = 50102, lastCard = 50810; // the ninth card, and the last
    StartGrown();
    OpenCatalogue(Shop);
    EXPECT_NE(CatalogueCardOf(logFence).AimToTouch().obstacle, "");
    // A wider window shows more cards in a row, so a card that was out of reach becomes touchable
    // without scrolling.
    Screen->width = 1600; // the player drags the window's edge
    Play(0.1f);
    EXPECT_EQ(CatalogueCardOf(logFence).AimToTouch().obstacle, "");
    EXPECT_GT(closeCatalogue.AimToTouch().pixel.x, 1500) << "the button stays in its corner";
    Screen->width = 1280;
    Play(0.1f);
    ScrollTo(CatalogueCardOf(lastCard), "PropSelect Widget");
    // Gives the list a second in which it would spring back if it took its end to be nearer than
    // the last card.
    Play(1);
    EXPECT_EQ(CatalogueCardOf(lastCard).AimToTouch().obstacle, "") << "the list doesn't spring back before its end";
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, TheViewFollowsAThingAtItsEdgeOnlyWhileItIsDragged) {
    // Compares the positions exactly, so even a slight drift within half a second counts as
    // movement.
    auto moves = [&] {
        auto camera = GameManager->Scene->CameraController;
        const Vec3 before = camera->GetLookAtPos();
        Play(0.5f);
        return camera->GetLookAtPos() != before;
    };
    Start();
    DragFromCatalogue(Storage, FlowerPot, lawn);
    // No finger is down. Halving the window brings its edge close to the pot or past it, which
    // alone must not set the view in motion.
    const int width = std::exchange(Screen->width, Screen->width / 2);
    EXPECT_FALSE(moves()) << "in a narrower window";
    Screen->width = width;

    constexpr int first = 0, second = 1;
    const Vec2 pot = Spot(lawn).AimToDragOver().pixel;
    Input->Press(pot, first);
    Step();
    // 20 pixels from the right edge is about 98% of a width of 1280, well inside the margin in
    // which the view travels.
    Input->Move({float(Screen->width) - 20, pot.y}, first);
    EXPECT_TRUE(moves());
    Input->Press(cancel.AimToTouch().pixel, second);
    Play(0.1f);
    EXPECT_FALSE(moves()) << "a second finger is on a button";
    // Letting go completes the tap on `cancel` too, so the catalogue is back for the next drag.
    for (int finger : {first, second}) Input->Release(finger);
    WaitUntilCalm();
    DragFromCatalogue(Storage, FlowerPot, lawn);
    const Spot newPot = InstanceID{IdentifierType::FieldDeco, 0};
    Press(newPot);
    Input->Move({float(Screen->width) - 20, pot.y});
    Play(10);
    EXPECT_TRUE(IsInView(newPot)) << "it stays in view at the end of the land";
    Release();
    Tap(cancel);
    Tap(closeCatalogue);

    const Spot plot = InstanceID{IdentifierType::Farm, 1};
    // The same long press twice, once with the finger held still and once with it taken to the
    // edge. Only the second may move the view.
    for (bool isDragged : {false, true}) {
        BringCameraTo(*plot.PlaceInTown());
        Play(1);
        const Vec2 pixel = plot.AimToTouch().pixel;
        Input->Press(pixel, first);
        // The press has to last until the field is picked up; moving the finger earlier wouldn't
        // drag the field.
        WaitFor(UIState::PlaceOutdoorSelect);
        if (isDragged) Input->Move({float(Screen->width) - 20, pixel.y}, first);
        EXPECT_EQ(moves(), isDragged);
        Input->Press(pixel, second);
        Play(0.1f);
        EXPECT_FALSE(moves()) << "a second finger has ended the drag";
        for (int finger : {first, second}) Input->Release(finger);
        Tap(cancel);
        WaitUntilCalm();
    }
}

TEST_F(PlacingPlay, NewlyOpenedLandCanBeBuiltOnAtOnce) {
    constexpr int shovel = 21107, saw = 21108;
    const Spot lot = Thing(IdentifierType::Site, 1013);
    // The tools that opening the lot uses up have to be in the player's possession before the
    // start.
    StartAtLevel(8, [] {
        for (int tool : {shovel, saw}) Rules::Gain(tool, 1);
    });
    Tap(lot);
    Tap("Site Widget/Expand");
    DragFromCatalogue(Storage, FlowerPot, {-46, 18});
    // Keeps the grid that was made while the lot was closed. Once the land opens, this one has to
    // be gone and a new one has to be there, or the placing would go on with the old borders.
    auto land = Spot("FX_RegionGrid").Object();
    EXPECT_TRUE(lot.Object() && !Spot(place).Object()) << "the lemurs are still clearing it";
    WaitUntil("the lot is cleared", [&] { return !lot.Object(); }, /*seconds=*/20);
    Play(0.2f);
    EXPECT_TRUE(!land && Spot("FX_RegionGrid").Object());
    // The pot has been in hand since before the lot was cleared. It can be placed without being
    // moved or dragged anew.
    Confirm();
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, TheCatalogueListsTheFactories) {
    Start();
    OpenCatalogue(CatalogueTab::Factory);
    CheckScreen("the factories");
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, LeadsToTheFacilitiesIfTownPointsAreMissing) {
    constexpr int bakery = 1012;
    StartGrown();
    // Puts the requirement out of reach even for a grown town, so the tap on the card leads to the
    // message and not to placing.
    Row<Blueprint::Factory>(bakery)->FieldPointLimit2 = 99999;
    OpenCatalogue(CatalogueTab::Factory);
    Tap(CatalogueCardOf(bakery));
    WaitForText("This needs 99,999 town points.");
    Tap(Labelled("Add facilities"));
    WaitForText("Hammock");
    Back();
    WaitUntilCalm();
}

TEST_F(PlacingPlay, AShortcutLeadsToItsCard) {
    constexpr int fountain = 50610;
    StartGrown();
    PropSelectWidget::ShowArrowOnShopMenu(Shop, fountain);
    WaitUntil(
        "the arrow points", [] { return bool(Spot("Touch Arrow Surface Widget/Arrow").Object()); }, /*seconds=*/3);
    // Lets the arrow and the list settle before the screen is compared.
    Play(0.7f);
    CheckScreen("the arrow points");
    EXPECT_EQ(CatalogueCardOf(fountain).AimToTouch().obstacle, "");
    Choose(closeCatalogue);

    using enum Blueprint::QuestShortCutType;
    const std::pair<Blueprint::QuestShortCutType, int> cards[] = {{UI_Facility, /*hammock*/ 55002},
        {UI_Factory, /*dairy*/ 1013}, {UI_Ranch, 1008}, {UI_Tree, 3001}, {UI_Farm, 1009}};
    // The catalogue is closed after each card, so the next shortcut has to open it and find the
    // right tab and position by itself.
    for (auto [shortCut, row] : cards) {
        EXPECT_TRUE(ShortCutHelper::DoShortCut(shortCut, row));
        WaitUntilCalm();
        CheckScreen(Name(shortCut));
        EXPECT_EQ(CatalogueCardOf(row).AimToTouch().obstacle, "") << Name(shortCut);
        Choose(closeCatalogue);
    }
}
