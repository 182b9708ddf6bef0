/*
 * Registers the supply popup for Willow's orders with its click handlers.
 */
#include "features/orders/willow/willow_order_supply_widget.h"
#include "engine/object/component_type.h"

COMPONENT(WillowOrderSupplyWidget, PopupBaseType1, (), (OnClickSupply, OnClickShortCut, OnClickTooltip))
