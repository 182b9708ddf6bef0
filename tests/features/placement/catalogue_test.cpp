/*
 * Checks which items the catalogue lists, what its cards offer and cost, and which buttons the two
 * move bars show. The fixture fills the blueprint tables, then refreshes the item list. Tests
 * change the avatar's stock, the town or the props being moved, and then ask a CatalogueChoice for
 * its entries or build a CatalogueCard. The bars are made from their templates, and each needs a
 * target before its buttons are read.
 */
#include "engine/object/template.h"
#include "features/placement/catalogue_choice.h"
#include "features/placement/move_bars.h"
#include "protocol/artifact.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "state/avatar/storage_data.h"
#include "state/player_test.h"
#include "state/production/factory_data.h"
#include "state/session/game_session_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/moving_prop_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
class CatalogueTest : public PlayerTest {
protected:
    using Rows = std::vector<int32_t>;
    // The values are the row numbers in the tables, and the theme rows below write some of them as
    // plain digits: 1 is Path, 3 is Bench and 4 is Prize. Reordering the names would break those
    // rows.
    enum { Path = 1, Stream, Bench, Prize, Piece, Slide };
    DataManager& data = DataManager::Instance();

    CatalogueTest() {
        data.MyAvatar = me;
        data.Town = New<TownData>();
        data.Town->ID = me->HomeTownID;
        data.Town->TownRefID = 1;
        AddRow<Blueprint::Artifact>(Path, "'Type':'FloorTile','Shop':true,'LevLimit':3");
        AddRow<Blueprint::Artifact>(Stream, "'Type':'Waterway','Shop':true,'LevLimit':2");
        AddRow<Blueprint::Artifact>(Bench, "'Type':'Prop','Shop':true,'LevLimit':11,'PriceHeart':5");
        AddRow<Blueprint::Artifact>(Prize, "'Type':'Prop','LevLimit':4");
        AddRow<Blueprint::Artifact>(Piece, "'Type':'Prop','Shop':true,'AssemblyType':'Piece'");
        AddRow<Blueprint::Facility>(Slide, "'LevLimit':5,'MaxQty':1");
        // Comes after the rows, so that the refreshed list can contain them.
        data.PropInfo->RefreshDataList();
    }

    // Keeps the order of the entries, so the comparisons check the sorting as well as the
    // contents.
    static Rows Listed(CatalogueChoice choice) {
        Rows rows;
        for (auto& entry : choice.Entries()) rows.push_back(entry->refId);
        return rows;
    }
    static PropInfoData Entry(IdentifierType type, int32_t refId) {
        PropInfoData entry;
        entry.idType = type;
        entry.refId = refId;
        return entry;
    }
    void OpenSecondArea() {
        // Items can be moved between areas only when more than one is open.
        for (int area : {1, 2}) data.Town->OpenedTownRefs.Add(AddRow<Blueprint::Town>(area));
    }
};
}

TEST_F(CatalogueTest, TheShopListsWhatItSellsByLevel) {
    using enum CatalogueCategory;
    auto shop = [](CatalogueCategory type) {
        return Listed({.currentTabIndex = CatalogueTab::ArtifactShop, .currentArtifactType = type});
    };
    // Sorted by rising level limit: 2, 3, 11. Bench is listed although its level is still out of
    // reach. Prize is not for sale, and Piece is only a part of an assembly.
    EXPECT_EQ(shop(All), (Rows{Stream, Path, Bench}));
    // Waterways count as floor, so Stream is listed along with Path.
    EXPECT_EQ(shop(Floor), (Rows{Stream, Path}));
    EXPECT_EQ(shop(Facility), Rows());
}

