#include "characters/dialogs/talk/bubble_widget.h"
#include "engine/object/component_type.h"

COMPONENT(BubbleWidget, WidgetBase)
