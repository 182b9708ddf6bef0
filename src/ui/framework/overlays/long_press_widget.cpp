/*
 * Fills the ring in proportion to the time it has been updated: after 0.15 of the 0.3 seconds it
 * is half full.
 */
#include "ui/framework/overlays/long_press_widget.h"
#include "engine/object/component_type.h"

COMPONENT(LongPressWidget, WidgetBase)

void LongPressWidget::Update() {
    constexpr float FillTime = 0.3f;
    WidgetBase::Update();
    heldFor += Time::delta;
    foreground->fillAmount = std::min(heldFor / FillTime, 1.f);
}