TEST_F(CatalogueTest, TheStorageListsOwnedItemsByCategoryOrTheme) {
    for (int row : {Path, Bench, Prize}) me->Artifact->SetCount(row, 1);
    me->Facility->SetCount(Slide, 1);
    // Theme 7 stands for shop 70, which hands out Prize and sells Bench. Path is merely what that
    // shop takes in exchange for Prize, so it must not count as part of the theme. It is a reward
    // in shop 71, which has no filter row here.
    AddRow<Blueprint::ThemeFilter>(7, "'ThemeShop':70");
    AddRow<Blueprint::ThemeShopExchange>(1, "'ThemeShop':70,'ItemID':1,'RewardItemID':4");
    AddRow<Blueprint::ThemeShopExchange>(2, "'ThemeShop':70,'ItemID':3"); // for sale
    AddRow<Blueprint::ThemeShopExchange>(3, "'ThemeShop':71,'RewardItemID':1");

    // The storage sorts the other way from the shop, by falling level limit: 11, 5, 4, 3.
    EXPECT_EQ(Listed({}), (Rows{Bench, Slide, Prize, Path}));
    EXPECT_EQ(Listed({.currentCategory = CatalogueCategory::Prop}), (Rows{Bench, Prize}));
    EXPECT_EQ(Listed({.currentCategory = CatalogueCategory::Facility}), Rows{Slide});
    // With no theme chosen, whatever a theme shop provides is listed, so Path comes in through
    // shop 71 and only Slide drops out.
    EXPECT_EQ(Listed({.isThemeFilter = true}), (Rows{Bench, Prize, Path}));
    EXPECT_EQ(Listed({.isThemeFilter = true, .currentTheme = 7}), (Rows{Bench, Prize}));
    // There is no filter row 8, and an unknown theme must give an empty list, not the full one.
    EXPECT_EQ(Listed({.isThemeFilter = true, .currentTheme = 8}), Rows());
}

TEST_F(CatalogueTest, ItemsBeingMovedAreGroupedByTypeAndAreaAndCostNothing) {
    EXPECT_EQ(CatalogueChoice::Remembered().currentTabIndex, CatalogueTab::Deco) << "with one area";
    OpenSecondArea();
    // Two benches come from area 2 and one from area 1, which makes two groups of the same item.
    for (auto [no, area] : {std::pair{1, 2}, {2, 1}, {3, 2}})
        data.GameSession->MovingProps->InsertMovingData({IdentifierType::FieldDeco, no}, area, Bench);

    auto groups = CatalogueChoice::Remembered().Entries();
    ASSERT_EQ(groups.size(), 2);
    CatalogueCard fromHere(*groups[0], /*moving=*/true), fromThere(*groups[1], /*moving=*/true);
    // The town is showing area 1, so the bench taken from there has nowhere new to go, while the
    // two from area 2 can be placed.
    EXPECT_FALSE(fromHere.CanPlace());
    EXPECT_TRUE(fromThere.CanPlace());
    EXPECT_EQ(fromThere.possibleCount, 2);
    EXPECT_EQ(fromThere.Price(), PlacePrice());
}

TEST_F(CatalogueTest, OwnedItemsAreFreeAtAnyLevel) {
    CatalogueCard forSale(Entry(IdentifierType::FieldDeco, Bench), /*moving=*/false);
    // The level limit of 11 is not reached, so the card hides the price, though Price() still
    // gives it.
    EXPECT_TRUE(forSale.IsLockedByLevel() && !forSale.ShowsPrice() && !forSale.CanPlace());
    EXPECT_EQ(forSale.Price(), PlacePrice{.heart = 5});

    me->Artifact->SetCount(Bench, 2);
    // A new card is built after the stock has changed. The two benches in store make both the
    // level and the price irrelevant.
    CatalogueCard held(Entry(IdentifierType::FieldDeco, Bench), /*moving=*/false);
    EXPECT_TRUE(held.CanPlace() && !held.ShowsPrice());
    EXPECT_EQ(held.Price(), PlacePrice());
}

