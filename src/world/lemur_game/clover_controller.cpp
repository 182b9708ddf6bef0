/*
 * Places the clover on its cell as a pickup with the fixed ID 1. The constructor spawns it, and
 * OnLoad creates its object from a template and hands it to the base class.
 */
#include "world/lemur_game/clover_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/cached_scene_objects.h"

COMPONENT(CloverObject, FieldObject)

CloverController::CloverController(GridPos cell)
    : PickupController({IdentifierType::Clover, 1}, cell, GridOccupants::Letter) {
    Spawn();
}

void CloverController::OnLoad() {
    auto group = GameManager->Scene->OutdoorPropGroup;
    auto clover = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::Animal, /*bundleNumber=*/0, "lemurA01_AC01_G", group);
    SetObject(clover->GetOrAdd<CloverObject>(), /*refID=*/0);
}
