#include "world/fish/waters.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "world/grid/grid_system.h"

std::optional<Blueprint::FishHabitat> HabitatAt(Vec3 spot) {
    bool isOutdoor = DataManager::Instance().IsOutdoor();
    auto* cell = GridSystem::Instance().GetGrid(isOutdoor, MathFunctions::GetGridPosByPhysicPos(isOutdoor, spot));
    if (cell && cell->TestGridAttribute(GridAttributes::MatRiver)) return Blueprint::FishHabitat::River;
    if (cell && cell->TestGridAttribute(GridAttributes::MatSea)) return Blueprint::FishHabitat::Sea;
    return {};
}
