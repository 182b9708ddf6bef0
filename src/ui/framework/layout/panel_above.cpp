/*
 * Computes its panel's depth from the nearest panel above its object in each OnEnable, so later
 * changes of that depth aren't followed until then.
 */
#include "ui/framework/layout/panel_above.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"

COMPONENT(PanelAbove, Component, (by))

void PanelAbove::OnEnable() {
    Component::OnEnable();
    auto below = object->Parent() ? object->Parent()->GetInParents<LayerPanel>() : nullptr;
    Get<LayerPanel>()->depth = (below ? below->depth : 0) + by;
}
