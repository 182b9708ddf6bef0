/*
 * Registers a marker without fields, which works by its presence alone.
 */
#include "world/traits/trait_ignore_select_vfx.h"
#include "engine/object/component_type.h"

COMPONENT(TraitIgnoreSelectVFX, Component)
