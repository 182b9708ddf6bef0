#include "platform/device/screen_capture.h"
#include "engine/object/component_type.h"

COMPONENT(ScreenCapture, Component)
