#include "ui/framework/widget_base.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "scripting/script_component.h"
#include "ui/framework/widget_manager.h"

COMPONENT(WidgetBase, Component, (autoDestruct, ID))

void WidgetBase::Show() {
    if (widgetAction == WidgetAction::Show || widgetAction == WidgetAction::Active) return;
    if (widgetAction == WidgetAction::PendingHide) {
        isBusy = false;
        FinishHide(true);
    }
    widgetAction = WidgetAction::Show;
}

void WidgetBase::Hide() {
    if (isBusy)
        widgetAction = WidgetAction::PendingHide;
    else if (!object->ActiveSelf())
        ForceHide();
    else
        widgetAction = WidgetAction::Hide;
}

void WidgetBase::Update() {
    if (widgetAction != WidgetAction::None && widgetAction != WidgetAction::Active) DoWidgetAction();
}

void WidgetBase::DoWidgetAction() {
    if (widgetAction == WidgetAction::Show) {
        object->SetActive(true);
        OnUpdateView();
        Raise(WidgetMoment::OnUpdateView);
        OnShow();
        Raise(WidgetMoment::OnShow);
        widgetAction = WidgetAction::Active;
    } else if (widgetAction == WidgetAction::Hide) {
        if (OnHide()) return ForceHide();
        isBusy = true;
        widgetAction = WidgetAction::PendingHide;
    }
}

void WidgetBase::FinishHide(bool staysActive) {
    widgetAction = WidgetAction::None;
    Raise(WidgetMoment::OnHide);
    object->SetActive(staysActive);
    if (staysActive || !autoDestruct) return;
    ReleaseID();
    Destroy(object);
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
    return result.IsNull() ? otherwise : result.Truth();
}
