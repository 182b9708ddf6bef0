#pragma once
#include "core/game/manager_base.h"
#include "engine/math/vec2.h"
#include "engine/rx/value.h"
#include "foundation/flags.h"
#include "protocol/names.h"
#include "ui/states/manager/ui_state_base.h"
#include <array>
#include <optional>

class EventData;
class PositionIndicator;
class SceneChangedEventArgs;
class TargetActionController;
class UIStateMachine;

// What stays visible around a GUI view, and how the view behaves.
enum class GUIViewOption {
    NoDim = 1,
    TopHUD = 2,
    BottomHUD = 4, // only has an effect together with TopHUD
    Quest = 8,
    CloseOnTouchBG = 16,
    Chat = 32, // the chat opens when the screen closes

    NoHUD = 0,
    Default = TopHUD,
    HUD = TopHUD | Quest,
    KeepHUD = TopHUD | BottomHUD | Quest,
};
FLAG_OPERATORS(GUIViewOption)

// The screens whose tab is remembered.
NAMED_ENUM(UITabs, Storage, Props, FieldProps, ArtifactShop, Social, Furniture, RoadShopSell, Chat, MyInfo, ThemeFilter,
    ThemeFilterPage, PropsType, GuildSupportItem, SpecialtyGrade, Max)

struct StoreUIData final : Obj { // where the player was in the prop store
    int selectedIndex = 0;
    float scrollX = 0;
};

struct TutorialWhitelistElement { // what a tutorial lets the player place
    std::string widgetID, context;
    int32_t refID = 0;
    int64_t instanceID = 0;
    int32_t count = 0;
};

// Keeps the state of the UI and the player's selection in the world. Receives every touch first and decides what the
// player may do now.
//   UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default); // until the player closes it
//   if (UIManager::Instance().IsAllowAvatarMove()) ...
// Each heading below names the .cpp file with its functions. Shops, messages and other screens that many features open
// are in ui/states/screens/. Portraits and views of models are in ui/framework/previews/look_views.h.
class UIManager final : public ManagerBase<UIManager>, public IUpdatable, public InputListener, public EventListener {
public:
    UIManager();
    ~UIManager() override;

    // ---- lifecycle and states: ui_manager.cpp
    void Awake() override;
    void Update() override;
    void UnloadTown(bool switchTown) override;
    void UnloadGame() override;
    bool OnMessage(Ref<EventBase> msg) override;

    Value<UIState> State;                                 // for observers; changes after a state has been entered
    Ref<SceneChangedEventArgs> LastSceneChangedEventArgs; // null before the first scene

    void ChangeState(Ref<UIStateBase> state); // leaves the current state, even if both have the same ID
    // Changes to Cinematic, Tutorial or Normal, whichever applies now. Without a town, only closes a GUI view.
    void ChangeToBasicState();
    UIState GetCurrentState() const;
    bool IsInState(std::initializer_list<UIState> ids) const; // the current state is one of these
    Ref<UIStateBase> GetUIStateBase() const;
    void SetCinematicMode(bool on); // if called during a transition or a dialog, the state changes only afterwards

    // Shows a new instance of a screen and calls `initializer` before the screen's view is filled. The screen's
    // OnClickClose ends the state. If there is no such screen, the state doesn't change and an error is logged.
    void ChangeToGUIView(std::string widgetID, GUIViewOption options, Action<Ptr<WidgetBase>> initializer = nullptr);
    template<class T> void ChangeToGUIView(std::string widgetID, GUIViewOption options, Action<Ptr<T>> initializer) {
        ChangeToGUIView(widgetID, options, [initializer](Ptr<WidgetBase> screen) { Call(initializer, As<T>(screen)); });
    }
    template<class T> void ChangeToGUIView(GUIViewOption options, Action<Ptr<T>> initializer = nullptr) {
        ChangeToGUIView<T>(T::Id, options, std::move(initializer));
    }

