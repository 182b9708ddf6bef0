/*
 * Copies the chosen entry of `panelSizes` to the panel's centre and size, and ignores an index
 * outside the list.
 */
#include "ui/framework/layout/t_panel_size_selector.h"
#include "engine/object/component_type.h"

COMPONENT(TPanelSizeSelector, Component, (target, panelSizes, selectedIndex), (UpdatePanel))

void TPanelSizeSelector::Awake() {
    Component::Awake();
    if (!target) target = Get<LayerPanel>();
}

void TPanelSizeSelector::UpdatePanel(int index) {
    // The current index changes nothing: with the default `selectedIndex`, a first UpdatePanel(0)
    // leaves the panel as it is.
    if (!target || index == selectedIndex || index < 0 || index >= int(panelSizes.size())) return;
    selectedIndex = index;
    Vec4 place = panelSizes[size_t(index)];
    target->center = {place.x, place.y, 0};
    target->size = {place.z, place.w, 0};
}
