/*
 * Finds room for things in the town. Small objects go to the first free cell of a fixed list of
 * street places, which is checked against what already lies in the town. Buildings get their
 * places from LandAllocator, which searches the lots of a district, then two shared reserve lots,
 * and remembers each rectangle that it hands out. Taking a place also opens the building sites of
 * its lot. The order of the places and lots decides which is used first.
 */
#include "services/rules/land.h"
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "protocol/town.h"

namespace Rules {
void NeedOpenArea(int townRef) {
    if (!std::ranges::count(MyTown().TownRefList, townRef)) throw Refusal{{"NotAddedTownRef"}};
}

std::span<const GridCell> PlacesOnStreet() {
    static constexpr GridCell places[] = {{-12, -19}, {-20, -21}, {-23, -21}, {-24, -19}, {-30, -18}, {-33, -18},
        {-36, -18}, {-24, -13}, {-29, -15}, {-36, -13}, {-20, -6}, {-35, -9}};
    return places;
}

// A collected gift stays in its list, but players no longer see it.
static bool IsCollected(const Record& thing) {
    auto gift = dynamic_cast<const FriendGift*>(&thing);
    return gift && gift->State == FriendGiftState::Collected;
}

// Returns true if an object of any kind is there. Each kind has a list in the town, and each object has a Pos.
static bool IsOccupied(const GridCell& cell) {
    auto liesThere = [&](const Record& thing) {
        if (IsCollected(thing)) return false;
        auto place = thing.type().Find("Pos"), town = thing.type().Find("TownRef");
        // Objects count only if their `Pos` is a GrPos. The types are compared by address.
        if (!place || place->record != &New<GrPos>()->type()) return false;
        // Something in another town can have the same coordinates without being in the way.
        // Objects without a `TownRef` are checked as if they were in the main town.
        if (town && std::get<int64_t>(GetField(thing, *town)) != MainTownRef) return false;
        FieldValue value = GetField(thing, *place);
        auto pos = std::get_if<Ref<Record>>(&value);
        return pos && Text(**pos) == Text(*Make<GrPos>(cell.x, cell.y));
    };
    // Goes through the fields by reflection, so a new list of objects in the town is covered
    // without a change here.
    for (const Field& field : Town().type().Fields()) {
        FieldValue value = GetField(Town(), field);
        auto list = std::get_if<AnyList>(&value);
        if (!list || !field.record) continue;
        for (size_t i = 0; i < list->size(); ++i)
            if (liesThere(*std::get<Ref<Record>>((*list)[i]))) return true;
    }
    return false;
}

Ref<GrPos> FindFreePlaceOnStreet() {
    for (auto& cell : PlacesOnStreet())
        if (!IsOccupied(cell)) return Make<GrPos>(cell.x, cell.y);
    // Callers must handle null, which means that all the places are taken.
    return nullptr;
}

std::vector<Ref<Blueprint::Preset>> Presets(Blueprint::PresetType type) {
    std::vector<Ref<Blueprint::Preset>> presets;
    for (auto [no, preset] : Table<Blueprint::Preset>())
        if (preset->Type == type && preset->Category == Blueprint::PresetCategory::Preset) presets.push_back(preset);
    return presets;
}

static std::vector<LandAllocator::Lot> OwnLotsOf(District district) {
    switch (district) {
    case District::Fields: return {{-41, -32, 17, 26}};
    case District::Orchard: return {{-50, -43, 14, 21, {1013}}, {-50, -43, 6, 13, {1012}}, {-50, -43, 22, 29, {1001}}};
    case District::Pasture: return {{-26, -20, 11, 17}, {-40, -33, 29, 46}, {-50, -43, 30, 45, {1002, 1003}}};
    case District::Workshops: return {{-23, -17, 19, 23}, {-30, -17, 27, 41}, {-30, -20, 42, 48}};
    case District::HighStreet: return {{-5, 17, -13, -8, {1009, 1010}}, {11, 17, -21, -16, {1011}}};
    case District::Green: return {{-42, -38, 3, 7}, {-42, -40, 9, 11}, {-2, 7, 13, 18}, {-10, -4, 11, 18, {1006}}};
    case District::Park: return {{-10, 5, 37, 46, {1004, 1005}}, {13, 19, 34, 45, {1007}}};
    }
    return {};
}

std::vector<LandAllocator::Lot> LandAllocator::LotsOf(District district) {
    auto lots = OwnLotsOf(district);
    // These two lots come last in every district, so they are used only when its own lots have no
    // space that fits.
    lots.push_back({-46, -23, -56, -41, {1014, 1015, 1016, 1020, 1021, 1022}});
    lots.push_back({-22, 1, -56, -41, {1017, 1018, 1019, 1023, 1024, 1025}});
    return lots;
}

bool LandAllocator::IsFree(const GrRect& piece, int path) const {
    return std::ranges::all_of(taken_, [&](auto& other) {
        // Two rectangles are apart if a gap of `path` cells separates them along at least one
        // axis. Next to one at X 0 with width 3 and a path of 1, the piece must start at X 4 or
        // later.
        return piece.X >= other->X + other->Width + path || other->X >= piece.X + piece.Width + path ||
               piece.Y >= other->Y + other->Height + path || other->Y >= piece.Y + piece.Height + path;
    });
}

Ref<GrRect> LandAllocator::FindSpace(const Lot& lot, int width, int height, int path) const {
    auto piece = Make<GrRect>(lot.xMin, lot.yMin, width, height);
    // The limits of a lot are inclusive, hence the -1: in a lot from 3 to 7, a height of 3 can
    // start at 3, 4 or 5.
    for (piece->Y = lot.yMin; piece->Y + height - 1 <= lot.yMax; ++piece->Y)
        for (piece->X = lot.xMin; piece->X + width - 1 <= lot.xMax; ++piece->X)
            if (IsFree(*piece, path)) return piece;
    return nullptr;
}

static void OpenSitesOn(const LandAllocator::Lot& lot) {
    auto opened = MyTown().SiteList;
    // Opens all sites of the lot, even if the building needs only part of it. Sites that are
    // already open aren't added twice.
    for (int site : lot.sites)
        if (!std::ranges::count(opened, site)) opened.push_back(site);
}

Ref<GrPos> LandAllocator::Take(int width, int height, District district) {
    // Fields may touch each other, while buildings in other districts keep one free cell around
    // them.
    const int path = district == District::Fields ? 0 : 1;
    for (auto& lot : LotsOf(district))
        if (auto piece = FindSpace(lot, width, height, path)) {
            // Without this, the next call would find the same space again.
            taken_.push_back(piece);
            OpenSitesOn(lot);
            // Returns the middle and not the corner. A piece of width 4 at X -41 gives -39.
            return Make<GrPos>(piece->X + width / 2, piece->Y + height / 2);
        }
    throw std::logic_error("there is no room left for more buildings");
}

Ref<GrPos> LandAllocator::Take(Ref<GrSize> area, District district) {
    return Take(area->Width, area->Height, district);
}
}
