#pragma once
#include "core/game/manager_base.h"
#include "engine/render/color.h"
#include "engine/render/rect.h"
#include "engine/ui/pivot.h"
#include "protocol/names.h"
#include "ui/framework/widget_base_ex.h"
#include "ui/framework/widget_position.h"
#include <map>

class BubbleWidget;
class Camera;
class LayerPanel;
class SystemMessageWidget;
class SystemResult;
class UIRoot;
struct Template;

enum class AlertMessageType { Info, Prohibition, Guidance };
enum class MessageType { Info, Warning, Maintenence, Error }; // of a message that waits for the player
enum class SceneFXState { Idle, Play, Finish };               // of the curtain before a change of scene

// Creates, shows, hides and destroys every screen, popup and HUD piece. Its id is mostly the name of its template.
// Screens state their id (`static constexpr char Id[]`), so callers name the class alone:
//   WidgetManager::Instance().Show<LetterWidget>([](auto letter) { letter->SetWriteMode(); });   data goes in before it shows
//   WidgetManager::Instance().TryWith<LetterWidget>([](auto letter) { letter->Hide(); });        only when it is open
class WidgetManager final : public ManagerBase<WidgetManager> {
public:
    void Start() override;
    void UnloadGame() override;
    bool IsReady() const { return widgetReady; }

    // ---- widgets
    // Show takes the widget of that id when there is one, and else makes it. It appears at the next frame; `init` runs at
    // once, so that its data is there before. Once closed it waits hidden for the next Show, or is destroyed if it has
    // `autoDestruct`: then Show makes a new one, also while the last is still on its way out. Null, with a line in the log,
    // when the template is missing, and before the UI is ready. Hide and Destroy pass over an id that is not there.
    using Initializer = Action<Ptr<WidgetBase>>;
    Ptr<WidgetBase> Show(const std::string& id, const std::string& templateName, Initializer init = nullptr);
    Ptr<WidgetBase> Show(const std::string& id, Initializer init = nullptr) { return Show(id, id, std::move(init)); }
    // Beside `target`, which the widget follows.
    Ptr<WidgetBaseEx> Show(const std::string& id, Ptr<SceneObject> target, Action<Ptr<WidgetBaseEx>> init = nullptr);
    void Hide(const std::string& id);
    Ptr<SceneObject> Create(const std::string& id, const std::string& templateName);
    Ptr<SceneObject> Spawn(const std::string& templateName); // in no registry: it goes by itself
    Ref<Template> GetTemplate(const std::string& templateName);
    Ptr<SceneObject> Find(const std::string& id) const;
    bool IsActive(const std::string& id) const;
    void Destroy(Ptr<SceneObject> widget);
    void Destroy(const std::string& id);
    Ptr<SceneObject> Release(const std::string& id, Ptr<SceneObject> widget); // null when another is registered
    void CallScript(const std::string& id, const std::string& func, const ScriptArgs& args = {});
    std::vector<Ptr<SceneObject>> ToEnumerable() const; // all that are registered, those of the overlay last

    Ptr<WidgetBase> GetWidget(const std::string& id) const { return Get<WidgetBase>(id); }
    Ptr<WidgetBase> ShowWidget(const std::string& id) { return Show(id); }
    void HideWidget(const std::string& id) { Hide(id); }
    Ptr<SceneObject> FindWidget(const std::string& id) const { return Find(id); }
    bool IsWidgetActive(const std::string& id) const { return IsActive(id); }
    void DestroyWidget(Ptr<SceneObject> widget) { Destroy(widget); }
    Ptr<SceneObject> ReleaseWidget(const std::string& id, Ptr<SceneObject> widget) { return Release(id, widget); }

    template<class T> Ptr<T> Get(const std::string& id = T::Id) const {
        auto o = Find(id);
        return o ? o->Get<T>() : nullptr;
    }
    template<class T> Ptr<T> Show(const std::string& id, Action<Ptr<T>> init = nullptr) {
        return As<T>(Show(id, [&](Ptr<WidgetBase> w) { Call(init, As<T>(w)); }));
    }
    template<class T> Ptr<T> Show(Action<Ptr<T>> init = nullptr) { return Show<T>(T::Id, std::move(init)); }
    template<class T> Ptr<T> Show(const std::string& id, Ptr<SceneObject> target, Action<Ptr<T>> init = nullptr) {
        return As<T>(Show(id, target, [&](Ptr<WidgetBaseEx> w) { Call(init, As<T>(w)); }));
    }
    template<class T> Ptr<T> Show(Ptr<SceneObject> target, Action<Ptr<T>> init = nullptr) {
        return Show<T>(T::Id, target, std::move(init));
    }
    // With the widget when it is open and its view stands. When there is none it is shown if `showInitializer` is given.
    template<class T>
    void TryWith(const std::string& id, Action<Ptr<T>> action, Action<Ptr<T>> showInitializer = nullptr) {
        if (auto widget = Get<T>(id)) {
            if constexpr (std::is_base_of_v<WidgetBaseEx, T>)
                widget->SafeCall(action);
            else
                Call(action, widget);
        } else if (showInitializer)
            showInitializer(As<T>(Show(id)));
    }
    template<class T> void TryWith(Action<Ptr<T>> action, Action<Ptr<T>> showInitializer = nullptr) {
        TryWith<T>(T::Id, std::move(action), std::move(showInitializer));
    }

