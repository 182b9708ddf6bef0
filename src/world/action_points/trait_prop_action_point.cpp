/*
 * Records which character occupies which place at an object, and relates points to directions. A
 * character's index is its position in `occupants`; leaving clears the entry without erasing it,
 * so the indexes of the others stay the same.
 */
#include "world/action_points/trait_prop_action_point.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "world/grid/grid_system.h"
#include <algorithm>
#include <cmath>

COMPONENT(TraitPropActionPoint, Component)

Ptr<SceneObject> ActionSocket::Point(PropActionPointDirection direction) const {
    return direction == Front ? frontPoint : direction == Left ? leftPoint : direction == Right ? rightPoint : nullptr;
}

PropActionPointDirection ActionSocket::DirectionOf(Ptr<SceneObject> point) const {
    // Without this test, null would match a direction whose point is missing.
    if (point)
        for (auto d : {Front, Left, Right})
            if (Point(d) == point) return d;
    return Unknown;
}

void TraitPropActionPoint::UnoccupySocket(Ptr<CharacterBase> actor) {
    std::ranges::replace(occupants, actor, Ptr<CharacterBase>());
}

void TraitPropActionPoint::Reset() { occupants.assign(occupants.size(), nullptr); }

Ptr<CharacterBase> TraitPropActionPoint::GetOccupant(int index) {
    // The cast makes a negative index huge, so -1 gives null too.
    return size_t(index) < occupants.size() ? occupants[index] : nullptr;
}

int TraitPropActionPoint::GetOccupantIndex(Ptr<CharacterBase> actor) {
    auto it = std::ranges::find(occupants, actor);
    // A null actor would match an empty entry, so it is ruled out here.
    return actor && it != occupants.end() ? int(it - occupants.begin()) : -1;
}

int TraitPropActionPoint::GetOccupantCount() {
    return int(std::ranges::count_if(occupants, &Ptr<CharacterBase>::alive));
}

bool TraitPropActionPoint::IsValidPoint(Vec3 position) {
    auto& grids = GridSystem::Instance();
    GridPos cell(Vec2{position.x, position.z});
    if (DataManager::Instance().IsOutdoor()) return grids.IsWalkable(/*outdoor=*/true, cell.gridX, cell.gridY);
    // Indoors the offset from the cell counts too: x = 3.25 in cell 3 passes 0.25.
    return grids.IsWalkable(
        /*outdoor=*/false, cell.gridX, cell.gridY, position.x - float(cell.gridX), position.z - float(cell.gridY));
}
