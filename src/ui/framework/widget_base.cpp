/*
 * Carries out a widget's showing and hiding as requests. Show and Hide mostly just record a
 * WidgetAction, and DoWidgetAction performs it from Update: it runs the guarded hook and notifies
 * listeners and the script. ForceHide ends the cycle and, with autoDestruct, unregisters and
 * destroys the widget.
 */
#include "ui/framework/widget_base.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "state/lockable_base.h"
#include "ui/framework/script/script_component.h"
#include "ui/framework/widget_manager.h"

COMPONENT(WidgetBase, Component, (autoDestruct, ID))

WidgetBase::WidgetBase() : requests(New<LockableBase>()) {}

void WidgetBase::Show() {
    if (widgetAction == WidgetAction::Show || widgetAction == WidgetAction::Active) return;
    // Finishes a closing animation that is still running, so listeners get OnHide before the next
    // OnShow. Passing true keeps the object from being destroyed.
    if (widgetAction == WidgetAction::PendingHide) ForceHide(true);
    widgetAction = WidgetAction::Show;
    if (!object->Active()) After(0, [SELF] { DoWidgetAction(); }); // an inactive object gets no Update
}

void WidgetBase::Hide() {
    if (widgetAction == WidgetAction::PendingHide) return;
    // An object that is switched off gets no Update to carry out the request, so it is hidden
    // immediately.
    if (object->ActiveSelf())
        widgetAction = WidgetAction::Hide;
    else
        ForceHide();
}

void WidgetBase::Update() {
    Component::Update();
    DoWidgetAction();
}

void WidgetBase::DoWidgetAction() {
    if (widgetAction == WidgetAction::Show) {
        widgetAction = WidgetAction::Active;
        object->SetActive(true);
        RunGuarded("OnUpdateView", [&] { OnUpdateView(); });
        RaiseUpdateView();
        RunGuarded("OnShow", [&] { OnShow(); });
        RaiseShow();
    } else if (widgetAction == WidgetAction::Hide) {
        // Set before the hook, so that another Hide during the hook or the closing animation
        // returns early.
        widgetAction = WidgetAction::PendingHide;
        // Stays true if OnHide throws, so a failing hook can't keep the widget open.
        bool atOnce = true;
        RunGuarded("OnHide", [&] { atOnce = OnHide(); });
        if (atOnce) ForceHide();
    }
}

void WidgetBase::ForceHide(bool active) {
    widgetAction = WidgetAction::None;
    RaiseHide();
    object->SetActive(active);
    if (active || !autoDestruct) return;
    ReleaseID();
    Destroy(object);
}

void WidgetBase::HideAfter(float sec) {
    // Each call replaces the earlier timer; 0 only cancels it.
    Tween::Cancel(hideTimerID);
    if (sec > 0) hideTimerID = Tween::After(object, sec, [SELF] { Hide(); });
}

void WidgetBase::ReleaseID() {
    if (!ID.empty()) WidgetManager::Instance().Release(ID, object);
}

void WidgetBase::Raise(WidgetMoment e) {
    events.OnNext(e);
    CallScript(Name(e));
}

ScriptValue WidgetBase::CallScript(const std::string& func, const ScriptArgs& args) {
    return scriptComponent ? scriptComponent->Call(func, args) : ScriptValue();
}

bool WidgetBase::CheckScript(const std::string& func, bool otherwise, const ScriptArgs& args) {
    auto result = CallScript(func, args);
    // Only null falls back to `otherwise`; a script that returns false gets false.
    return result.IsNull() ? otherwise : result.IsTruthy();
}
