/*
 * Keeps a number within its limits and turns the touches of two buttons into changes of it. A
 * press starts a hold, Update adds up the steps that fall due during it, and a release ends it.
 * Taps and held steps both go through UpdateValue, which limits the number, writes the label and
 * then notifies the listeners.
 */
#include "ui/framework/buttons/t_spinner.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"

static constexpr float LongestTap = 0.25f; // seconds

COMPONENT(TSpinner, Component, (minValue, maxValue, acc, loop, onChange, label, upButton, downButton),
    (OnUpClicked, OnDownClicked, OnUpPressed, OnDownPressed, OnUpReleased, OnDownReleased))

namespace {
struct ChangingSpinner final : Obj {
    Ptr<TSpinner> spinner;
};

PerGame<ChangingSpinner> changing;
}

Ptr<TSpinner> TSpinner::Current() { return changing->spinner; }

void TSpinner::Awake() {
    Component::Awake();
    Bind(upButton, 1);
    Bind(downButton, -1);
}

void TSpinner::Bind(Ptr<SceneObject> button, int direction) {
    if (!button) return;
    auto events = button->GetOrAdd<TouchEvents>();
    events->onClick = [SELF, direction] {
        if (Enabled() && !hasRepeated) Step(direction); // a held button has already changed the number
    };
    events->onPress = [SELF, direction] {
        if (Enabled()) Hold(direction);
    };
    // Leaves `hasRepeated` as it is, because a click that follows the release still has to check
    // it.
    events->onRelease = [SELF] { Reset(); };
}

void TSpinner::Start() {
    Component::Start();
    Reset();
    // UpdateValue returns false for a number within the limits, and the label still has to be
    // filled then. A number outside them calls the handlers already here: with limits 1 to 9 and
    // no loop, 0 becomes 1.
    if (!UpdateValue(number)) SetValue(number);
}

void TSpinner::OnDisable() {
    Component::OnDisable();
    Reset();
    UpdateButtons();
}

static void SetButtonEnabled(Ptr<SceneObject> button, bool isUseful) {
    if (auto push = button ? button->Get<PushButton>() : nullptr) push->SetEnabled(isUseful);
}

// Called every frame, because the limits may change at any time.
void TSpinner::UpdateButtons() {
    const bool goesRound = loop && minValue < maxValue;
    SetButtonEnabled(upButton, Enabled() && (goesRound || number < maxValue));
    SetButtonEnabled(downButton, Enabled() && (goesRound || number > minValue));
}

// Also records whether this call wrapped around. The excess isn't carried over: in a loop from 1
// to 5, both 6 and 8 give 1.
int TSpinner::GetClampedValue(int newValue) {
    minToMax = loop && newValue < minValue;
    maxToMin = loop && newValue > maxValue;
    if (newValue < minValue) return loop ? maxValue : minValue;
    if (newValue > maxValue) return loop ? minValue : maxValue;
    return newValue;
}

int TSpinner::SetValue(int newValue) {
    number = GetClampedValue(newValue);
    if (label) label->text = ToNumberString(number);
    return number;
}

bool TSpinner::UpdateValue(int newValue) {
    int limited = GetClampedValue(newValue);
    if (limited < newValue) onOverflowValue.OnNext({});
    if (limited > newValue) onUnderflowValue.OnNext({});
    if (limited == number) return false;
    number = limited;
    if (label) label->text = ToNumberString(number);
    RunHandlers();
    onChangeValue.OnNext(number);
    return true;
}

void TSpinner::RunHandlers() {
    // A change made while any spinner's `onChange` runs skips this action, so two spinners that
    // set each other can't recurse through it. The stream still emits.
    if (!onChange || Current()) return;
    changing->spinner = this;
    Guard("change", [&] { onChange(); });
    changing->spinner = nullptr;
}

void TSpinner::Step(int direction) {
    Reset();
    UpdateValue(number + direction);
}

void TSpinner::Hold(int direction) {
    heldDirection = direction;
    if (direction != 0) hasRepeated = false;
    heldFor = progressValue = 0;
}

void TSpinner::Update() {
    Component::Update();
    UpdateButtons();
    if (heldDirection == 0) return;
    float speed = float(acc) * heldFor; // in steps per second
    progressValue += float(heldDirection) * speed * Time::unscaledDelta;
    heldFor += Time::unscaledDelta;
    // The cast drops the fraction in both directions: -2.6 applies -2 and keeps -0.6. Steps due
    // before LongestTap are kept as well: with acc 100, about 50 * 0.25 * 0.25 = 3 are applied
    // together.
    int steps = int(progressValue);
    if (heldFor < LongestTap || steps == 0) return;
    progressValue -= float(steps);
    hasRepeated = true;
    UpdateValue(number + steps);
}
