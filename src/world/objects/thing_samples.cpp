/*
 * Defines a sample that shows the moving sign on a target object spawned in the town.
 */
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "world/objects/outdoor_grid_object_controller.h"

SAMPLE("Moving Sign") {
    auto thing = New<OutdoorGridObjectController>();
    thing->SetTargetObject(SampleThings::SpawnTargetInTown());
    thing->MovingPropSign(true);
}
