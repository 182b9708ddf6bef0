#include "ui/framework/widget_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "engine/ui/drag_item.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "features/rewards/magnets/magnet.h"
#include "platform/eventlog/event_log_manager.h"
#include "ui/framework/hud_setup.h"
#include "ui/framework/overlays/backscreen.h"
#include "ui/framework/overlays/network_alert_widget.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/script/script_manager.h"
#include <cmath>

COMPONENT(HUDSetup, Component, (uiRoot, uiRootOverlay))
COMPONENT(WidgetPosition, Component, (panel, anchor, offset))

// ---- the roots
static constexpr char uiRootTag[] = "UIRoot";

// Creates the root from the template that the scene's HUDSetup names, otherwise from the template called `name`.
static Ptr<UIRoot> MakeRoot(const char* name, Ref<Template> HUDSetup::* wanted) {
    auto from = LoadTemplate(name);
    for (auto& sceneMain : Scene::ObjectsWithTag("SceneMain"))
        if (auto setup = sceneMain->Get<HUDSetup>(); setup && (*setup).*wanted) from = (*setup).*wanted;
    auto root = Instantiate(from);
    root->name = name;
    return root->Get<UIRoot>();
}

// Returns the root that the scene contains. If there is none, creates one.
static Ptr<UIRoot> RootOfScene() {
    Ptr<UIRoot> root;
    for (auto& object : Scene::ObjectsWithTag(uiRootTag))
        if (object->ActiveSelf() && object->layer != LayerDef::guiOverlay) root = object->Get<UIRoot>();
    return root ? root : MakeRoot("UI Root", &HUDSetup::uiRoot);
}

void WidgetManager::Start() {
    if (!overlay.uiRoot) {
        overlay = {MakeRoot("UI Root (Overlay)", &HUDSetup::uiRootOverlay), {}};
        Scene::KeepThroughLoads(overlay.uiRoot->object);
    }
    // The previous root was destroyed with its scene, and so were its widgets.
    if (!normal.uiRoot) normal = {RootOfScene(), {}};
    normal.uiRoot->object->SetWorldPosition({0, 1000, 0});
    overlay.uiRoot->object->SetWorldPosition({0, 2000, 0});
    widgetReady = true;
    sceneFXState = SceneFXState::Idle;
    Show(NetworkAlertWidget::Id);
}

WidgetManager::UIRootData& WidgetManager::RootOf(int layer) { return layer == LayerDef::guiOverlay ? overlay : normal; }

Ptr<SceneObject> WidgetManager::GetUIDragRoot() const {
    auto root = normal.uiRoot ? normal.uiRoot->object->GetInChildren<DragRoot>() : nullptr;
    return root ? root->object : nullptr;
}

void WidgetManager::UnloadGame() {
    if (widgetReady) HideUIWait();
    // Unloading cancels all tweens. A message that is still opening or closing would then stay on the screen forever.
    if (lastSysMessage) lastSysMessage->FinishExpansion();
    if (lastSysMessage && lastSysMessage->State() == WidgetBaseEx::ShrinkProgress) DestroyNow(lastSysMessage->object);
    for (auto* root : {&normal, &overlay})
        for (auto& [id, widget] : std::exchange(root->widgets, {})) DestroyNow(widget);
    if (GameManager->IsTownScene())
        for (int layer : {LayerDef::gui, LayerDef::guiOverlay}) DestroyChildren(layer);
    widgetReady = false;
}

// Destroys the widgets of a root that aren't registered. Those of the overlay are only destroyed at the end of the
// frame, because one of them may be the button that the player has pressed to leave the game.
void WidgetManager::DestroyChildren(int layer) {
    auto empty = [layer](Ptr<SceneObject> parent) {
        if (!parent) return;
        if (layer == LayerDef::gui)
            while (!parent->Children().empty()) DestroyNow(Ptr<SceneObject>(parent->Children().back()));
        else
            for (auto& child : parent->Children()) ::Destroy(Ptr<SceneObject>(child));
    };
    for (auto panel : {PanelType::Forefront, PanelType::Front, PanelType::Back, PanelType::Surface})
        for (int anchor = 0; anchor < int(WidgetAnchor::None); ++anchor)
            empty(GetAnchor(layer, panel, WidgetAnchor(anchor)));
    if (layer == LayerDef::gui) empty(GetUIDragRoot());
}

