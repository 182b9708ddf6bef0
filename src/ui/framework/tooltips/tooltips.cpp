/*
 * Sets up both tooltip widgets as components based on WidgetBase.
 */
#include "ui/framework/tooltips/tooltips.h"
#include "engine/object/component_type.h"

COMPONENT(TooltipPropAction, WidgetBase)
COMPONENT(TooltipStorageItem, WidgetBase)
