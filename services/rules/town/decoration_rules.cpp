// Decorations, tiles and name plates. They are bought into storage, placed from there, moved, and put away again.
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/town/field_points.h"
#include <span>

namespace Rules {
using Blueprint::Direction;

// Returns true if the shop or the theme store sells the decoration. The theme store sells the items of those
// ThemeShopExchange rows that have no reward. The other rows are for exchanging items.
static bool IsForSale(const Blueprint::Artifact& row) {
    return row.Shop || FindRow<Blueprint::ThemeShopExchange>(
                           [&](auto& offer) { return offer.ItemID == row.ID && offer.RewardItemID == 0; });
}

RULE(ArtifactItemBuy) {
    auto row = Row<Blueprint::Artifact>(req.ArtifactRef);
    // An unknown row and one that isn't for sale are refused alike.
    Need(row && IsForSale(*row), ArtifactResult::BadArtifactRef);
    NeedLevel(row->LevLimit);
    // The first price that isn't 0 decides, in the order crystals, coins, hearts. A row with 5
    // crystals and 100 coins costs 5 crystals and no coins.
    if (row->PriceCrystal)
        Pay(Crystal, row->PriceCrystal);
    else if (row->PriceCoin)
        Pay(Coin, row->PriceCoin);
    else
        Pay(Heart, row->PriceHeart);
    Gain(Stock::Artifact, row->ID, 1);
}

// Used for decorations and name plates, because their results have the same names.
static void PutUpArtifact(int artifactRef, int townRef, bool asNamePlate) {
    // Does the checks, the storage and the points. The caller then adds the object to the list it
    // belongs to.
    NeedOpenArea(townRef);
    auto row = Need(Row<Blueprint::Artifact>(artifactRef), FieldDecoResult::BadArtifactRef);
    // Both sides are bools, so this refuses a name plate sent as a decoration as well as a
    // decoration sent as a name plate.
    Need((row->Type == Blueprint::ArtifactType::NamePlate) == asNamePlate, FieldDecoResult::BadArtifactType);
    Need(OwnedCount(Stock::Artifact, artifactRef) > 0, FieldDecoResult::UnderflowMaterial);
    Spend(Stock::Artifact, artifactRef, 1);
    AddFieldPoints(row->FieldPoint);
}

// The reverse of the end of PutUpArtifact; the two must stay in step, or the town's points drift.
// Putting away 3 pieces of 10 points each takes off 30.
static void PutAwayArtifacts(int artifactRef, int count) {
    Gain(Stock::Artifact, artifactRef, count);
    AddFieldPoints(-count * Row<Blueprint::Artifact>(artifactRef)->FieldPoint);
}

// ---- decorations and tiles

static Ref<FieldDeco> MyFieldDeco(int no) {
    return Need(Find(MyTown().FieldDecoList, &FieldDeco::FieldDecoNo, no), FieldDecoResult::BadFieldDecoNo);
}

// Only adds to the list. Storage and points are left to the caller, since the objects that a town
// begins with don't come out of storage.
static Ref<FieldDeco> AddFieldDeco(int artifactRef, int townRef, Ref<GrPos> pos, Direction direction) {
    auto decos = MyTown().FieldDecoList;
    return Add(decos, Make<FieldDeco>(NextNo(decos, &FieldDeco::FieldDecoNo), artifactRef, townRef, pos, direction));
}

RULE(FieldDecoAdd) {
    PutUpArtifact(req.ArtifactRef, req.TownRef, /*asNamePlate=*/false);
    TellTown(From<FieldDecoChangeAdd>(AddFieldDeco(req.ArtifactRef, req.TownRef, req.Pos, req.Direction)));
}

RULE(FieldDecoMove) {
    auto deco = MyFieldDeco(req.FieldDecoNo);
    // The piece stays up, so neither storage nor points change.
    Place(*deco, req);
    TellTown(From<FieldDecoChangeMove>(deco));
}

RULE(FieldDecoRemove) {
    auto deco = MyFieldDeco(req.FieldDecoNo);
    // The local reference keeps the decoration alive after it has left the list, so it can still
    // be read below.
    Remove(MyTown().FieldDecoList, deco);
    PutAwayArtifacts(deco->ArtifactRef, 1);
    TellTown(From<FieldDecoChangeRemove>(deco));
}

RULE(FieldDecoRemoveByRef) {
    auto decos = MyTown().FieldDecoList;
    // The same artifact in another area of the town isn't meant and stays.
    auto isMeant = [&](auto& deco) { return deco->ArtifactRef == req.ArtifactRef && deco->TownRef == req.TownRef; };
    // Counted before erasing, because afterwards the number to put back is no longer known. A
    // count of 0 is refused.
    int count = Need(int(std::ranges::count_if(decos, isMeant)), FieldDecoResult::BadArtifactRef);
    erase_if(decos, isMeant);
    PutAwayArtifacts(req.ArtifactRef, count);
    TellTown(Make<FieldDecoChangeRemoveByRef>(req.ArtifactRef, req.TownRef));
}

// ---- name plates

static Ref<NamePlate> MyNamePlate(int no) {
    return Need(Find(MyTown().NamePlateList, &NamePlate::NamePlateNo, no), NamePlateResult::BadNamePlateNo);
}

// Name plates have their own list and so their own numbers. A plate and a decoration can have the
// same number.
static Ref<NamePlate> AddNamePlate(int artifactRef, int townRef, Ref<GrPos> pos, Direction direction) {
    auto plates = MyTown().NamePlateList;
    return Add(plates, Make<NamePlate>(NextNo(plates, &NamePlate::NamePlateNo), artifactRef, townRef, pos, direction));
}

RULE(NamePlateAdd) {
    // Failures here give results of FieldDecoResult, though the request is about a name plate.
    PutUpArtifact(req.ArtifactRef, req.TownRef, /*asNamePlate=*/true);
    TellTown(From<NamePlateChangeAdd>(AddNamePlate(req.ArtifactRef, req.TownRef, req.Pos, req.Direction)));
}

RULE(NamePlateMove) {
    auto plate = MyNamePlate(req.NamePlateNo);
    Place(*plate, req);
    TellTown(From<NamePlateChangeMove>(plate));
}

RULE(NamePlateRemove) {
    auto plate = MyNamePlate(req.NamePlateNo);
    Remove(MyTown().NamePlateList, plate);
    PutAwayArtifacts(plate->ArtifactRef, 1);
    TellTown(From<NamePlateChangeRemove>(plate));
}

RULE(NamePlateTextChange) {
    auto plate = MyNamePlate(req.NamePlateNo);
    // A text of exactly the greatest length is accepted. The length is checked before the words.
    Need(CountTextCharacters(req.Text) <= Constant(Blueprint::ConstantType::NamePlateTextLengthMax),
        NamePlateResult::BadUnicodeLength);
    Need(IsDecent(req.Text), NamePlateResult::BadText);
    plate->Text = req.Text;
    TellTown(From<NamePlateChangeText>(plate));
}

// ---- what towns begin with

static Ref<Blueprint::Artifact> ArtifactNamed(const std::string& exterior) {
    // Looks rows up by their Exterior text, so the names used in this file must match the table
    // exactly.
    return RowWith(&Blueprint::Artifact::Exterior, exterior);
}

// Goes through Translated when a plate is put up and again at every Renewal.
static constexpr char welcome[] = "Welcome! | 欢迎！";

// For towns being set up: nothing is spent or checked, but the points are added as they would be
// for a piece from storage.
static void PlaceDecoration(const Blueprint::Artifact& row, Ref<GrPos> pos, Direction direction = Direction::South) {
    if (row.Type == Blueprint::ArtifactType::NamePlate)
        AddNamePlate(row.ID, MainTownRef, pos, direction)->Text = Translated(welcome);
    else
        AddFieldDeco(row.ID, MainTownRef, pos, direction);
    MyTown().FieldPoint += row.FieldPoint;
}

ON(NewPlayer) {
    // The presets give the place and the direction, so the first town looks the same for all new
    // players.
    for (auto& preset : Presets(Blueprint::PresetType::FieldDeco))
        PlaceDecoration(*Row<Blueprint::Artifact>(preset->ID), preset->Pos, preset->Dirction);
    Gain(Stock::Artifact, ArtifactNamed("Flower Pot")->ID, 2); // for practising placement before the shop opens
    Gain(Stock::Artifact, ArtifactNamed("Stone Path")->ID, 8);
    Gain(Stock::Artifact, ArtifactNamed("Picket Fence")->ID, 6);
}

ON(Renewal) { // the next guest may use another language
    // Replaces whatever text the plates had.
    for (auto& plate : Town().NamePlateList) plate->Text = Translated(welcome);
}

// In a plan, each letter is an object, whose pivot is in that cell. X increases to the right, and y downwards.
static constexpr std::string_view GardenPlan[] = {
    "################",
    "#...su.....us~~#",
    "#.G..l=====l~~~#",
    "#...t.=...=t~~b#",
    "#..B..=.F.=...o#",
    "#r...v=...=..W.#",
    "#...c.=====...n#",
    "#.T..D.p=p..S.g#",
    "#h.....t=t....r#",
    "#####.N.A.######",
};
// The neighbours have gardens to their own taste.
static constexpr std::string_view RosasGarden[] = {
    "################",
    "#rrr..l..l..rrr#",
    "#r============r#",
    "#r=tt..~~..tt=r#",
    "#.=t..~~~~..t=.#",
    "#.=.B..~~...B=.#",
    "#r=tt..g...tt=r#",
    "#r============r#",
    "#rrr.p.==.p.rrr#",
    "###.N.p==p.#####",
};
// Log fences and brick paths have letters of their own, so this plan can differ in material as
// well as in layout. A dot isn't in PlanLegend and leaves its cell empty, as in the other plans.
static constexpr std::string_view OskarsGarden[] = {
    "LLLLLLLLLLLLLLLL",
    "Lhh.~~~~....shhL",
    "Lh.~~..~~.T..shL",
    "L..~.k..~....ssL",
    "Ll.~~~~~~.----lL",
    "L...------..-..L",
    "L.M.-.e...B.-.aL",
    "L...-....c..-.aL",
    "Lh..---------..L",
    "LLLLLL.N.-.LLLLL",
};
static constexpr std::string_view MeisGarden[] = {
    "################",
    "#...l..=..l....#",
    "#.T.u..=..u.T..#",
    "#l...=====....l#",
    "#...T=...=.T..~#",
    "#=====.G.=====~#",
    "#~...=...=..~~~#",
    "#~~..=====.T.~~#",
    "#~~..l.=.l...~~#",
    "##.N.o.A.o######",
};
// The plans are static, so the returned span stays valid.
static std::span<const std::string_view> GardenPlanOf(int64_t player) {
    if (player == Neighbours[0]) return RosasGarden;
    if (player == Neighbours[1]) return OskarsGarden;
    if (player == Neighbours[2]) return MeisGarden;
    // Other simulated players borrow the garden of a neighbour, picked by their number, so it's
    // the same at each call. With three neighbours, number 7 gives 7 % 3 = 1, and the second call
    // returns OskarsGarden.
    if (IsSimulated(player)) return GardenPlanOf(Neighbours[PersonNumber(player) % std::size(Neighbours)]);
    return GardenPlan;
}

// Paths from the house to the stores, the fields and the workshops, between the lots of the districts.
static constexpr std::string_view LanesPlan[] = {
    "...........k...h.=.a.=...",
    ".............=========...",
    ".......t=t..l=...........",
    "==============.n.........",
    "=.ss.........=...........",
    "=..........c.=...........",
    "=..w.........=u..........",
    "=............=u..........",
    "=............=...........",
    "=..........============..",
    "=..........=....l........",
    "=..........=......B......",
    "=..........=.............",
    "=..........=....r.p......",
    "=..........=.............",
    "=..........=.............",
    "=..........=.............",
    "=..........==============",
    "=.hh......l=.............",
    "============.............",
};
// The cell of the plan's top left corner. The path that begins at column 0 of row 3 thus starts at
// x = -42, y = 12. These are fixed and don't come from the LandAllocator, so if the lots of the
// districts move, the plan has to be adapted.
static constexpr int LanesX = -42, LanesY = 9;

// Letters that aren't listed here place nothing, without any error. Each name must have an
// artifact row, because PlacePlan uses the row without checking it.
static constexpr std::pair<char, const char*> PlanLegend[] = {{'#', "Picket Fence"}, {'L', "Log Fence"},
    {'=', "Stone Path"}, {'-', "Brick Path"}, {'M', "Maypole"}, {'e', "Tea Table"}, {'~', "Garden Stream"},
    {'A', "Rose Arch"}, {'B', "Park Bench"}, {'D', "Day Bed"}, {'F', "Tiered Fountain"}, {'G', "Garden Pavilion"},
    {'N', "Wooden Sign"}, {'S', "Garden Swing"}, {'T', "Blossom Tree"}, {'W', "Wishing Well"}, {'a', "Apple Barrel"},
    {'b', "Bird Bath"}, {'c', "Straw Scarecrow"}, {'g', "Garden Gnome"}, {'h', "Hay Bales"}, {'k', "Dog Kennel"},
    {'l', "Garden Lantern"}, {'n', "Bird House"}, {'o', "Topiary"}, {'p', "Flower Pot"}, {'r', "Rose Bush"},
    {'s', "Sunflower Patch"}, {'t', "Tulip Bed"}, {'u', "Lavender Bed"}, {'v', "Bell Post"}, {'w', "Flower Barrow"}};

// Places the objects of the plan that the player's level allows. The plan's top left cell is at firstX, firstY.
static void PlacePlan(std::span<const std::string_view> plan, int firstX, int firstY) {
    // Goes through the plan once for each kind of object, so the row and the level are looked up
    // once per kind. Kinds above the player's level are left out, and their cells stay empty.
    for (auto [letter, exterior] : PlanLegend) {
        auto row = ArtifactNamed(exterior);
        if (row->LevLimit > MyLevel()) continue;
        // The indexes are converted to int before they are added. The first cell can be negative,
        // as LanesX is, and would wrap around in unsigned arithmetic.
        for (size_t y = 0; y < plan.size(); ++y)
            for (size_t x = 0; x < plan[y].size(); ++x)
                if (plan[y][x] == letter) PlaceDecoration(*row, Make<GrPos>(firstX + int(x), firstY + int(y)));
    }
}

// Returns the most expensive decoration that the level allows, as if the player had saved up for it. Null for
// beginners, who spend their money on the farm.
static Ref<Blueprint::Artifact> DearestDecoration() {
    // Compared with the level of the decoration, not of the player. At level 25, those with limits
    // from 21 to 25 come into question; up to level 20, none does.
    constexpr int thriftEnds = 20;
    Ref<Blueprint::Artifact> dearest;
    for (auto [id, row] : Table<Blueprint::Artifact>()) {
        bool isAffordable = row->Shop && row->LevLimit > thriftEnds && row->LevLimit <= MyLevel();
        // With equal prices, the first in the table is kept. Prices in crystals or hearts don't
        // count.
        if (isAffordable && (!dearest || row->PriceCoin > dearest->PriceCoin)) dearest = row;
    }
    return dearest;
}

ON(GrownPlayer) {
    // Measured on GardenPlan but used for every garden, so all the plans must keep its size of 16
    // by 10.
    const int width = int(GardenPlan[0].size()), depth = int(std::size(GardenPlan));
    auto middle = event.land.Take(width, depth, District::Park);
    // Take gives the middle of the lot, while PlacePlan wants the top left cell. For a middle at
    // 40, 20 that is 40 - 8 = 32 and 20 - 5 = 15.
    PlacePlan(GardenPlanOf(MyId()), middle->X - width / 2, middle->Y - depth / 2);
    PlacePlan(LanesPlan, LanesX, LanesY);
    // Gets a lot of its own after the garden has taken its lot, so it doesn't stand in the plan.
    if (auto row = DearestDecoration())
        PlaceDecoration(*row, event.land.Take(row->Area->X, row->Area->Y, District::Park));
}
}
