#pragma once
#include "core/game/manager_base.h"
#include "core/resources/layer_def.h"
#include "foundation/go_action.h"
#include "ui/framework/widget_base.h"
#include <map>

class LayerPanel;
class WidgetBaseEx;

enum class AlertType { Info, Prohibition };
enum class SceneFXState { Idle, Play, Finish }; // of the curtain before a change of scene

// Creates, shows, hides and destroys every screen, popup and HUD piece. A widget is known by its id, mostly its template's name.
// Screens state their id (`static constexpr char Id[]`), so callers name the class alone:
//   WidgetManager::Instance().Show<NoteWidget>([=](auto screen) { screen->SetNote(note); });        data goes in before it shows
class WidgetManager final : public ManagerBase<WidgetManager> {
public:
    void Start() override;
    void UnloadGame() override;
    bool IsReady() const { return widgetReady; }

    using Initializer = Action<Ptr<WidgetBase>>;
    Ptr<WidgetBase> Show(const std::string& id, const std::string& templateName, Initializer init = nullptr);
    Ptr<WidgetBase> Show(const std::string& id, Initializer init = nullptr) { return Show(id, id, std::move(init)); }
    Ptr<WidgetBaseEx> ShowAt(const std::string& id, Ptr<SceneObject> target, Action<Ptr<WidgetBaseEx>> init = nullptr);
    void Hide(const std::string& id);
    Ptr<SceneObject> Create(const std::string& id, const std::string& templateName);
    Ptr<SceneObject> Spawn(const std::string& templateName); // in no registry
    Ptr<SceneObject> Find(const std::string& id) const;
    bool IsActive(const std::string& id) const;
    void Destroy(Ptr<SceneObject> widget);
    void Destroy(const std::string& id);
    Ptr<SceneObject> Release(const std::string& id, Ptr<SceneObject> widget); // null when another is registered
    void CallScript(const std::string& id, const std::string& func, const ScriptArgs& args = {});

    template<class T> Ptr<T> Get(const std::string& id = T::Id) const {
        auto o = Find(id);
        return o ? o->Get<T>() : nullptr;
    }
    template<class T> Ptr<T> Show(Action<Ptr<T>> init = nullptr) {
        return As<T>(Show(T::Id, [&](auto w) { Call(init, As<T>(w)); }));
    }
    template<class T, class F> void TryWith(F f) const { // only when it is open and its view stands
        auto w = Get<T>();
        if constexpr (requires { w->IsViewReady(); }) {
            if (w && w->IsViewReady()) f(w);
        } else if (w)
            f(w);
    }

    void ShowBackscreen(Ptr<LayerPanel> widgetPanel, Ref<GOAction<>> onTouch, bool dimBackground, bool overlay);
    void HideBackscreen(Ptr<LayerPanel> widgetPanel, bool overlay);
    Ptr<SceneObject> GetUIDragRoot() const { return nullptr; } // TODO what is being dragged
    void ShowUIWait(const std::string& id); // blocks input while a request of widget `id` is in flight
    void HideUIWait();
    void Alert(AlertType type, const std::string& stringID); // TODO the floating text
    void AlertWithString(AlertType type, const std::string& message);
    SceneFXState sceneFXState = SceneFXState::Idle;

private:
    struct UIRootData {
        Ptr<SceneObject> object;
        std::map<std::string, Ptr<SceneObject>> widgets;
    };
    UIRootData& RootOf(int layer) { return layer == LayerDef::guiOverlay ? overlay : normal; }
    template<class T> Ptr<T> GetOrCreate(const std::string& id, const std::string& templateName);

    UIRootData normal, overlay;
    bool widgetReady = false;
    std::string uiWaitWidgetID;
};
