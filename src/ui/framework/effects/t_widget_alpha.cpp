/*
 * Writes only the alpha in each Update, leaving the other colour parts alone.
 */
#include "ui/framework/effects/t_widget_alpha.h"
#include "engine/object/component_type.h"

COMPONENT(TWidgetAlpha, Component, (alpha, widget))

void TWidgetAlpha::Update() {
    Component::Update();
    if (widget) widget->color.a = alpha;
}
