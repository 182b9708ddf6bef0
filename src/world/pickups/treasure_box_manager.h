#pragma once
#include "core/game/manager_base.h"
#include "foundation/log/not_built.h"

class TreasureBoxData;

// The treasure boxes that lie in the town.
class TreasureBoxManager final : public ManagerBase<TreasureBoxManager> { // TODO the boxes and their slots
public:
    int32_t FindSlot() const { return -1; }
    void Spawn(Ptr<TreasureBoxData>) { NotBuilt("TreasureBoxManager::Spawn"); }
};
