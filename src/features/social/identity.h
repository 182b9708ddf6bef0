#pragma once
#include "engine/object/component.h"
#include "state/instance_id.h"

// Tells what a scene object stands for.
struct Identity final : Component { // TODO its name plate
    InstanceID ID;
    int32_t RefID = 0;
};
