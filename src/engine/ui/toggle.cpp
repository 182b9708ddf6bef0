/*
 * Holds an on/off value, shows it with a mark object and switches off the rest of its group. A
 * click goes through Set, which updates the mark, the group and then the listeners. The toggles
 * find each other in a shared list that they join in Awake and leave in OnDestroy.
 */
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"

COMPONENT(Toggle, Component, (value, group, mark, onChange), (OnClick))

namespace {
struct Toggles final : Obj {
    std::vector<Ptr<Toggle>> all;
};
PerGame<Toggles> toggles;
}

void Toggle::Awake() {
    object->GetOrAdd<TouchBox>();
    toggles->all.push_back(this);
    Show();
}

void Toggle::OnDestroy() { std::erase(toggles->all, Ptr(this)); }

void Toggle::Show() {
    shown_ = value;
    if (mark) mark->SetActive(value);
}

// Catches a direct assignment to value. It updates the mark, but neither the group nor onChange.
void Toggle::AfterUpdate() {
    if (shown_ != value) Show();
}

void Toggle::Set(bool on) {
    if (on == value) return;
    value = on;
    Show();
    // The handlers of the others run before this one's. The loop uses a copy, because a handler
    // may create or destroy toggles.
    if (on && group > 0)
        for (auto& other : std::vector(toggles->all))
            if (other && other.get() != this && other->group == group) other->Set(false);
    Call(onChange);
}

void Toggle::OnClick() {
    // In a group, a toggle that is on can't be clicked off.
    if (!Enabled() || (value && group > 0)) return;
    UITouches->IgnoreSecondTap(object);
    Set(!value);
}
