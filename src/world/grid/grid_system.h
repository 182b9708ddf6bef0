#pragma once
#include "core/game/manager_base.h"
#include "engine/object/fn.h"
#include "engine/object/vec2.h"
#include "world/grid/grid.h"
#include "world/objects/placement_data.h"
#include <set>

// Which cells of the town are taken, and which can be walked on.
class GridSystem final : public ManagerBase<GridSystem> { // TODO whole footprints, the map's attributes
public:
    void SetOccupied(const PlacementData& p, GridOccupants) { occupied.insert({p.GridPos.gridX, p.GridPos.gridY}); }
    void UnsetOccupied(const PlacementData& p, GridOccupants) { occupied.erase({p.GridPos.gridX, p.GridPos.gridY}); }
    bool IsWalkable(Vec2 cell) const { return !walkable || walkable(cell); }
    Fn<bool(Vec2)> walkable; // set by tests
private:
    std::set<std::pair<int, int>> occupied;
};
