/*
 * Chooses one of three looks for the label from the state of the button's touch box and the
 * touches on it. The events lead to SetState, which copies a look to the label only if the state
 * differs from the last one. A style or font size changed in between therefore stays unseen until
 * the next change of state.
 */
#include "ui/framework/buttons/t_button_text.h"
#include "engine/object/component_type.h"
#include "engine/ui/stretch.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"

namespace {
using Look = TButtonText::TextEffect;
}
FIELDS(Look, color, effectStyle, effectColor, effectDistance, applyGradient, gradientTop, gradientBottom)
COMPONENT(TButtonText, Component, (target, normal, pressed, disabled, fontSize, anchorToButton, applyPreset),
    (OnHover, OnPress))

static TButtonText::TextEffect Outlined(uint32_t rgb) {
    TButtonText::TextEffect look;
    look.effectStyle = gfx::TextEffect::Outline8;
    look.effectColor = Color::Of(rgb);
    return look;
}

// PresetPressed copies PresetNormal and so has to come after it: these constants are initialised
// in the order of their definitions.
const TButtonText::TextEffect TButtonText::PresetNormal = Outlined(0x4D2D00), TButtonText::PresetPressed = PresetNormal,
                              TButtonText::PresetDisabled = Outlined(0x525252);

void TButtonText::Awake() {
    Component::Awake();
    if (!target) target = Get<TextLabel>();
    if (applyPreset) {
        fontSize = PresetFontSize;
        normal = PresetNormal;
        pressed = PresetPressed;
        disabled = PresetDisabled;
    }
    if (anchorToButton && target && target->object != object) target->GetOrAdd<Stretch>()->target = object;
}

void TButtonText::Start() {
    Component::Start();
    SetState(IsButtonEnabled() ? Normal : Disabled);
}

void TButtonText::OnEnable() {
    Component::OnEnable();
    // A finger may already be on the button when it is enabled. The label then looks pressed from
    // the start.
    bool held = UITouches->FindTouchOn(object) != nullptr;
    SetState(!IsButtonEnabled() ? Disabled : held ? Pressed : Normal);
}

void TButtonText::OnDisable() {
    Component::OnDisable();
    SetState(Normal);
}

// Without a touch box, the button counts as disabled, so hovering and pressing don't change the
// label.
bool TButtonText::IsButtonEnabled() const {
    auto box = Get<TouchBox>();
    return Enabled() && box && box->Enabled();
}

void TButtonText::SetButtonEnabled(bool on) {
    auto box = Get<TouchBox>();
    // Without a touch box, there is nothing else to switch, so the component itself is enabled or
    // disabled.
    if (!box) return SetEnabled(on);
    box->SetEnabled(on);
    SetState(on ? Normal : Disabled);
}

void TButtonText::OnHover(bool) {
    if (IsButtonEnabled()) SetState(Normal);
}

void TButtonText::OnPress(bool down) {
    if (IsButtonEnabled()) SetState(down ? Pressed : Normal);
}

void TButtonText::SetState(State state) {
    // The state is stored even if there is no label. A label set later gets its look at the next
    // change of state.
    if (std::exchange(currentState, state) == state || !target) return;
    Show(state == Disabled ? disabled : state == Pressed ? pressed : normal);
}

void TButtonText::Show(const TextEffect& look) {
    target->fontSize = fontSize;
    target->color = look.color;
    target->effect = look.effectStyle;
    target->effectColor = look.effectColor;
    target->effectDistance = look.effectDistance;
    target->gradient = look.applyGradient;
    target->gradientTop = look.gradientTop;
    target->gradientBottom = look.gradientBottom;
}
