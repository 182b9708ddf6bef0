/*
 * Records that something has entered the indicator's collider, whatever it is, but has the UI
 * manager hide the indicator only for an object tagged Player.
 */
#include "ui/framework/effects/position_indicator.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(PositionIndicator, Component, (), (OnClick))

void PositionIndicator::OnTriggerEnter(Ptr<Collider> other) {
    Component::OnTriggerEnter(other);
    hasEntered = true;
    if (other->object->tag == "Player") UIManager::Instance().HidePositionIndicator();
}