TEST_F(CatalogueTest, ACardShowsThePriceOrRequiredLevelOfTheNextPurchase) {
    constexpr int32_t mill = 7;
    // The numbers at the ends of the names count the copies: Price2 and LevLimit2 apply to the
    // second mill, when one is already standing.
    auto row = AddRow<Blueprint::Factory>(
        mill, "'LevLimit1':1,'Price1':100,'LevLimit2':5,'CrystalPrice2':7,'LevLimit3':20,'Price3':900");
    // Sums up a card as text: open or shut, then coins/crystals if a price is shown, then the
    // required level if that is what locks it.
    auto terms = [&](int level, int standing, int fieldPoints = 0) {
        me->Level = level;
        // The row is shared by the calls, so the limit is written each time and falls back to 0 by
        // default.
        row->FieldPointLimit1 = fieldPoints;
        // Cleared so that exactly `standing` mills exist, with none left from the call before.
        data.Factories.clear();
        for (int no = 1; no <= standing; ++no)
            (data.Factories[no] = New<FactoryData>())->Set(no, mill, /*townRefID=*/1);
        CatalogueCard card(Entry(IdentifierType::Factory, mill), /*moving=*/false);
        std::string shown = card.CanPlace() ? "open" : "shut";
        if (card.ShowsPrice())
            shown += " " + std::to_string(card.Price().coin) + "/" + std::to_string(card.Price().crystal);
        if (card.IsLockedByLevel()) shown += " level " + std::to_string(card.LevelLimit());
        return shown;
    };
    EXPECT_EQ(terms(5, 0), "open 100/0");
    EXPECT_EQ(terms(5, 1), "open 0/7");
    // The third mill needs level 20, and the card shows that instead of its price of 900.
    EXPECT_EQ(terms(5, 2), "shut level 20");
    // The row describes three mills, so with three standing there is neither a price nor a level
    // to show.
    EXPECT_EQ(terms(20, 3), "shut");
    // Too few field points block the purchase, but unlike a missing level they leave the price
    // visible.
    EXPECT_EQ(terms(5, 0, /*fieldPoints=*/1), "shut 100/0");
}

// ---- the bars

static std::string ButtonsOf(Ptr<MoveBar> bar, bool placeable) {
    bar->EnableOKButton(placeable);
    std::string names;
    for (auto button : bar->object->Find("Child/Buttons")->Get<GridLayout>()->Cells()) names += button->name + " ";
    // The width of the background is added because the bar grows with its buttons: 300 for two,
    // 500 for three, 625 for four.
    return names + std::to_string(int(bar->object->Find("Child/BG")->Get<SpriteView>()->size.x));
}

TEST_F(CatalogueTest, TheOutdoorBarHasTheButtonsThatTheKindAllows) {
    using enum IdentifierType;
    auto bar = Instantiate(LoadTemplate(MoveOutdoorWidget::Id))->Get<MoveOutdoorWidget>();
    auto buttons = [&](InstanceID target, MoveOutdoorOptions options) {
        bar->SetPlaceModeTarget(target, options);
        return ButtonsOf(bar, options.isPlaceable);
    };
    // Number 0 means that the thing isn't standing yet, so there is nothing to remove or store.
    EXPECT_EQ(buttons({FieldDeco, 0}, {}), "Cancel PlaceOff 300");
    EXPECT_EQ(buttons({Ranch, 1}, {.isPlaceable = true}), "Cancel Remove Place 500");
    // A name plate goes back into storage where a ranch would be removed.
    EXPECT_EQ(buttons({NamePlate, 1}, {.rotate = true}), "Cancel Store Rotate PlaceOff 625");

    OpenSecondArea();
    // Ranch 2 is already being moved, so its Moving button must be the disabled one.
    data.GameSession->MovingProps->InsertMovingData({Ranch, 2}, 1, 0);
    EXPECT_EQ(buttons({Ranch, 1}, {}), "Cancel Remove Moving PlaceOff 625");
    EXPECT_EQ(buttons({Ranch, 2}, {}), "Cancel Remove MovingOff PlaceOff 625");
    EXPECT_EQ(buttons({Ranch, 0}, {}), "Cancel PlaceOff 300");
}

TEST_F(CatalogueTest, TheIndoorBarFillsWithNewCoveringsAndStoresOldOnes) {
    auto bar = Instantiate(LoadTemplate(MoveIndoorWidget::Id))->Get<MoveIndoorWidget>();
    auto buttons = [&](int64_t target, MoveIndoorOptions options) {
        bar->SetPlaceModeTarget(target, options);
        return ButtonsOf(bar, /*placeable=*/true);
    };
    // Target 0 is a new wallpaper, which can fill the walls in one go. The standing linoleum below
    // can be stored, one piece or all.
    EXPECT_EQ(buttons(0, {.isWallPaper = true}), "Cancel FillWalls Place 500");
    EXPECT_EQ(buttons(3, {.isPlaceMode = true, .isLinoleum = true}), "Cancel StoreAll Store Place 625");
    EXPECT_EQ(buttons(3, {.hangalbe = true, .isStackObj = true}), "Cancel Down Up Place 625");
}
