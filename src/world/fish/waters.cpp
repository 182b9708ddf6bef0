/*
 * Tells from the attributes of the grid cell under a point whether river fish or sea fish live
 * there, and spawns an effect at a point.
 */
#include "world/fish/waters.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"

std::optional<Blueprint::FishHabitat> HabitatAt(Vec3 spot) {
    bool isOutdoor = DataManager::Instance().IsOutdoor();
    auto* cell = GridSystem::Instance().GetGrid(isOutdoor, MathFunctions::GetGridPosByPhysicPos(isOutdoor, spot));
    // The river is tested first, so a cell with both attributes counts as river.
    if (cell && cell->TestGridAttribute(GridAttributes::MatRiver)) return Blueprint::FishHabitat::River;
    if (cell && cell->TestGridAttribute(GridAttributes::MatSea)) return Blueprint::FishHabitat::Sea;
    return {};
}

void ShowRipples(Vec3 spot) {
    ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_TargetFishingA02", GameManager->Scene->FXGroup)
        ->SetWorldPosition(spot);
}
