/*
 * Turns a flag into a single push: the physics step that finds it set clears it and adds the
 * impulse.
 */
#include "ui/framework/effects/t_add_force.h"
#include "engine/object/component_type.h"
#include "engine/physics/flat_body.h"

COMPONENT(TAddForce, Component, (force, impluseNow))

void TAddForce::FixedUpdate() {
    Component::FixedUpdate();
    if (std::exchange(impluseNow, false)) Get<FlatBody>()->AddImpulse(force);
}
