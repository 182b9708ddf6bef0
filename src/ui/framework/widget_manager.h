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
enum class MessageType { Info, Warning, Maintenence, Error }; // for SysMessagePopup
enum class SceneFXState { Idle, Play, Finish };               // states of the curtain that covers a scene change

// Creates, shows, hides and destroys all screens, popups and HUD elements. A widget's ID is usually the name of its
// template. Screens define it as `static constexpr char Id[]`, so callers only name the class:
//   WidgetManager::Instance().Show<LetterWidget>([](auto letter) { letter->SetWriteMode(); });   sets data first
//   WidgetManager::Instance().TryWith<LetterWidget>([](auto letter) { letter->Hide(); });        only if there is one
class WidgetManager final : public ManagerBase<WidgetManager> {
public:
    void Start() override;
    void UnloadGame() override;
    bool IsReady() const { return widgetReady; }

    // ---- widgets
    // Show uses the widget that has this ID, or creates it. The widget appears by the next frame at the latest; `init`
    // is called before that, to set its data. After closing, a widget stays hidden until the next Show. With
    // `autoDestruct`, it is destroyed instead, and Show creates a new one, even while the old one is still closing.
    // Show returns null and logs a warning if the template is missing or the UI isn't ready yet. Hide and Destroy
    // ignore unknown IDs.
    using Initializer = Action<Ptr<WidgetBase>>;
    Ptr<WidgetBase> Show(const std::string& id, const std::string& templateName, Initializer init = nullptr);
    Ptr<WidgetBase> Show(const std::string& id, Initializer init = nullptr) { return Show(id, id, std::move(init)); }
    // Shows the widget beside `target` and makes it follow the target.
    Ptr<WidgetBaseEx> Show(const std::string& id, Ptr<SceneObject> target, Action<Ptr<WidgetBaseEx>> init = nullptr);
    void Hide(const std::string& id);
    Ptr<SceneObject> Create(const std::string& id, const std::string& templateName);
    Ptr<SceneObject> Spawn(const std::string& templateName); // creates an unregistered widget; it has to destroy itself
    Ref<Template> GetTemplate(const std::string& templateName);
    Ptr<SceneObject> Find(const std::string& id) const;
    bool IsActive(const std::string& id) const;
    void Destroy(Ptr<SceneObject> widget);
    void Destroy(const std::string& id);
    // Unregisters the widget and returns it. Returns null if the ID belongs to another widget.
    Ptr<SceneObject> Release(const std::string& id, Ptr<SceneObject> widget);
    void CallScript(const std::string& id, const std::string& func, const ScriptArgs& args = {});
    std::vector<Ptr<SceneObject>> ToEnumerable() const; // all registered widgets, those of the overlay last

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
    // Calls `action` with the widget, if it exists and its view has been set up. If it doesn't exist and
    // `showInitializer` is given, shows the widget and calls `showInitializer`.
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
    // Alert and AlertAt do nothing if the last alert had the same ID, and was less than a second ago.
    void Alert(AlertMessageType type, const std::string& stringID);
    void Alert(Vec3 screenPosition, AlertMessageType type, const std::string& stringID);
    void AlertAt(Vec3 worldPosition, AlertMessageType type, const std::string& stringID); // worldPosition: in the town
    void AlertWithString(AlertMessageType type, const std::string& message) { AlertWithString({}, type, message); }
    void AlertWithString(Vec3 screenPosition, AlertMessageType type, const std::string& message);
    std::string lastWarningMessage; // the string ID of the last alert

    // Shows a message that the player must confirm, with OK, or with Yes and No if `onCancel` is given. A message with
    // only OK calls `onOkay` no matter how it is closed. If the same text is already on the screen, this only increases
    // the counter of that message.
    //   SysMessagePopup(MessageType::Error, text, [] { GameManager->Quit(); });
    struct Delays {
        // The seconds until the button becomes active, and until the message closes automatically (0: never).
        float activateButton = 0, autoClose = 0;
    };
    Ptr<SceneObject> SysMessagePopup(Ref<SystemResult> systemResult, MessageType type, const std::string& message,
        Action<> onOkay = nullptr, Action<> onCancel = nullptr, Delays delays = {0, 0});
    Ptr<SceneObject> SysMessagePopup(MessageType type, const std::string& message, Action<> onOkay = nullptr,
        Action<> onCancel = nullptr, Delays delays = {0, 0}) {
        return SysMessagePopup(nullptr, type, message, std::move(onOkay), std::move(onCancel), delays);
    }
    Ptr<SystemMessageWidget> lastSysMessage;