    // ---- messages to the player
    void Alert(AlertMessageType type, const std::string& stringID); // the same one not twice in a second
    void Alert(Vec3 screenPosition, AlertMessageType type, const std::string& stringID);
    void AlertAt(Vec3 worldPosition, AlertMessageType type, const std::string& stringID); // of the town
    void AlertWithString(AlertMessageType type, const std::string& message) { AlertWithString({}, type, message); }
    void AlertWithString(Vec3 screenPosition, AlertMessageType type, const std::string& message);
    std::string lastWarningMessage; // id of the last alert's text

    // Waits for the player, with OK, or with Yes and No when there is something to cancel. `onOkay` also follows when a
    // message with OK alone is closed in another way. A text that is on the screen already only counts up.
    //   SysMessagePopup(MessageType::Error, text, [] { GameManager->Quit(); });
    struct Delays {
        float activateButton = 0, autoClose = 0; // seconds; 0: at once, and never
    };
    Ptr<SceneObject> SysMessagePopup(Ref<SystemResult> systemResult, MessageType type, const std::string& message,
        Action<> onOkay = nullptr, Action<> onCancel = nullptr, Delays delays = {0, 0});
    Ptr<SceneObject> SysMessagePopup(MessageType type, const std::string& message, Action<> onOkay = nullptr,
        Action<> onCancel = nullptr, Delays delays = {0, 0}) {
        return SysMessagePopup(nullptr, type, message, std::move(onOkay), std::move(onCancel), delays);
    }
    Ptr<SystemMessageWidget> lastSysMessage;

    // Sells what is missing of the goods; of a seed, at a price that the opener has set. `depth`: of the panel that opens it.
    Ptr<SceneObject> CrystalPayment(
        List<Ref<Orvo::MaterialItem>> items, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    Ptr<SceneObject> CrystalPayment(
        Ref<Orvo::MaterialItem> item, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    Ptr<SceneObject> CrystalPaymentForCrop(
        Ref<Orvo::MaterialItem> item, int crystalCosts, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    // Asks before any of them uses up the last seeds of a crop. Null when none does: then it is okay at once.
    Ptr<SceneObject> CropSeedConfirm(
        List<Ref<Orvo::MaterialItem>> items, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    // One at a time over each speaker.
    Ptr<BubbleWidget> SayBubble(Ptr<SceneObject> speaker, const std::string& message, Pivot pivot, Vec3 offset,
        float timeOut, Color tintColor, Action<> onShow = nullptr, Action<> onHide = nullptr);
    void ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend, bool isExistBackWidget);

    // ---- what lies behind and over them
    void ShowBackscreen(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground);
    void HideBackscreen(Ptr<LayerPanel> widgetPanel);
    void ShowOverlayBackscreen(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground) {
        ShowBackscreen(widgetPanel, std::move(onTouch), dimBackground); // the panel's layer tells the root
    }
    void HideOverlayBackscreen(Ptr<LayerPanel> widgetPanel) { HideBackscreen(widgetPanel); }
    // Blocks input while a request of widget `id` is in flight, at most until that widget closes.
    void ShowUIWait(const std::string& id);
    void HideUIWait();
    SceneFXState sceneFXState = SceneFXState::Idle;

    // ---- the screen, in units from its centre
    Ptr<UIRoot> GetUIRoot() const { return normal.uiRoot; }
    Ptr<UIRoot> GetUIRoot(int layer) { return RootOf(layer).uiRoot; } // on which the widgets of this layer stand
    // Converts between pixels and the places of widgets. It draws nothing: it is the root that is switched off to hide
    // the widgets, and its `takesTouches` to make them rest.
    Ptr<Camera> GetCamera() const;
    int GetWidth() const;
    int GetHeight() const;
    gfx::Rect GetSafeRect(Vec2 widgetSize) const; // where the centre of such a widget may stand: all of it is seen
    Ptr<SceneObject> GetAnchor(int layer, PanelType panel, WidgetAnchor anchor);
    // Where the anchor sits at a screen edge, the offset points into the screen, whatever its sign. Null: no such anchor.
    Ptr<SceneObject> Attach(Ptr<SceneObject> widget, PanelType panel, WidgetAnchor anchor, Vec2 offset);
    Ptr<SceneObject> AttachWidget(Ptr<SceneObject> widget, PanelType panel, WidgetAnchor anchor, Vec2 offset) {
        return Attach(widget, panel, anchor, offset);
    }
    void MoveBetweenPanels(Ptr<SceneObject> widget, PanelType newPanel, WidgetAnchor newAnchor); // stays where it is
    Ptr<SceneObject> GetUIDragRoot() const; // below which stands what is being dragged

private:
    struct UIRootData {
        Ptr<UIRoot> uiRoot;
        std::map<std::string, Ptr<SceneObject>> widgets;
    };
    UIRootData& RootOf(int layer);
    void DestroyChildren(int layer);
    template<class T> Ptr<T> GetOrCreate(const std::string& id, const std::string& templateName);
    bool IsRepeated(const std::string& stringID);

    UIRootData normal, overlay;
    bool widgetReady = false;
    std::string uiWaitWidgetID;
    double lastWarningTime = 0;
};
