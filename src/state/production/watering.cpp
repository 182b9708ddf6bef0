/*
 * Works out how much watering the player has left, as the smaller of two limits: their own supply
 * of buckets or tokens, and the uses allowed per town. The alert functions test the same limits
 * one by one to name the one that was reached.
 */
#include "state/production/watering.h"
#include "protocol/farm.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/refill.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "state/tables/blueprint_storage.h"
#include <algorithm>

namespace Watering {
static int BucketsLeft() { return DataManager::Instance().MyAvatar->UpdateWaterBucket()->FarmWaterBucketCount; }

static int PlotsLeftInTown() {
    auto& data = DataManager::Instance();
    return Refill::MaxUsesPerTown(RefillKind::Water) - data.GetFarmHelpedCount(data.MyAvatarID);
}

int PlotsLeft(int pendingPlots) {
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Chinese_Help_FarmWater)) return 0;
    // With 5 buckets, 3 plots left in town and 1 pending, 2 remain. With no buckets and 1 pending
    // the result is -1.
    return std::min(BucketsLeft(), PlotsLeftInTown()) - pendingPlots;
}

const char* WhyNotWaterPlot(int pendingPlots) {
    if (BucketsLeft() <= pendingPlots) return "Alert_WateringCountMax";
    return PlotsLeftInTown() <= pendingPlots ? "Alert_WateringTownCountMax" : nullptr;
}

static int TokensLeft() {
    return DataManager::Instance().MyAvatar->UpdateTokenLastCount(Blueprint::TokenType::TreeWater);
}

static int TreesLeftInTown() {
    auto& data = DataManager::Instance();
    int watered = 0;
    // Each tree whose helper is the player adds 1, so the count follows the trees' current
    // helpers.
    for (auto& [no, tree] : data.Trees) watered += tree->HelperID() == data.MyAvatarID;
    return Refill::MaxUsesPerTown(RefillKind::TreeWater) - watered;
}

int TreesLeft() {
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Chinese_Help_TreeWater)) return 0;
    return std::min(TokensLeft(), TreesLeftInTown());
}

const char* WhyNotWaterTree(const TreeData& tree) {
    if (TreesLeftInTown() < 1) return "TreeWater_Error_Count";
    if (TokensLeft() < 1) return "TreeWater_Error_Zero";
    // Any helper blocks the tree, including the player.
    return tree.HelperID() != 0 ? "TreeWater_Error_Friend" : nullptr;
}
}
