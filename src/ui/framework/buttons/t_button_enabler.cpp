/*
 * Combines `enableButton` with the conditions, then switches the button's touch boxes and colours
 * the effect targets accordingly. Update does this when `enableButton` has changed and, while it
 * is true, again about every half second, because the conditions may have changed. In Apply,
 * UpdateButtons has to come before UpdateStyle: it collects the widgets that UpdateStyle must
 * leave alone.
 */
#include "ui/framework/buttons/t_button_enabler.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "engine/ui/controls.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/touch_box.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "ui/framework/buttons/t_button_text.h"

FIELDS(EnablerParam, cond, enableOnPassed)
COMPONENT(TButtonEnabler, Component, (target, effectTargets, applyToChildren, enableButton, parameters))
COMPONENT(TButtonEnablerParam, Component, (Parameters))

void TButtonEnabler::Start() {
    Component::Start();
    if (!target) target = object;
    // This is a copy, so later changes to the other component's conditions don't reach the
    // enabler.
    if (auto param = Get<TButtonEnablerParam>()) parameters = param->Parameters;
}

void TButtonEnabler::Update() {
    Component::Update();
    if (!target) return;
    // Before the first update, `isEnabled` has no value, which differs from both true and false,
    // so the button's state is applied at once.
    if (std::exchange(isEnabled, enableButton) != enableButton)
        Apply(enableButton && TryCanEnabled().value_or(true));
    else if (enableButton && lastUpdateTime + Seconds(0.5) < LocalClock::Now()) {
        lastUpdateTime = LocalClock::Now();
        Apply(TryCanEnabled().value_or(true));
    }
}

// A condition that yields no value counts as false. With the rules [A, false] and [empty, true],
// the button is disabled while A is true and enabled otherwise.
std::optional<bool> TButtonEnabler::TryCanEnabled() const {
    for (auto& p : parameters)
        if (p.cond.empty() || DataManager::Instance().Blackboard->GetBoolFromExpr(p.cond).value_or(false))
            return p.enableOnPassed;
    return {};
}

// Calls `f` with `o` and all its descendants, except for inactive ones.
template<class F> static void ForEachActive(Ptr<SceneObject> o, F f) {
    if (!o->Active()) return;
    f(o);
    for (size_t i = 0; i < o->Children().size(); ++i) ForEachActive(o->Children()[i], f);
}

void TButtonEnabler::Apply(bool on) {
    UpdateButtons(on);
    UpdateStyle(on);
}

void TButtonEnabler::UpdateStyle(bool on) {
    for (auto& effect : effectTargets) {
        if (!effect) continue;
        if (applyToChildren)
            ForEachActive(effect, [&](Ptr<SceneObject> o) { GreyOutUnless(o, on); });
        else
            GreyOutUnless(effect, on);
    }
}

void TButtonEnabler::GreyOutUnless(Ptr<SceneObject> o, bool on) const {
    auto widget = o->Get<Element>();
    if (widget && !preprocessed.contains(widget.get())) widget->gray = on ? 0 : 1;
}

void TButtonEnabler::UpdateButtons(bool on) {
    if (!target) return;
    preprocessed.clear();
    auto switchButton = [&](Ptr<SceneObject> o) {
        if (auto button = o->Get<PushButton>()) {
            button->SetEnabled(on);
            auto coloured = button->tweenTarget ? button->tweenTarget : o;
            preprocessed.insert(coloured->Get<Element>().get());
        }
        if (auto text = o->Get<TButtonText>()) {
            text->SetButtonEnabled(on);
            preprocessed.insert(text->target.get());
        }
    };
    // Done separately from the walk below, which skips inactive objects and so would miss an
    // inactive target.
    switchButton(target);
    ForEachActive(target, [&](Ptr<SceneObject> o) {
        if (applyToChildren && o != target) switchButton(o);
        auto box = o->Get<TouchBox>();
        if (box && !o->Get<DragRelay>()) box->SetEnabled(on); // a DragRelay must still scroll its list
    });
}
