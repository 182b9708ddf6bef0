/*
 * Registers ObbMain as a component, with its six parts listed by name.
 */
#include "features/download/obb_main.h"
#include "engine/object/component_type.h"

COMPONENT(ObbMain, Component, (bar, labelPercent, labelTip, labelText, retryBtn, Loading))
