#include "world/objects/ui_prop_profile.h"
#include "engine/object/component_type.h"

COMPONENT(UIPropProfile, Component)
