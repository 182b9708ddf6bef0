/*
 * Turns the two barriers and switches the two fixtures to match isOpened. UpdateRailroad animates
 * the change if the component is on; otherwise OnEnable later sets the barriers at once.
 */
#include "world/landmarks/train_station.h"
#include "engine/object/component_type.h"
#include "world/grid/prop_grids.h"
#include "world/traits/trait_prop_fixture.h"

COMPONENT(TrainStation, Component, (railroadGrids, leftAreaGrids, crossBar1, crossBar2))

Quat TrainStation::BarrierRotation(float side) const {
    constexpr float lowered = 75;
    return Quat::Of({0, 0, isOpened ? 0 : lowered * side});
}

void TrainStation::OnEnable() {
    crossBar1->rotation = BarrierRotation(+1);
    crossBar2->rotation = BarrierRotation(-1);
}

void TrainStation::UpdateRailroad(bool open) {
    isOpened = open;
    for (auto& footprint : {railroadGrids, leftAreaGrids}) footprint->Get<TraitPropFixture>()->SetEnabled(!open);
    // An unfinished turn must stop first, or two routines would set the same rotations.
    StopAllRoutines();
    if (On()) StartRoutine(TurnBarriers());
}

Routine TrainStation::TurnBarriers() {
    // Starting from the current rotations avoids a jump when a turn is reversed halfway.
    const Quat from1 = crossBar1->rotation, from2 = crossBar2->rotation;
    for (float t = 0; t < 1;) {
        YIELD();
        t = std::min(t + Time::delta, 1.f);
        crossBar1->rotation = Slerp(from1, BarrierRotation(+1), t);
        crossBar2->rotation = Slerp(from2, BarrierRotation(-1), t);
    }
}
