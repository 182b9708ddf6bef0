#include "features/level_up/level_entries.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/ranch.h"
#include "state/tables/blueprint_storage.h"
#include <optional>

namespace LevelEntries {
using namespace Blueprint;
using enum RewardOpenSlot::REWARD_OPEN_TYPE;

static constexpr int NoBundle = RewardOpenSlot::NoBundle;

// 0: the first one can be built from this level on; 1: one more.
static std::optional<int> MoreToBuild(
    int level, int firstLevel, const std::vector<BlueprintStorage::OpenLevelLimit>& more) {
    if (firstLevel == level) return 0;
    if (firstLevel < level && std::ranges::count(more, level, &BlueprintStorage::OpenLevelLimit::level)) return 1;
    return std::nullopt;
}

static void AddFactories(Entries& entries, int level) {
    for (auto [id, row] : Table<Factory>()) {
        auto count = MoreToBuild(level, row->LevLimit1, BlueprintStorage::GetFactoryOpenValue(id));
        if (!count) continue;
        auto skin = OrNew(FindRow<FactorySkin>([id](auto& skin) { return skin.Factory == id && skin.Default; }));
        entries.push_back({FACTORY, id, skin->Name, skin->BundleNumber, ::L10N(row)->ExtName, *count});
    }
}

static void AddRanches(Entries& entries, int level) {
    for (auto [id, row] : Table<Ranch>())
        if (auto count = MoreToBuild(level, row->LevLimit1, BlueprintStorage::GetRanchOpenValue(id)))
            entries.push_back({RANCH, id, row->Exterior, row->BundleNumber, ::L10N(row)->ExtName, *count});
}

static void AddPlots(Entries& entries, int level) {
    auto now = Row<FarmQty>(level);
    if (!now) return;
    int before = 0;
    for (auto [id, row] : Table<FarmQty>())
        if (row->Lv < level) before = std::max<int>(before, row->MaxQty);
    for (auto [id, row] : Table<Farm>())
        entries.push_back({FARM, id, row->Exterior, NoBundle, ::L10N(row)->ExtName, now->MaxQty - before});
}

Entries MakeNewItemSlots(int level) {
    Entries entries;
    AddFactories(entries, level);
    AddRanches(entries, level);
    AddPlots(entries, level);
    for (auto [id, row] : Table<Stuff>())
        if (row->LevLimit == level) entries.push_back({STUFF, id, row->Name, NoBundle, ::L10N(row)->ExtName});
    for (auto [id, row] : Table<Artifact>())
        if (row->LevLimit == level)
            entries.push_back({FIELDPROP, id, row->Exterior, row->BundleNumber, ::L10N(row)->ExtName});
    return entries;
}

static std::optional<RewardOpenSlot> EntryOf(const MyAvatarData::AssetAcquisition& item) {
    auto entry = [&](auto row, RewardOpenSlot::REWARD_OPEN_TYPE type, std::string icon, int bundle) {
        return RewardOpenSlot{type, item.refID, icon, bundle, ::L10N(row)->ExtName, item.count};
    };
    auto kind = item.blueprintType;
    if (kind == typeid(Stuff) || kind == typeid(Crop)) {
        if (auto row = Row<Stuff>(item.refID)) return entry(row, STUFF, row->Name, NoBundle);
    } else if (kind == typeid(Furniture)) {
        if (auto row = Row<Furniture>(item.refID)) return entry(row, FURNITURE, row->Name, row->BundleNumber);
    } else if (kind == typeid(Equipment)) {
        if (auto row = Row<Equipment>(item.refID)) return entry(row, EQUIPMENT, row->Name, row->BundleNumber);
    } else if (kind == typeid(Artifact)) {
        if (auto row = Row<Artifact>(item.refID)) return entry(row, FIELDPROP, row->Exterior, row->BundleNumber);
    } else if (kind == typeid(Ticket)) {
        if (auto row = Row<Ticket>(item.refID))
            return entry(row, row->Type == TicketType::Dweller ? DWELLERTICKET : NORMALTICKET, row->Name, NoBundle);
    }
    return std::nullopt;
}

Entries MakeRewardItemSlots(
    int crystal, int coin, int heart, const std::vector<MyAvatarData::AssetAcquisition>& items) {
    Entries entries;
    auto addMoney = [&](RewardOpenSlot::REWARD_OPEN_TYPE type, std::string icon, int count) {
        if (count != 0) entries.push_back({type, /*refId=*/0, icon, NoBundle, /*extName=*/"", count});
    };
    addMoney(CRYSTAL, "Crystal", crystal);
    addMoney(COIN, "Coin", coin);
    addMoney(HEART, "Heart", heart);
    for (auto& item : items)
        if (auto entry = EntryOf(item)) entries.push_back(*entry);
    return entries;
}
}
