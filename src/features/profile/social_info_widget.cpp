#include "features/profile/social_info_widget.h"
#include "engine/object/component_type.h"

COMPONENT(SocialInfoWidget, PopupBaseType1)