// ---- the screen
Ptr<Camera> WidgetManager::GetCamera() const {
    return normal.uiRoot ? normal.uiRoot->object->GetInChildren<Camera>() : nullptr;
}

int WidgetManager::GetWidth() const { return normal.uiRoot->WidthInUnits(); }

int WidgetManager::GetHeight() const { return normal.uiRoot->HeightInUnits(); }

gfx::Rect WidgetManager::GetSafeRect(Vec2 widgetSize) const {
    float width = float(GetWidth()), height = float(GetHeight());
    float bottom = IsActive("Dialog Widget") ? 180 : 0; // the height of the dialog box
    return {(widgetSize.x - width) / 2, (widgetSize.y - height) / 2 + bottom, width - widgetSize.x,
        height - widgetSize.y - bottom};
}

// ---- placing
Ptr<SceneObject> WidgetManager::GetAnchor(int layer, PanelType panel, WidgetAnchor anchor) {
    auto root = RootOf(layer).uiRoot;
    if (anchor == WidgetAnchor::None) anchor = WidgetAnchor::Center;
    return root ? root->object->Find("Panel (" + Name(panel) + ")/Anchor (" + Name(anchor) + ")") : nullptr;
}

// On an anchor at a screen edge, the offset always points into the screen, regardless of its sign.
static Vec3 OffsetIntoScreen(WidgetAnchor anchor, Vec2 offset) {
    if (anchor == WidgetAnchor::None) return {offset.x, offset.y, 0};
    int column = int(anchor) % 3, row = int(anchor) / 3;
    return {column == 1 ? offset.x : std::abs(offset.x) * float(1 - column),
        row == 1 ? offset.y : std::abs(offset.y) * float(row - 1), 0};
}

Ptr<SceneObject> WidgetManager::Attach(Ptr<SceneObject> widget, PanelType panel, WidgetAnchor anchor, Vec2 offset) {
    auto at = GetAnchor(widget->layer, panel, anchor);
    if (!at) return nullptr;
    widget->SetParent(at);
    widget->position = OffsetIntoScreen(anchor, offset);
    widget->scale = {1, 1, 1};
    return widget;
}

void WidgetManager::MoveBetweenPanels(Ptr<SceneObject> widget, PanelType newPanel, WidgetAnchor newAnchor) {
    auto at = GetAnchor(widget->layer, newPanel, newAnchor);
    if (!at) return;
    widget->SetParentInPlace(at);
    if (auto place = widget->Get<WidgetPosition>()) {
        place->panel = newPanel;
        place->anchor = newAnchor;
    }
}

// ---- widgets
Ref<Template> WidgetManager::GetTemplate(const std::string& templateName) {
    auto found = LoadTemplate(templateName);
    if (!found) Log::Error("Cannot found: " + templateName);
    return found;
}

Ptr<SceneObject> WidgetManager::Spawn(const std::string& templateName) {
    auto from = GetTemplate(templateName);
    if (!from) return nullptr;
    ScriptManager::Call("GetPrefab", {templateName, from});
    auto widget = Instantiate(from);
    ScriptManager::Call("SpawnWidget", {templateName, widget});
    auto place = widget->Get<WidgetPosition>();
    if (place && Attach(widget, place->panel, place->anchor, place->offset)) return widget;
    Log::Error((place ? "The screen has no anchor for " : "Attach WigetPosition component in ") + templateName);
    DestroyNow(widget);
    return nullptr;
}

Ptr<SceneObject> WidgetManager::Create(const std::string& id, const std::string& templateName) {
    if (!widgetReady) return nullptr;
    auto widget = Spawn(templateName);
    if (!widget) return nullptr;
    widget->SetActive(true);
    if (auto w = widget->Get<WidgetBase>()) w->SetWidgetID(id);
    return RootOf(widget->layer).widgets[id] = widget;
}

// Destroys a popup immediately if it is closing and would then be destroyed anyway. It must not be reused, because it
// was set up for something else, and may still be waiting for a response.
static void EndShrinking(Ptr<WidgetBaseEx> popup) {
    if (popup && popup->autoDestruct && popup->State() == WidgetBaseEx::ShrinkProgress) popup->ForceHide();
}

