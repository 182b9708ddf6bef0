/*
 * Stores what is reported about a fruit tree and derives its visible state. Ripeness isn't stored:
 * State compares FruitAt with the server clock, so a tree gains fruit without another call to
 * SetTreeState.
 */
#include "state/production/tree_data.h"
#include "core/game/server_clock.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/table.h"

void TreeData::Set(int32_t treeNo, int32_t treeRefId, int32_t townRefID) {
    ID = treeNo;
    TreeRef = Row<Blueprint::Tree>(treeRefId);
    TownRefID = townRefID;
}

void TreeData::SetGridPos(Ref<Orvo::GrPos> pos) { GridPos = ToGridPos(pos); }

void TreeData::SetTreeState(
    Orvo::TreeState state, DateTime fruitAt, int16_t remainCount, Ref<Orvo::AvatarBaseInfo> helperInfo) {
    bool isKnownState = state == Orvo::TreeState::Growing || state == Orvo::TreeState::Dead;
    // Any other state leaves `wilted` as it was, though the remaining fields are still updated.
    if (isKnownState) wilted = state == Orvo::TreeState::Dead;
    FruitAt = fruitAt;
    RemainCount = remainCount;
    HelperInfo = helperInfo;
}

TreeData::TreeState TreeData::State() const {
    // Wilting comes first, or a dead tree with a past FruitAt would seem to bear fruit.
    if (wilted) return TreeState::Dead;
    return FruitAt <= ServerClock->Now() ? TreeState::HasFruit : TreeState::Growing;
}

int64_t TreeData::HelperID() const { return HelperInfo ? HelperInfo->AvatarID : 0; }
