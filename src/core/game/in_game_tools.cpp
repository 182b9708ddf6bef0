/*
 * Registers InGameTools as a component type with Component as its base.
 */
#include "core/game/in_game_tools.h"
#include "engine/object/component_type.h"

COMPONENT(InGameTools, Component)
