/*
 * Sends the magnets behind the popup again in every frame in which it is expanded.
 */
#include "features/rewards/magnets/prize_cover.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"
#include "features/rewards/magnets/magnet.h"
#include "ui/framework/widget_base_ex.h"

COMPONENT(PrizeCover, Component)

void PrizeCover::Update() {
    if (Get<WidgetBaseEx>()->IsExpanded()) Magnet::SendAllBehind(*Get<LayerPanel>());
}