    // ---- what opens or closes after a server's response, which may arrive late: ui_manager_answers.cpp
    // Runs `open` at once if the player is still waiting in the state that sent the request. Otherwise, calls
    // OpenWhenFree. `open` has to look up what it needs, because the player may be elsewhere by then.
    void OpenNowOrWhenFree(Action<> open);
    // Runs `open` when the player is free and no tutorial is playing or due. During a tutorial, the player couldn't
    // press anything on a screen.
    void OpenWhenFree(Action<> open);
    // Does the same, unless the player has left their own town by then. For quests and orders, which can't be continued
    // elsewhere.
    void OpenInOwnTownWhenFree(Action<> open);
    // True if a response is being handled and the player has already left the UI state that sent the request.
    bool HasLeftRequestState() const;
    void RememberRequestState(Ptr<UIStateBase> state) { requestState = state; }
    void ForgetRequestState() { requestState.reset(); }

    // ---- touches, and the selected object: ui_manager_touches.cpp
    Ref<TargetActionController> ActionCtrl; // finds the actions for a tap; some UI states replace it while they last

    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;
    InputResult OnZoom(float zoomRate) override;
    InputResult OnRotate(float deltaAngle) override;
    void SetTouchBegin(bool value) { isTouchBegin = value; }     // true: a drag from a widget continues in the world
    void SetIsMultiTouchMode(bool on) { isMultiTouchMode = on; } // true: further taps add targets to the current work

    Ptr<SceneObject> GetSelectedTarget() const { return currentActionTarget; }
    void SelectTarget(Ptr<SceneObject> target); // like a tap: runs the target's action or opens its menu
    // Like SelectTarget, but doesn't deselect anything first. False: the target offers no action.
    bool TryToUpdateSingleTargetSelection(Ptr<SceneObject> target);
    bool TryToUpdateSingleTargetSelection(Ray ray, Vec3 screenPos);
    void DeselectObject();                        // also closes the object's menu
    void DeselectTarget(Ptr<SceneObject> target); // if another object is selected, only removes the highlight
    void ClearActionTarget();                     // forgets the selected object, but leaves its menu and highlight
    void HideActionMenu();
    // From now on, only this object can be touched.
    void SetExclusiveTouchTarget(Ptr<SceneObject> target) { exclusiveTouchTarget = target; }
    void ClearExclusiveTouchTarget() { exclusiveTouchTarget = nullptr; }
    void SetUserInteractionZoomRate();

    // While something is dragged out of a screen, such as a seed, the town receives no touches, and a WorkStateBase
    // collects the objects that the drag passes over.
    bool IsItemDragging() const { return isItemDragging; }
    void ItemDragStart();
    Ptr<SceneObject> ItemDragMove(Ptr<SceneObject> handle); // returns the object below the dragged widget, or null
    void ItemDragRelease();

    // ---- marks on the ground: ui_manager_markers.cpp
    void SetMoveTarget(Vec3 position, Vec3 normal); // marks the player's destination, unless nobody can stand there
    void ClearMoveTarget();
    bool IsInTouchMove() const;                                  // the mark set by SetMoveTarget is visible
    Ptr<PositionIndicator> ShowPositionIndicator(Vec2 logicPos); // marks where the player is asked to go
    void HidePositionIndicator();
    Ptr<SceneObject> SetFishingTarget(Vec3 position); // returns the mark, which can be tapped
    void ClearFishingTarget();

    // ---- what may happen now: ui_manager_policy.cpp
    bool IsCinematicMode() const; // true in a cutscene, while the player gives or receives something, and on the train
    bool IsCinematicModeSet() const { return isUserCinematicMode; } // by SetCinematicMode, as in a cutscene
    bool IsTutorialMode() const;                                    // a tutorial is playing
    bool HasTutorial() const;                                       // a tutorial is due
    Orvo::TutorialState GetTutorialState() const;
    TutorialWhitelistElement GetTutorialWhitelist() const { return whitelist; }
    void SetTutorialWhitelist(TutorialWhitelistElement element) { whitelist = std::move(element); }
    void ClearTutorialWhitelist(); // clears everything but instanceID and count

