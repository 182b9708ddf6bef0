/*
 * Keeps a number and shows it in a label, if there is one.
 */
#include "ui/framework/components/long_key_target.h"
#include "engine/object/component_type.h"
#include "foundation/number_extensions.h"

COMPONENT(LongKeyTarget, Component, (targetLabel))

void LongKeyTarget::Awake() {
    Component::Awake();
    // A label that was set beforehand takes precedence over the object's own.
    if (!targetLabel) targetLabel = Get<TextLabel>();
}

void LongKeyTarget::UpdateTargetValue(int value) {
    fixedValue = value;
    if (targetLabel) targetLabel->text = ToNumberString(value);
}
