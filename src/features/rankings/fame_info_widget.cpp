/*
 * Registers the popup that explains fame as a component.
 */
#include "features/rankings/fame_info_widget.h"
#include "engine/object/component_type.h"

COMPONENT(FameInfoWidget, PopupBaseType1)
