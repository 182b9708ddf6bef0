// The kinds of reminders. A kind is only listed if the LocalPush table has a row with its name, which is also the key
// of the player's setting. To add a kind, write a line here, its row, its texts in LocalPushString, and the text of
// its switch, Setting_Noti_NAME.
#include "platform/device/reminders.h"
#include "core/game/server_clock.h"
#include "engine/object/guard.h"
#include "foundation/math/random.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/ranch.h"
#include "protocol/text.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/bingo_data.h"
#include "state/games/lemur_game_data.h"
#include "state/orders/raft_data.h"
#include "state/production/factory_data.h"
#include "state/session/player_local_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/building_data.h"
#include "state/town/town_data.h"

namespace {
// These numbers are passed on as AndroidPushOption::Category. They count up from 1 to 5, and
// inserting a value in the middle would renumber those after it.
enum Category { Products = 1, Growing, Offers, Crafts, Newcomers };

struct Due {
    DateTime at;
    std::string text = "";  // the key of the text; empty: the one in ReminderKind
    std::string thing = ""; // a name put before the text
};

// One line of the table below. The last field is a plain function pointer, so the lambdas there
// can't capture anything and get the player's data as their argument.
struct ReminderKind {
    const char* name;
    Category category;
    const char* text;      // the key of its texts
    bool hasVariants;      // one of five texts is chosen at random; their keys end in 1 to 5
    bool ignoresShortTerm; // see PushData
    std::vector<Due> (*list)(const DataManager& data);
};

// For kinds with a single moment. A time that has passed still makes an entry here, and
// SendLocalPush drops it later.
std::vector<Due> At(DateTime at) { return {{at}}; }

// Names for the two flags of ReminderKind: the first pair is for hasVariants, the second for
// ignoresShortTerm.
constexpr bool Varies = true, Fixed = false, OnlyLater = true, AlsoSoon = false;

// Returns the earliest time at which an opened box expires. At 10:00, boxes that expire at 9:00,
// 12:00 and 11:00 give 11:00, because the first is already over. Without such a box the result
// stays DateTime(), which also marks that nothing has been found yet.
DateTime NextBoxAt(const DataManager& data) {
    DateTime next;
    for (auto& box : OrEmpty(data.MyAvatar->RandomBoxList)) {
        bool isWaiting = box->State == Orvo::RandomBoxState::Opened && box->ExpireAt > ServerClock->Now();
        if (isWaiting && (next == DateTime() || box->ExpireAt < next)) next = box->ExpireAt;
    }
    return next;
}

// Each row brings its own text, so the kind's text is left empty in the table. For a type named
// Cow the key is CowComplete, and TextOf adds the number of a variant, as in CowComplete3.
std::vector<Due> Livestock(const DataManager& data) {
    std::vector<Due> list;
    for (auto [id, row] : Table<Blueprint::Livestock>())
        list.push_back({data.GetLastLivestockProductAt(row->Type), Name(row->Type) + "Complete"});
    return list;
}

// Adds a building that is waiting to be built. The last argument says which member holds its table
// row, as this differs between the classes. The empty text selects the kind's own.
template<class Building, class Row>
void AddBuilding(std::vector<Due>& list, Ref<Building> building, Ref<Row> Building::* row) {
    if (building && building->IsWaitForBuild())
        list.push_back({building->BuildAt, /*text=*/"", L10N((*building).*row)->ExtName});
}

std::vector<Due> Buildings(const DataManager& data) {
    std::vector<Due> list;
    for (auto& [id, factory] : data.Factories) AddBuilding(list, factory, &FactoryData::FactoryRef);
    // Each building is tried as all three classes. AddBuilding skips the null that comes from a
    // cast that doesn't fit.
    for (auto& [id, building] : data.Buildings) {
        AddBuilding(list, As<SlotBuildingData>(building), &SlotBuildingData::BuildingRef);
        AddBuilding(list, As<AquariumData>(building), &AquariumData::AquariumRef);
        AddBuilding(list, As<LaboratoryData>(building), &LaboratoryData::LaboratoryRef);
    }
    return list;
}

std::vector<Due> LemurGame(const DataManager& data) {
    auto game = data.Town ? data.Town->LemurGame : nullptr;
    return game && game->State == LemurGameState::Idle ? At(game->JoinStartAt) : std::vector<Due>();
}

// The order of these lines has no effect, since List follows the rows of the LocalPush table.
// Names and text keys are looked up as they are spelled here, so changing one, such as
// NewColthItems, needs the same change in its table.
const ReminderKind kinds[] = {
    {"NewBingo", Offers, "NewBingo", Varies, AlsoSoon,
        [](auto& data) { return data.MyAvatar->Bingo ? At(data.MyAvatar->Bingo->ExpireAt) : std::vector<Due>(); }},
    {"CropComplete", Products, "CropComplete", Fixed, OnlyLater,
        [](auto& data) { return At(data.GetLastCropGrowAt()); }},
    {"FactoryProduct", Products, "ProductComplete", Varies, OnlyLater,
        [](auto& data) { return At(data.GetLastFactoryProductAt()); }},
    {"LiveStock", Products, "", Varies, OnlyLater, Livestock},
    {"TreeFruit", Growing, "FruitComplete", Varies, AlsoSoon, [](auto& data) { return At(data.GetLastTreeFruitAt()); }},
    {"Flower", Growing, "Flower", Varies, AlsoSoon, [](auto& data) { return At(data.GetLastTownFlowerAt()); }},
    {"WildCollect", Products, "WildObjectComplete", Varies, AlsoSoon,
        [](auto& data) { return At(data.GetLastShellfishCreateAt()); }},
    {"WildBear", Growing, "WildBear", Varies, AlsoSoon, [](auto& data) { return At(data.GetLastWildAnimalAt(90005)); }},
    {"WildPig", Growing, "WildPig", Varies, AlsoSoon, [](auto& data) { return At(data.GetLastWildAnimalAt(90006)); }},
    {"BuildingComplete", Growing, "BuildComplete", Varies, AlsoSoon, Buildings},
    {"SpecialtyComplete", Crafts, "SpecialtyProductComplete", Varies, AlsoSoon,
        [](auto& data) { return At(data.GetLastSpecialtyMakerAt()); }},
    {"ArtifactMixer", Growing, "ArtifactMixer", Fixed, AlsoSoon,
        [](auto& data) { return At(data.GetLastArtifactMixerAt()); }},
    {"DwellerOrderComplete", Crafts, "DwellerOrderComplete", Varies, AlsoSoon,
        [](auto& data) { return At(data.GetLastDwellerOrderAt()); }},
    {"RaftComplete", Offers, "RaftClosed", Varies, AlsoSoon,
        [](auto& data) { return data.Raft.Get() ? At(data.Raft.Get()->WillCloseAt) : std::vector<Due>(); }},
    {"ClothRefresh", Offers, "NewColthItems", Varies, AlsoSoon,
        [](auto& data) { return At(data.GetClothShopItemsExpireAt()); }},
    {"FurnitureRefresh", Offers, "NewFurnitureItems", Varies, AlsoSoon,
        [](auto& data) { return At(data.GetFurnitureShopItemsExpireAt()); }},
    {"RandomBoxComplete", Offers, "RandomBoxComplete", Fixed, AlsoSoon, [](auto& data) { return At(NextBoxAt(data)); }},
    {"Lemur", Offers, "Lemur", Fixed, AlsoSoon, LemurGame},
};

std::string TextOf(std::string key, bool hasVariants = false) {
    // The upper bound is excluded, so Flower becomes one of Flower1 to Flower5.
    if (hasVariants) key += std::to_string(Random::Range(1, 6));
    auto text = Row<Blueprint::L10N::LocalPushString>(key);
    // A missing text is logged and replaced by an empty one, so the other reminders are still
    // listed.
    if (!text) LogException("missing text", key.c_str());
    return text ? text->Text01 : "";
}

// A thing named "Bakery" and the text "is ready" give "Bakery is ready".
std::string TextOf(const ReminderKind& kind, const Due& due) {
    std::string text = TextOf(due.text.empty() ? kind.text : due.text, kind.hasVariants);
    return due.thing.empty() ? text : due.thing + " " + text;
}
}

namespace Reminders {
std::vector<LocalPushHelper::PushData> List() {
    auto& data = DataManager::Instance();
    std::vector<LocalPushHelper::PushData> list;
    for (auto [id, row] : Table<Blueprint::LocalPush>()) {
        auto kind = std::ranges::find(kinds, row->Name, &ReminderKind::name);
        // Skips rows that have no kind here. A kind without a stored setting counts as enabled.
        if (kind == std::end(kinds) || !data.Local->Get(row->Name, true)) continue;
        for (auto& due : kind->list(data))
            list.push_back({due.at, TextOf(*kind, due), kind->category, kind->ignoresShortTerm});
    }
    // These two depend on no table row or setting of a kind. For an avatar made at 10:00 they are
    // due at 10:30 and 13:00. They are added on every call, and once those times have passed,
    // SendLocalPush drops them.
    DateTime avatarMadeAt = data.Local->GetTime(PlayerLocalData::Key::Timestamp_AvatarMake);
    list.push_back({avatarMadeAt + Minutes(30), TextOf("FirstLocalPush"), Newcomers});
    list.push_back({avatarMadeAt + Minutes(180), TextOf("SecondLocalPush"), Newcomers});
    return list;
}
}