template<class T> Ptr<T> WidgetManager::GetOrCreate(const std::string& id, const std::string& templateName) {
    EndShrinking(Get<WidgetBaseEx>(id));
    if (auto w = Get<T>(id)) return w;
    if (auto o = Create(id, templateName)) return o->Get<T>();
    Log::Warning(id + " widget cannot created.");
    return nullptr;
}

Ptr<WidgetBase> WidgetManager::Show(const std::string& id, const std::string& templateName, Initializer init) {
    auto widget = GetOrCreate<WidgetBase>(id, templateName);
    if (!widget) return nullptr;
    Call(init, widget);
    widget->Show();
    EventLogManager::Instance().SetSceneData(EventKeys::WidgetID, id);
    return widget;
}

Ptr<WidgetBaseEx> WidgetManager::Show(const std::string& id, Ptr<SceneObject> target, Action<Ptr<WidgetBaseEx>> init) {
    auto widget = GetOrCreate<WidgetBaseEx>(id, id);
    if (!widget) return nullptr;
    Call(init, widget);
    widget->Expand(target);
    return widget;
}

void WidgetManager::Hide(const std::string& id) {
    if (auto widget = Get<WidgetBase>(id)) {
        widget->Hide();
        EventLogManager::Instance().SetSceneData(EventKeys::LastWidgetID, id);
    }
    if (uiWaitWidgetID == id) HideUIWait();
}

Ptr<SceneObject> WidgetManager::Find(const std::string& id) const {
    for (auto* root : {&normal, &overlay})
        if (auto o = At(root->widgets, id)) return o;
    return nullptr;
}

std::vector<Ptr<SceneObject>> WidgetManager::ToEnumerable() const {
    std::vector<Ptr<SceneObject>> all;
    for (auto* root : {&normal, &overlay})
        for (auto& [id, widget] : root->widgets)
            if (widget) all.push_back(widget);
    return all;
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
    Release(id, widget);
    Destroy(widget);
}

Ptr<SceneObject> WidgetManager::Release(const std::string& id, Ptr<SceneObject> widget) {
    for (auto* root : {&normal, &overlay})
        if (auto it = root->widgets.find(id); it != root->widgets.end() && it->second == widget) {
            root->widgets.erase(it);
            if (widget) widget->name.clear(); // so that it can't be found while it is closing
            if (uiWaitWidgetID == id) HideUIWait();
            return widget;
        }
    return nullptr;
}

void WidgetManager::CallScript(const std::string& id, const std::string& func, const ScriptArgs& args) {
    if (auto widget = Get<WidgetBase>(id)) widget->CallScript(func, args);
}

// ---- backscreens, and the wait for a response
// Each root has its own backscreen template, and each panel depth its own backscreen.
void WidgetManager::ShowBackscreen(Ptr<LayerPanel> panel, Action<> onTouch, bool dimBackground) {
    HideBackscreen(panel);
    std::string templateName = panel->object->layer == LayerDef::guiOverlay ? "BackscreenOverlay" : "Backscreen";
    std::string id = templateName + "-" + std::to_string(panel->depth - 1);
    auto screen = GetOrCreate<Backscreen>(id, templateName);
    if (!screen) return;
    screen->object->name = id;
    screen->ShowFor(panel, std::move(onTouch), dimBackground);
    if (dimBackground) Magnet::SendAllBehind(*panel);
}

// Doesn't look up the backscreen by its ID, because the panel's depth may have changed since.
void WidgetManager::HideBackscreen(Ptr<LayerPanel> panel) {
    for (auto& widget : ToEnumerable())
        if (auto screen = widget->Get<Backscreen>()) screen->HideFor(panel);
}

void WidgetManager::ShowUIWait(const std::string& id) {
    uiWaitWidgetID = id;
    TryWith<NetworkAlertWidget>([](auto w) { w->ShowUIWait(); });
}

void WidgetManager::HideUIWait() {
    uiWaitWidgetID.clear();
    TryWith<NetworkAlertWidget>([](auto w) { w->HideUIWait(); });
}
