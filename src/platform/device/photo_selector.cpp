#include "platform/device/photo_selector.h"
#include "engine/object/component_type.h"

COMPONENT(PhotoSelector, Component)
