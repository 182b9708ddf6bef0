/*
 * Lists the handler by name, so that a message can reach it.
 */
#include "ui/framework/buttons/t_hide_on_back_navigation.h"
#include "engine/object/component_type.h"

COMPONENT(THideOnBackNavigation, Component, (target), (OnNavigateBack))
