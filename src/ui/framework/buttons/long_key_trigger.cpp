/*
 * Turns taps and holding into steps of the count in a LongKeyTarget. OnPress restarts the clock,
 * Update adds steps while the button is held, and OnClick adds one step unless `onClick` is set.
 * Both use Step, which stops at the limit, and UpdateValue, which gives the count to the target
 * before it calls the callbacks.
 */
#include "ui/framework/buttons/long_key_trigger.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "engine/ui/touch_box.h"
#include "ui/framework/buttons/long_key_target.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include <algorithm>

COMPONENT(
    LongKeyTrigger, Component, (onClick, longKeyTarget, maxValue, minValue, isIncrease, deltaValue), (OnPress, OnClick))

void LongKeyTrigger::Awake() {
    Component::Awake();
    if (!longKeyTarget) longKeyTarget = object->GetInParents<LongKeyTarget>();
    buttonEnabler = Get<TButtonEnabler>();
}

void LongKeyTrigger::SetDefaultValue(bool increase, int max, int min, int delta) {
    isIncrease = increase;
    maxValue = max;
    minValue = min;
    deltaValue = delta;
}

void LongKeyTrigger::ForceRelease() {
    isPressed = false;
    pressedTime = 0;
}

bool LongKeyTrigger::CanBePressed() const {
    if (auto collider = Get<Collider>()) return collider->Enabled();
    auto box = Get<TouchBox>();
    return box && box->Enabled();
}

void LongKeyTrigger::OnPress(bool pressed) {
    if (!CanBePressed()) return;
    isPressed = pressed;
    pressedTime = 0;
}

void LongKeyTrigger::OnClick() {
    if (!onClick)
        Step(deltaValue);
    else if (CanBePressed())
        onClick();
}

void LongKeyTrigger::Update() {
    Component::Update();
    if (isPressed) {
        pressedTime += Time::delta;
        // The cast drops the fraction: 1 second after the press, (1 - 0.5) / 0.2 = 2.5 gives 2
        // steps in this frame.
        auto speed = int64_t((pressedTime - EventStartTime) / EventValueGap);
        if (speed * deltaValue >= 1) Step(speed * deltaValue);
    }
    if (!buttonEnabler || !longKeyTarget) return;
    int count = longKeyTarget->GetCurrentValue();
    buttonEnabler->enableButton = isIncrease ? count < maxValue : count > minValue;
}

void LongKeyTrigger::Step(int64_t size) {
    // In 64 bits, because a step up from a count near the largest int would overflow before the
    // limit cuts it off.
    int64_t count = longKeyTarget ? longKeyTarget->GetCurrentValue() : 0;
    int end = isIncrease ? maxValue : minValue;
    int next = int(isIncrease ? std::min<int64_t>(count + size, end) : std::max<int64_t>(count - size, end));
    // Ends the hold at the limit, or Update would call the callbacks again in each frame.
    if (next == end) ForceRelease();
    UpdateValue(next);
}

void LongKeyTrigger::UpdateValue(int value) {
    if (longKeyTarget) longKeyTarget->UpdateTargetValue(value);
    Call(ChangeValue);
    Call(ChangeValueNumber, value);
}
