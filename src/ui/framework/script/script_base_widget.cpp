/*
 * Registers the scripted widget with its fields view and objects.
 */
#include "ui/framework/script/script_base_widget.h"
#include "engine/object/component_type.h"

COMPONENT(ScriptBaseWidget, WidgetBase, (view, objects))
