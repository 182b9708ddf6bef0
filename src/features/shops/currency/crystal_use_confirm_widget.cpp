/*
 * Mirrors the question and its tail to the button's other side; a second call would undo it.
 */
#include "features/shops/currency/crystal_use_confirm_widget.h"
#include "engine/object/component_type.h"

COMPONENT(CrystalUseConfirmWidget, Component)

void CrystalUseConfirmWidget::PlaceBelowButton() {
    msg->object->position.y *= -1;
    tail->position.y *= -1;
    tail->SetAngles({0, 0, 180});
}
