// Adorning the town with the finger.
#include "engine/render/flat/text_mesh.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/avatar_money_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/decorations/name_plate_manager.h"

AUDIT(NamePlates) {
    for (auto& [no, plate] : DataManager::Instance().NamePlates)
        audit.Client("name plate", no, plate->GridPos.gridX, plate->GridPos.gridY, plate->Direction,
            std::hash<std::string>()(plate->NamePlateDesc));
    for (auto& plate : Rules::Town().NamePlateList)
        audit.Service("name plate", plate->NamePlateNo, plate->Pos->X, plate->Pos->Y, plate->Direction,
            std::hash<std::string>()(plate->Text));
    audit.Same("field points", DataManager::Instance().Town->FieldPoint, Rules::Town().FieldPoint);
}

namespace {
class PlacingPlay : public PlayTest {
protected:
    enum Artifact {
        StonePath = 50001,
        PicketFence = 50101,
        Stream = 50201,
        Sign = 50301,
        FlowerPot = 50401,
        Bench = 50501
    };
    static constexpr auto Storage = CatalogueTab::Deco, Shop = CatalogueTab::ArtifactShop;
    const GridPos lawn{-24, 14};
    const Spot place = "MoveOutdoor Widget/Place", cancel = "MoveOutdoor Widget/Cancel";
    const Spot turn = "MoveOutdoor Widget/Rotate", closeCatalogue = "PropSelect Widget/Close";

    void StartAtLevel(int16_t level) {
        Start([=] {
            Rules::Me().AvatarLevel->Level = Rules::Me().AvatarLevel->RewardLevel = level;
            Rules::Earn(Rules::Coin, 1000);
        });
    }
    static UIState State() { return UIManager::Instance().GetCurrentState(); }
    static int Stored(Artifact row) { return Mine().Artifact->GetCount(row); }
    static Ref<ArtifactData> DecoAt(GridPos cell) {
        for (auto& [no, deco] : Data().FieldDecos)
            if (deco->GridPos == cell) return deco;
        return nullptr;
    }
    static Spot ThingAt(GridPos cell) { return IdOf(*DecoAt(cell)); }
    static int ShapeAt(GridPos cell) {
        return FloorTileManager::Instance().Ctrls.GetOrNull(DecoAt(cell)->ArtifactID)->Object->FloorIndex();
    }
    void Confirm() {
        Tap(place);
        WaitUntilCalm();
    }
};
}

TEST_F(PlacingPlay, ANewcomerTakesAFlowerPotFromStorage) {
    Start();
    int coins = Mine().Money->Coin(), points = Data().Town->FieldPoint;
    DragFromCatalogue(Storage, FlowerPot, lawn);
    Confirm();
    ASSERT_TRUE(DecoAt(lawn));
    EXPECT_EQ(Stored(FlowerPot), 1);
    EXPECT_EQ(Mine().Money->Coin(), coins);
    EXPECT_EQ(Data().Town->FieldPoint, points + 3);
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady);
    Moment("back in the catalogue");
    Tap(GridPos(-24, 12));
    EXPECT_EQ(State(), UIState::Normal);
}

TEST_F(PlacingPlay, ABenchIsBoughtTurnedAndPutWhereThereIsRoom) {
    StartAtLevel(5);
    int coins = Mine().Money->Coin();
    const GridPos onAField{-32, 14};
    BringCameraTo({-24, 0, 12});
    OpenCatalogue(Shop);
    Moment("the shop");
    DragFromCatalogue(Shop, Bench, onAField);
    See("No room");
    WaitUntilCalm();
    Moment("no room");
    EXPECT_FALSE(place.Object());

    Drag(InstanceID{IdentifierType::FieldDeco, 0}, GridPos(-29, 12));
    Tap(turn);
    WaitUntilCalm();
    Moment("turned");
    EXPECT_EQ(Mine().Money->Coin(), coins);
    Confirm();
    auto bench = FieldDecoManager::Instance().Find([](auto& deco) { return deco->Data->GridPos.gridY > 10; });
    ASSERT_TRUE(bench);
    EXPECT_EQ(bench->Data->Direction, Blueprint::Direction::West);
    EXPECT_EQ(Mine().Money->Coin(), coins - 100);
    Tap(closeCatalogue);
}