    // Offers to sell the player the missing goods for crystals. CrystalPaymentForCrop uses the caller's price, and
    // leaves the purchase to the caller. `depth` is the depth of the panel that opens the popup.
    Ptr<SceneObject> CrystalPayment(
        List<Ref<Orvo::MaterialItem>> items, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    Ptr<SceneObject> CrystalPayment(
        Ref<Orvo::MaterialItem> item, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    Ptr<SceneObject> CrystalPaymentForCrop(
        Ref<Orvo::MaterialItem> item, int crystalCosts, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    // Asks the player before these items use up the last seeds of a crop. If none of them would be used up, calls
    // `onOkay` immediately and returns null.
    Ptr<SceneObject> CropSeedConfirm(
        List<Ref<Orvo::MaterialItem>> items, Action<> onOkay, Action<> onCancel = nullptr, int depth = 0);
    // Shows a speech bubble, which replaces the speaker's previous one.
    Ptr<BubbleWidget> SayBubble(Ptr<SceneObject> speaker, const std::string& message, Pivot pivot, Vec3 offset,
        float timeOut, Color tintColor, Action<> onShow = nullptr, Action<> onHide = nullptr);
    void ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend, bool isExistBackWidget);

    // ---- backscreens, and the wait for a response
    void ShowBackscreen(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground);
    void HideBackscreen(Ptr<LayerPanel> widgetPanel);
    void ShowOverlayBackscreen(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground) {
        // This uses the overlay's backscreen if the widget's panel is in the overlay's layer.
        ShowBackscreen(widgetPanel, std::move(onTouch), dimBackground);
    }
    void HideOverlayBackscreen(Ptr<LayerPanel> widgetPanel) { HideBackscreen(widgetPanel); }
    // Blocks touches until HideUIWait is called or widget `id` closes.
    void ShowUIWait(const std::string& id);
    void HideUIWait();
    SceneFXState sceneFXState = SceneFXState::Idle;

    // ---- the screen, in units from its centre
    Ptr<UIRoot> GetUIRoot() const { return normal.uiRoot; }
    Ptr<UIRoot> GetUIRoot(int layer) { return RootOf(layer).uiRoot; } // the root of that layer's widgets
    // The UI's camera draws nothing. It only converts between pixels and widget positions. To hide all widgets,
    // deactivate the root. To disable them, clear the root's `takesTouches`.
    Ptr<Camera> GetCamera() const;
    int GetWidth() const;
    int GetHeight() const;
    gfx::Rect GetSafeRect(Vec2 widgetSize) const; // where the widget's centre can be so that all of it is visible
    Ptr<SceneObject> GetAnchor(int layer, PanelType panel, WidgetAnchor anchor);
    // Attaches the widget to an anchor. At a screen edge, the offset always points into the screen, regardless of its
    // sign. Returns null if there is no such anchor.
    Ptr<SceneObject> Attach(Ptr<SceneObject> widget, PanelType panel, WidgetAnchor anchor, Vec2 offset);
    Ptr<SceneObject> AttachWidget(Ptr<SceneObject> widget, PanelType panel, WidgetAnchor anchor, Vec2 offset) {
        return Attach(widget, panel, anchor, offset);
    }
    // Attaches the widget to another anchor, but keeps its position on the screen.
    void MoveBetweenPanels(Ptr<SceneObject> widget, PanelType newPanel, WidgetAnchor newAnchor);
    Ptr<SceneObject> GetUIDragRoot() const; // the parent of whatever is being dragged

private:
    struct UIRootData {
        Ptr<UIRoot> uiRoot;
        std::map<std::string, Ptr<SceneObject>> widgets;
    };
    UIRootData& RootOf(int layer);
    void DestroyChildren(int layer);
    template<class T> Ptr<T> GetOrCreate(const std::string& id, const std::string& templateName);
    bool RememberAlertIfNew(const std::string& stringID); // returns false if this alert has just appeared

    UIRootData normal, overlay;
    bool widgetReady = false;
    std::string uiWaitWidgetID;
    double lastWarningTime = 0;
};
