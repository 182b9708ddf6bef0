/*
 * Registers TouchProxy as a component type; TouchableFX is abstract.
 */
#include "world/effects/touchable_fx.h"
#include "engine/object/component_type.h"

COMPONENT(TouchProxy, Component)
