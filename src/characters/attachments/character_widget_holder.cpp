#include "characters/attachments/character_widget_holder.h"
#include "engine/object/component_type.h"

COMPONENT(CharacterWidgetHolder, Component)
