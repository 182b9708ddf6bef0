#include "engine/object/component_type.h"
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
    if (target_) normal_ = target_->color;
    if (!Enabled()) Show(DisabledState, true);
}

void PushButton::OnClick() {
    if (!Enabled() || !onClick) return;
    auto before = std::exchange(running->button, Ptr(this));
    Guard("click", [&] { onClick(); });
    running->button = before;
}

void PushButton::OnPress(bool down) {
    if (On()) Show(down ? PressedState : NormalState, false);
}

void PushButton::OnHover(bool over) {
    if (On() && !UITouches->On(object)) Show(over ? HoverState : NormalState, false);
}

void PushButton::Show(State state, bool atOnce) {
    if (!target_) return;
    Color tint = state == PressedState    ? pressedTint
                 : state == DisabledState ? disabledTint
                 : state == HoverState    ? hoverTint
                                          : Color();
    target_->gray = state == DisabledState ? 1 : 0;
    from_ = target_->color;
    to_ = normal_ * tint;
    at_ = atOnce || duration <= 0 ? 1 : 0;
    if (at_ == 1) target_->color = to_;
}

void PushButton::Update() {
    if (at_ >= 1 || !target_) return;
    at_ = std::min(1.f, at_ + Time::delta / duration);
    target_->color = Lerp(from_, to_, at_);
}

void TouchEvents::Awake() { object->GetOrAdd<TouchBox>(); }