TEST_F(PlacingPlay, WhatStandsIsMovedPutBackAndStored) {
    Start();
    PlaceFromCatalogue(Storage, FlowerPot, lawn);
    const GridPos further{-26, 13};
    PickUp(ThingAt(lawn));
    MoveTo(further);
    Release();
    WaitUntilCalm();
    Moment("in hand");
    Confirm();
    ASSERT_TRUE(DecoAt(further));
    EXPECT_EQ(State(), UIState::Normal);

    PickUp(ThingAt(further));
    MoveTo(lawn);
    Release();
    Back();
    WaitUntilCalm();
    EXPECT_EQ(ThingAt(further).Object()->position.x, -26);

    PickUp(ThingAt(further));
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    EXPECT_FALSE(DecoAt(further));
    EXPECT_EQ(Stored(FlowerPot), 2);
}

TEST_F(PlacingPlay, APathIsLaidPieceByPieceUntilTheStorageIsEmptyAndIsPutAwayAtOnce) {
    enum Shape { Straight = 2, End = 4 };
    Start();
    DragFromCatalogue(Storage, StonePath, lawn);
    for (int piece = 0; piece < 3; ++piece) Confirm();
    Moment("the next piece");
    EXPECT_EQ((std::array{ShapeAt({-24, 14}), ShapeAt({-25, 14}), ShapeAt({-26, 14})}),
        (std::array<int, 3>{End, Straight, End}));

    Drag(InstanceID{IdentifierType::FieldDeco, 0}, GridPos(-26, 15));
    for (int piece = 0; piece < 5; ++piece) Confirm();
    EXPECT_TRUE(DecoAt({-26, 16})) << "the series goes on where the player has led it";
    EXPECT_EQ(Stored(StonePath), 0);
    EXPECT_EQ(State(), UIState::PlaceOutdoorReady);
    Tap(closeCatalogue);

    PickUp(ThingAt(lawn));
    Release();
    Tap("MoveOutdoor Widget/StoreAll");
    See("Stone Path");
    WaitUntilCalm();
    Moment("the question");
    Tap(Labelled("Yes"));
    WaitUntilCalm();
    EXPECT_EQ(Stored(StonePath), 8);
    EXPECT_EQ(FloorTileManager::Instance().Ctrls.Count(), 0);
}

TEST_F(PlacingPlay, FencesAndStreamsJoinUp) {
    StartAtLevel(8);
    int coins = Mine().Money->Coin();
    DragFromCatalogue(Storage, PicketFence, lawn);
    for (int piece = 0; piece < 3; ++piece) Confirm();
    Tap(cancel);
    DragFromCatalogue(Shop, Stream, {-24, 16});
    for (int piece = 0; piece < 3; ++piece) Confirm();
    Tap(cancel);
    Tap(closeCatalogue);
    WaitUntilCalm();
    Moment("a fence and a stream");
    EXPECT_EQ((std::array{ShapeAt({-24, 14}), ShapeAt({-25, 14}), ShapeAt({-25, 16})}), (std::array{1, 2, 2}));
    EXPECT_EQ(Mine().Money->Coin(), coins - 3 * 30);

    Tap(GridPos(-24, 15));
    WaitUntilCalm();
    PickUp(ThingAt(lawn));
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    EXPECT_EQ(ShapeAt({-25, 14}), 1) << "its rail would lead nowhere";
}

TEST_F(PlacingPlay, ASignIsPutUpAndWrittenOn) {
    StartAtLevel(4);
    PlaceFromCatalogue(Shop, Sign, lawn);
    const Spot sign = Thing(IdentifierType::NamePlate);
    Tap(sign);
    Tap("NamePlate Widget/Field");
    Type("Hens crossing");
    WaitUntilCalm();
    Moment("writing");
    Tap("NamePlate Widget/OK");
    auto writing = [&] { return sign.Object()->GetInChildren<TextMesh>(); };
    WaitUntil("the sign is written on", [&] { return writing() && writing()->text == "Hens crossing"; });
    EXPECT_EQ(writing()->fontSize, 35);
    WaitUntilCalm();
    Moment("the sign");

    PickUp(sign);
    Release();
    Tap(turn);
    Confirm();
    LogInAgain();
    NamePlateManager::Instance().EnsureModelLoaded();
    EXPECT_EQ(writing()->text, "Hens crossing");

    PickUp(sign);
    Release();
    Tap("MoveOutdoor Widget/Store");
    WaitUntilCalm();
    EXPECT_EQ(Stored(Sign), 1);
    EXPECT_EQ(NamePlateManager::Instance().Ctrls.Count(), 0);
}
