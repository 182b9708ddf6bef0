/*
 * Keeps a count and writes it to a label as a formatted number. Without a label, the count is
 * still kept.
 */
#include "ui/framework/buttons/long_key_target.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"

COMPONENT(LongKeyTarget, Component, (targetLabel))

void LongKeyTarget::Awake() {
    Component::Awake();
    if (!targetLabel) targetLabel = Get<TextLabel>();
}

void LongKeyTarget::UpdateTargetValue(int value) {
    fixedValue = value;
    if (targetLabel) targetLabel->text = ToNumberString(value);
}
