#include "features/profile/my_guild_info_widget.h"
#include "engine/object/component_type.h"

COMPONENT(MyGuildInfoWidget, PopupBaseType1)
