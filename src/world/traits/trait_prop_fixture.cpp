/*
 * Enters the object's PropGrids as a fixture and marks its cells as occupied; `added` makes sure
 * that both are undone together and only once.
 */
#include "world/traits/trait_prop_fixture.h"
#include "engine/object/component_type.h"
#include "world/grid/grid_system.h"
#include "world/grid/prop_grids.h"

COMPONENT(TraitPropFixture, Component)

Routine TraitPropFixture::AddOnEnable() { // waits until the object is in its place
    YIELD();
    YIELD();
    AddToGrids();
}

void TraitPropFixture::OnDisable() {
    // The wait has to stop first. Otherwise an object disabled within its first two frames could
    // still occupy cells afterwards.
    StopAllRoutines();
    RemoveFromGrids();
}

void TraitPropFixture::AddToGrids() {
    added = true;
    GridSystem::Instance().AddPropFixture(Get<PropGrids>());
    GridSystem::Instance().SetOccupied(/*outdoor=*/true, Get<PropGrids>());
}

void TraitPropFixture::RemoveFromGrids() {
    if (!std::exchange(added, false)) return;
    GridSystem::Instance().RemovePropFixture(Get<PropGrids>());
    GridSystem::Instance().UnsetOccupied(/*outdoor=*/true, Get<PropGrids>());
}
