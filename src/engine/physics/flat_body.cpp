/*
 * Changes the velocity by gravity first, then moves the object by the new velocity.
 */
#include "engine/physics/flat_body.h"
#include "engine/object/component_type.h"

COMPONENT(FlatBody, Component, (mass, gravity))

void FlatBody::FixedUpdate() {
    Component::FixedUpdate();
    velocity.y -= gravity * Time::fixedDelta;
    object->position += velocity * Time::fixedDelta;
}