    bool IsBasicState() const;
    bool IsMultiTargetSelectionMode() const; // the player selects targets by dragging a tool, as in a harvest
    // True if something, such as the next UI job, can open without interrupting the player: in normal play or a
    // tutorial, while nothing is being dragged and no question is open.
    bool IsFreeUIState() const;
    bool IsAllowCameraMove() const;
    bool IsAllowAvatarMove() const;
    bool IsAllowNetMoveSync() const;
    bool IsAllowFishing() const;
    bool IsAllowZoom() const;
    bool IsAllowSelectedFX(Ptr<SceneObject> target) const;
    bool IsAllowModelessPopup() const;
    bool CanGiveUp() const; // the player may cancel the current activity
    bool IsObjectTangible(Ptr<SceneObject> target) const;
    bool IsPlayerActionable() const; // the player's character exists and may be sent elsewhere
    bool IsPlayerApproachable() const { return IsPlayerActionable(); }
    bool IsPlayerRangePerceptive() const { return IsPlayerActionable(); }

    // ---- what greets the player: ui_manager_greetings.cpp
    // Chooses the event to show when normal play next begins. New events are only chosen at the first login since the
    // game was started, others once a day.
    void AddEventPopup();
    void AddTutorialEventPopup(int32_t tutorialRef); // chooses the event that follows a tutorial, if there is one
    void ShowTutorialUIPopup(int32_t tutorialRef);
    void ShowEventPopUp();
    void ShowFameEffect();

    // ---- what screens remember
    void SetTabIndex(UITabs tab, int index) { tabIndexes.at(size_t(tab)) = index; }
    int GetTabIndex(UITabs tab) const { return tabIndexes.at(size_t(tab)); }
    void ClearTabIndex() { tabIndexes = {}; }
    void SetPanelOffset(float x, float y) { panelOffset = {x, y}; }
    Vec2 GetPanelOffset() const { return panelOffset; }
    void SetStoreUIData(Ref<StoreUIData> data) { storeUIData = std::move(data); } // kept until the scene changes
    Ref<StoreUIData> GetStoreUIData();

private:
    // states
    Ref<UIStateBase> NewBasicState() const;
    void ReplaceFailedState(Ref<UIStateBase> failed);
    void OnWorldEvent(const WorldEvent& event);

    Ref<UIStateMachine> stateManager;
    std::optional<Ptr<UIStateBase>> requestState; // while a response is handled: the state that sent the request
    bool isUserCinematicMode = false;
    bool cinematicModeOn = false; // what IsCinematicMode returned when Update last checked it
    TutorialWhitelistElement whitelist;

    // touches
    void ChooseTarget(Ptr<SceneObject> hitObject, Vec2 pixel);
    bool HandleTap(Ray ray, Vec3 screenPos);
    void CancelTap();
    void OfferThingToWorkState(Vec2 point);
    void UpdateLongPress();
    void HideLongPressHint();

    Ptr<SceneObject> currentActionTarget, exclusiveTouchTarget;
    bool isTouchBegin = false;
    bool hasTouchTarget = false; // the touch began on an object
    bool isMultiTouchMode = false;
    bool isItemDragging = false;
    std::optional<Vec2> lastItemDragPos;
    bool longTouchStart = false; // the touch may become a long press
    bool longPressUI = false;    // the long-press hint is visible
    Ptr<SceneObject> touchMoveTarget, positionIndicator, touchFishingTarget;

    // screens
    Ref<EventData> popupEvent;
    bool isAddLoginEvent = false;
    std::array<int, size_t(UITabs::Max)> tabIndexes{};
    Vec2 panelOffset;
    Ref<StoreUIData> storeUIData;
};
