#include "world/action_points/trait_prop_action_point_sit.h"
#include "engine/object/component_type.h"

COMPONENT(TraitPropActionPointSit, TraitPropActionPointSeats, (sitType), ())
