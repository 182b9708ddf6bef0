/*
 * Registers the locator as a PlaceLocator, whose behaviour it takes over unchanged.
 */
#include "features/dwellers/call_dweller_locator_widget.h"
#include "engine/object/component_type.h"

COMPONENT(CallDwellerLocatorWidget, PlaceLocator)
