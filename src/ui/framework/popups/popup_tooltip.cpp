/*
 * Registers PopupTooltip as a component, with `objects` as its field.
 */
#include "ui/framework/popups/popup_tooltip.h"
#include "engine/object/component_type.h"

COMPONENT(PopupTooltip, PopupBaseTooltip, (objects))
