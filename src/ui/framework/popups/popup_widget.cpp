/*
 * Registers PopupWidget as a component, with `objects` as its field.
 */
#include "ui/framework/popups/popup_widget.h"
#include "engine/object/component_type.h"

COMPONENT(PopupWidget, PopupBaseType1, (objects))
