/*
 * Registers the lying places as a component with no fields of their own.
 */
#include "world/action_points/trait_prop_action_point_lie.h"
#include "engine/object/component_type.h"

COMPONENT(TraitPropActionPointLie, TraitPropActionPointSeats)
