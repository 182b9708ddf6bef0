/*
 * Builds the lists of what a level unlocks and what it gives, mostly from the blueprint tables.
 * The unlocks are appended table by table, so the order of the loops is the order of the list.
 * Both kinds of reward list start with Money, which puts crystals, coins and hearts ahead of the
 * items.
 */
#include "features/level_up/level_entries.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/money.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "state/tables/blueprint_storage.h"
#include <algorithm>
#include <optional>

namespace LevelEntries {
// Returns 0 if the player can build the first such thing at `level`, and 1 if `level` allows one more of them. Returns
// nullopt if this level changes nothing.
static std::optional<int> MoreToBuild(
    int level, int firstLevel, const std::vector<BlueprintStorage::OpenLevelLimit>& more) {
    // With a first level of 3 and a further limit at level 7, level 3 gives 0, level 7 gives 1 and
    // level 5 gives nullopt. Several limits at the same level still give 1.
    if (firstLevel == level) return 0;
    if (firstLevel < level && std::ranges::count(more, level, &BlueprintStorage::OpenLevelLimit::level)) return 1;
    return std::nullopt;
}

// FarmQty holds total limits, so the gain is this level's total minus the highest total of the
// lower levels. If level 3 allows 6 plots and level 5 allows 9, level 5 adds 3. A level without a
// row adds nothing.
static void AddPlots(TItems& opened, int level) {
    auto now = Row<Blueprint::FarmQty>(level);
    if (!now) return;
    int before = 0;
    for (auto [id, row] : Table<Blueprint::FarmQty>())
        if (row->Lv < level) before = std::max<int>(before, row->MaxQty);
    for (auto [id, row] : Table<Blueprint::Farm>()) opened.push_back({TItemType::Farm, id, now->MaxQty - before});
}

TItems MakeNewItemSlots(int level) {
    TItems opened;
    // Tests whether there is a count, not whether it is above 0, so a factory that opens for the
    // first time is listed too.
    for (auto [id, row] : Table<Blueprint::Factory>())
        if (auto count = MoreToBuild(level, row->LevLimit1, BlueprintStorage::GetFactoryOpenValue(id)))
            opened.push_back({TItemType::Factory, id, *count});
    for (auto [id, row] : Table<Blueprint::Ranch>())
        if (auto count = MoreToBuild(level, row->LevLimit1, BlueprintStorage::GetRanchOpenValue(id)))
            opened.push_back({TItemType::Ranch, id, *count});
    AddPlots(opened, level);
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if (row->LevLimit == level) opened.push_back({TItemType::Stuff, id});
    for (auto [id, row] : Table<Blueprint::Artifact>())
        if (row->LevLimit == level) opened.push_back({TItemType::Artifact, id});
    return opened;
}

// Crops and stuff share one kind. Other tables give None, and MakeRewardItemSlots keeps such an
// item only if it still has an icon.
static TItemType KindOfRows(std::type_index table) {
    if (table == typeid(Blueprint::Stuff) || table == typeid(Blueprint::Crop)) return TItemType::Stuff;
    if (table == typeid(Blueprint::Furniture)) return TItemType::Furniture;
    if (table == typeid(Blueprint::Equipment)) return TItemType::Equipment;
    if (table == typeid(Blueprint::Artifact)) return TItemType::Artifact;
    if (table == typeid(Blueprint::Ticket)) return TItemType::Ticket;
    return TItemType::None;
}

static TItems Money(int crystal, int coin, int heart) {
    return TItems().Add(TItem::Crystals(crystal)).Add(TItem::Coins(coin)).Add(TItem::Hearts(heart));
}

TItems MakeRewardItemSlots(int crystal, int coin, int heart, const std::vector<MyAvatarData::AssetAcquisition>& items) {
    TItems rewards = Money(crystal, coin, heart);
    for (auto& gained : items)
        if (TItem item{KindOfRows(gained.blueprintType), gained.refID, gained.count}; item.Icon()) rewards.Add(item);
    return rewards;
}

// The level must have a row in UserLevel, because the row is read without a check.
TItems RewardsOfLevel(int level) {
    auto row = Row<Blueprint::UserLevel>(level);
    return Money(row->Crystal, row->Coin, row->Heart)
        .Add(TItemType::Furniture, row->FurnitureReward)
        .Add(TItemType::Artifact, row->ArtifactReward)
        .Add(TItemType::Stuff, row->StuffReward)
        .Add(TItemType::Ticket, row->TicketReward);
}
}
