/*
 * Registers the component with its switch, which is on by default.
 */
#include "world/traits/trait_touchable.h"
#include "engine/object/component_type.h"

COMPONENT(TraitTouchable, Component, (touchable))
