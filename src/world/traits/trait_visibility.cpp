/*
 * Records whether the object is seen and passes each change on to the receivers.
 */
#include "world/traits/trait_visibility.h"
#include "engine/object/component_type.h"

COMPONENT(TraitVisibility, Component, (messageReceivers))

void TraitVisibility::OnBecameVisible() {
    Component::OnBecameVisible();
    isVisible = true;
    // The object itself may be in the list, but is skipped: telling it could call this function
    // again, without end.
    for (auto& receiver : messageReceivers)
        if (receiver != object) receiver->Tell("OnBecameVisible", &Component::OnBecameVisible);
}

void TraitVisibility::OnBecameInvisible() {
    Component::OnBecameInvisible();
    isVisible = false;
    for (auto& receiver : messageReceivers)
        if (receiver != object) receiver->Tell("OnBecameInvisible", &Component::OnBecameInvisible);
}
