/*
 * Turns presses, hovering and clicks into a tint of a target widget and a callback. Presses,
 * hovering and a disabled start go through Show, which holds the current state and replaces a
 * running colour tween. While a click's callback runs, the button is kept in a per-game record
 * that Current() reads.
 */
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"

COMPONENT(PushButton, Component, (onClick, tweenTarget, hoverTint, pressedTint, disabledTint, duration),
    (OnClick, OnPress, OnHover))
COMPONENT(TouchEvents, Component,
    (onClick, onDoubleClick, onPress, onRelease, onDragStart, onDrag, onDragEnd, onDragOver, onDragOut, onDrop,
        onHoverOver, onHoverOut, onSelect, onDeselect),
    (OnClick, OnDoubleClick, OnPress, OnDragStart, OnDrag, OnDragEnd, OnDragOver, OnDragOut, OnDrop, OnHover, OnSelect))

namespace {
struct Running final : Obj {
    Ptr<PushButton> button;
};
PerGame<Running> running;
}

Ptr<PushButton> PushButton::Current() { return running->button; }

void PushButton::Awake() {
    object->GetOrAdd<TouchBox>();
    target_ = tweenTarget ? tweenTarget->Get<Element>() : Get<Element>();
    if (!Enabled()) Show(DisabledState, true);
}

void PushButton::OnClick() {
    if (!On() || !onClick) return; // text fields call this on Enter, even if the button is hidden
    // A callback can click another button. Restoring the previous one instead of null keeps
    // Current() right for the rest of the outer callback.
    auto before = std::exchange(running->button, Ptr(this));
    Guard("click", [&] { onClick(); });
    running->button = before;
}

void PushButton::OnPress(bool down) {
    if (On()) Show(down ? PressedState : NormalState, false);
}

// While a finger is on the button, hovering leaves the pressed tint alone.
void PushButton::OnHover(bool over) {
    if (On() && !UITouches->FindTouchOn(object)) Show(over ? HoverState : NormalState, false);
}

void PushButton::Show(State state, bool atOnce) {
    if (!target_ || state == state_) return;
    // Reads the normal colour again, because other code may have changed it.
    if (state_ == NormalState && !Tween::IsRunning(changing_)) normal_ = target_->color;
    state_ = state;
    // Indexed by State, so the order must match. The tints multiply normal_, not the colour on
    // screen, so that quick changes don't accumulate.
    const Color tints[] = {{}, hoverTint, pressedTint, disabledTint};
    Color to = normal_ * tints[state];
    target_->gray = state == DisabledState ? 1 : 0;
    Tween::Cancel(changing_);
    if (atOnce || duration <= 0)
        target_->color = to;
    else
        changing_ = Tween::Tint(target_->object, to, duration);
}

void TouchEvents::Awake() { object->GetOrAdd<TouchBox>(); }
