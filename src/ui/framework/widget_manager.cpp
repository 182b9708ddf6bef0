#include "ui/framework/widget_manager.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/layer_panel.h"
#include "scripting/script_component.h"
#include "stand_ins/stand_ins.h"
#include "ui/framework/backscreen_widget.h"
#include "ui/framework/network_alert_widget.h"
#include "ui/framework/widget_base_ex.h"
#include "ui/framework/widget_position.h"
#include <cmath>

COMPONENT(WidgetPosition, Component, (panel, anchor, offset))

void WidgetManager::Start() {
    if (!overlay.object) overlay = {Instantiate(LoadTemplate("UI Root (Overlay)")), {}};
    if (!normal.object) normal = {Instantiate(LoadTemplate("UI Root")), {}};
    widgetReady = true;
    Show(NetworkAlertWidget::Id);
}

void WidgetManager::UnloadGame() {
    if (widgetReady) HideUIWait();
    for (auto* root : {&normal, &overlay})
        for (auto& [id, widget] : std::exchange(root->widgets, {})) DestroyNow(widget);
    widgetReady = false;
}

// Where the anchor sits at a screen edge, the offset points into the screen, whatever its sign.
static Vec3 Inward(WidgetAnchor anchor, Vec3 offset) {
    if (anchor == WidgetAnchor::None) return offset;
    int column = int(anchor) % 3, row = int(anchor) / 3;
    return {column == 1 ? offset.x : std::abs(offset.x) * float(1 - column),
        row == 1 ? offset.y : std::abs(offset.y) * float(row - 1), 0};
}

Ptr<SceneObject> WidgetManager::Spawn(const std::string& name) {
    auto from = LoadTemplate(name);
    if (!from) {
        LogException("Cannot found", name.c_str());
        return nullptr;
    }
    auto widget = Instantiate(from);
    auto place = widget->Get<WidgetPosition>();
    if (!place) {
        LogException("Attach WigetPosition component in", name.c_str());
        DestroyNow(widget);
        return nullptr;
    }
    auto anchor = place->anchor == WidgetAnchor::None ? WidgetAnchor::Center : place->anchor;
    auto at = RootOf(widget->layer).object->Find("Panel (" + Name(place->panel) + ")/Anchor (" + Name(anchor) + ")");
    if (!at) {
        DestroyNow(widget);
        return nullptr;
    }
    widget->SetParent(at);
    widget->position = Inward(place->anchor, place->offset);
    return widget;
}

Ptr<SceneObject> WidgetManager::Create(const std::string& id, const std::string& templateName) {
    if (!widgetReady) return nullptr;
    auto widget = Spawn(templateName);
    if (!widget) return nullptr;
    widget->SetActive(true);
    if (auto w = widget->Get<WidgetBase>()) w->ID = id;
    return RootOf(widget->layer).widgets[id] = widget;
}

template<class T> Ptr<T> WidgetManager::GetOrCreate(const std::string& id, const std::string& templateName) {
    if (auto w = Get<T>(id)) return w;
    if (auto o = Create(id, templateName)) return o->Get<T>();
    LogException(id.c_str(), "widget cannot created.");
    return nullptr;
}

Ptr<WidgetBase> WidgetManager::Show(const std::string& id, const std::string& templateName, Initializer init) {
    auto widget = GetOrCreate<WidgetBase>(id, templateName);
    if (!widget) return nullptr;
    Call(init, widget);
    widget->Show();
    return widget;
}

Ptr<WidgetBaseEx> WidgetManager::ShowAt(
    const std::string& id, Ptr<SceneObject> target, Action<Ptr<WidgetBaseEx>> init) {
    auto widget = GetOrCreate<WidgetBaseEx>(id, id);
    if (!widget) return nullptr;
    Call(init, widget);
    widget->Expand(target);
    return widget;
}

void WidgetManager::Hide(const std::string& id) {
    if (auto widget = Get<WidgetBase>(id)) widget->Hide();
    if (uiWaitWidgetID == id) HideUIWait();
}

Ptr<SceneObject> WidgetManager::Find(const std::string& id) const {
    for (auto* root : {&normal, &overlay})
        if (auto o = At(root->widgets, id)) return o;
    return nullptr;
}

bool WidgetManager::IsActive(const std::string& id) const {
    auto o = Find(id);
    return o && o->ActiveSelf();
}

void WidgetManager::Destroy(Ptr<SceneObject> widget) {
    if (!widget) return;
    if (auto w = widget->Get<WidgetBase>()) {
        w->autoDestruct = true;
        return w->Hide();
    }
    widget->SetActive(false);
    ::Destroy(widget);
}

void WidgetManager::Destroy(const std::string& id) {
    auto widget = Find(id);
    for (auto* root : {&normal, &overlay})
        if (At(root->widgets, id) == widget) root->widgets.erase(id);
    Destroy(widget);
}

Ptr<SceneObject> WidgetManager::Release(const std::string& id, Ptr<SceneObject> widget) {
    for (auto* root : {&normal, &overlay})
        if (auto it = root->widgets.find(id); it != root->widgets.end() && it->second == widget) {
            widget->name.clear();
            root->widgets.erase(it);
            return widget;
        }
    return nullptr;
}

void WidgetManager::CallScript(const std::string& id, const std::string& func, const ScriptArgs& args) {
    if (auto widget = Get<WidgetBase>(id)) widget->CallScript(func, args);
}

static std::string BackscreenId(Ptr<LayerPanel> panel, bool overlay) {
    return (overlay ? "BackscreenOverlay-" : "Backscreen-") + std::to_string(panel->depth - 1);
}

void WidgetManager::ShowBackscreen(Ptr<LayerPanel> panel, Ref<GOAction<>> onTouch, bool dimBackground, bool overlay) {
    auto screen =
        As<BackscreenWidget>(Show(BackscreenId(panel, overlay), overlay ? "BackscreenOverlay" : "Backscreen"));
    screen->onTouch = onTouch;
    screen->dimBackground = dimBackground;
    screen->widgetPanel = panel;
}

void WidgetManager::HideBackscreen(Ptr<LayerPanel> panel, bool overlay) { Hide(BackscreenId(panel, overlay)); }

void WidgetManager::ShowUIWait(const std::string& id) {
    uiWaitWidgetID = id;
    TryWith<NetworkAlertWidget>([](auto w) { ++w->waits; });
}

void WidgetManager::HideUIWait() {
    uiWaitWidgetID.clear();
    TryWith<NetworkAlertWidget>([](auto w) { w->waits = 0; });
}

void WidgetManager::Alert(AlertType, const std::string& stringID) { Told->Add("alert " + stringID); }

void WidgetManager::AlertWithString(AlertType, const std::string& message) { Told->Add("alert " + message); }
