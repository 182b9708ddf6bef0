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

// What stays around a screen that has the player's whole attention.
enum class GUIViewOption {
    NoDim = 1,
    TopHUD = 2,
    BottomHUD = 4, // only with TopHUD
    Quest = 8,
    CloseOnTouchBG = 16,
    Chat = 32, // opens when the screen closes

    NoHUD = 0,
    Default = TopHUD,
    HUD = TopHUD | Quest,
    KeepHUD = TopHUD | BottomHUD | Quest,
};
FLAG_OPERATORS(GUIViewOption)

// The screens whose tab is remembered.
NAMED_ENUM(UITabs, Storage, Props, FieldProps, ArtifactShop, Social, Furniture, RoadShopSell, Chat, MyInfo, ThemeFilter,
    ThemeFilterPage, PropsType, GuildSupportItem, SpecialtyGrade, Max)

struct StoreUIData final : Obj { // where the player was in the store of props
    int selectedIndex = 0;
    float scrollX = 0;
};

struct TutorialWhitelistElement { // what a tutorial lets the player place
    std::string widgetID, context;
    int32_t refID = 0;
    int64_t instanceID = 0;
    int32_t count = 0;
};

// Owns the state of the UI, and with it what the player has selected in the world. It hears every touch first, and tells
// the rest of the game what may happen now.
//   UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);      a screen, until the player closes it
//   if (UIManager::Instance().IsAllowAvatarMove()) ...
// The operations stand in one .cpp for each subject, which the headings below name. Shops, messages and other screens that
// everybody opens: ui/states/screens/. Portraits and views of models: ui/framework/previews/look_views.h.
class UIManager final : public ManagerBase<UIManager>, public IUpdatable, public InputListener, public EventListener {
public:
    UIManager();
    ~UIManager() override;

    // ---- its life, and the states: ui_manager.cpp
    void Awake() override;
    void Update() override;
    void UnloadTown(bool switchTown) override;
    void UnloadGame() override;
    bool OnMessage(Ref<EventBase> msg) override;

    Value<UIState> State;                                 // for observers, who hear of a state when it has been entered
    Ref<SceneChangedEventArgs> LastSceneChangedEventArgs; // null before the first scene

    void ChangeState(Ref<UIStateBase> state); // the present one is left, also when both have the same id
    // To Cinematic, Tutorial or Normal, as is due. Without a town it only closes a GUI view.
    void ChangeToBasicState();
    UIState GetCurrentState() const;
    bool IsIn(std::initializer_list<UIState> ids) const; // one of these is the current state
    Ref<UIStateBase> GetUIStateBase() const;
    void SetCinematicMode(bool on); // during a transition or a dialog: from its end on

    // Shows a screen anew, and hands it to the initializer before its view is filled. Its OnClickClose ends the state.
    // Without such a screen the state stays, and the log has an error.
    void ChangeToGUIView(std::string widgetID, GUIViewOption options, Action<Ptr<WidgetBase>> initializer = nullptr);
    template<class T> void ChangeToGUIView(std::string widgetID, GUIViewOption options, Action<Ptr<T>> initializer) {
        ChangeToGUIView(widgetID, options, [initializer](Ptr<WidgetBase> screen) { Call(initializer, As<T>(screen)); });
    }
    template<class T> void ChangeToGUIView(GUIViewOption options, Action<Ptr<T>> initializer = nullptr) {
        ChangeToGUIView<T>(T::Id, options, std::move(initializer));
    }

    // ---- what the jobs of an answer open or close; it may come late: ui_manager_answers.cpp
    // At once while the player still waits in the state in which he has asked, as on that screen; else when he is free.
    // `open` has to look up what it needs: he may be elsewhere by then.
    void OpenForAnswer(Action<> open);
    bool HasMovedOn() const; // to another state since he has asked
    void BeginAnswer(Ptr<UIStateBase> askedIn) { answeredState = askedIn; }
    void EndAnswer() { answeredState.reset(); }

    // ---- touches, and the selected thing: ui_manager_touches.cpp
    Ref<TargetActionController> ActionCtrl; // a state may put its own here while it lasts

    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;
    InputResult OnZoom(float zoomRate) override;
    InputResult OnRotate(float deltaAngle) override;
    void SetTouchBegin(bool value) { isTouchBegin = value; }     // for a drag that goes on from a widget into the world
    void SetIsMultiTouchMode(bool on) { isMultiTouchMode = on; } // further taps add to the work under way

    Ptr<SceneObject> GetSelectedTarget() const { return currentActionTarget; }
    void SelectTarget(Ptr<SceneObject> target); // as a tap would: its action runs, or its menu opens
    // As SelectTarget, without deselecting anything before. False: the target offers nothing.
    bool TryToUpdateSingleTargetSelection(Ptr<SceneObject> target);
    bool TryToUpdateSingleTargetSelection(Ray ray, Vec3 screenPos);
    void DeselectObject();                        // closes its menu, too
    void DeselectTarget(Ptr<SceneObject> target); // of another than the selected one, only the highlight ends
    void ClearActionTarget();                     // forgets it, and nothing else
    void HideActionMenu();
    void SetExclusiveTouchTarget(Ptr<SceneObject> target) { exclusiveTouchTarget = target; } // nothing else is tangible
    void ClearExclusiveTouchTarget() { exclusiveTouchTarget = nullptr; }
    void SetUserInteractionZoomRate();

    // While something is dragged out of a screen the town hears no touches, and a work state gathers what it passes over.
    bool IsItemDragging() const { return isItemDragging; }
    void ItemDragStart();
    Ptr<SceneObject> ItemDragMove(Ptr<SceneObject> handle); // gives the thing below the dragged widget, or none
    void ItemDragRelease();

    // ---- marks on the ground: ui_manager_markers.cpp
    void SetMoveTarget(Vec3 position, Vec3 normal); // where the player walks to; hidden where nobody can stand
    void ClearMoveTarget();
    bool IsInTouchMove() const;                                  // that mark shows
    Ptr<PositionIndicator> ShowPositionIndicator(Vec2 logicPos); // where the player is asked to go
    void HidePositionIndicator();
    Ptr<SceneObject> SetFishingTarget(Vec3 position); // gives the mark, which can be tapped
    void ClearFishingTarget();

    // ---- what may happen now: ui_manager_policy.cpp
    bool IsCinematicMode() const; // also while the player gives, receives, or rides the train
    bool IsTutorialMode() const;  // one is playing
    bool HasTutorial() const;     // one is due
    Orvo::TutorialState GetTutorialState() const;
    TutorialWhitelistElement GetTutorialWhitelist() const { return whitelist; }
    void SetTutorialWhitelist(TutorialWhitelistElement element) { whitelist = std::move(element); }
    void ClearTutorialWhitelist(); // its instanceID and count stay

    bool IsBasicState() const;
    bool IsMultiTargetSelectionMode() const; // many targets of one kind, as in a harvest
    // For what opens by itself, as the next UI job: in normal play, while nothing is in hand or asked. Anything else that
    // the player does would end.
    bool IsFreeUIState() const;
    bool IsAllowCameraMove() const;
    bool IsAllowAvatarMove() const;
    bool IsAllowNetMoveSync() const;
    bool IsAllowFishing() const;
    bool IsAllowZoom() const;
    bool IsAllowSelectedFX(Ptr<SceneObject> target) const;
    bool IsAllowModelessPopup() const;
    bool IsAllowGivingUp() const; // the player may stop what he is doing
    bool IsObjectTangible(Ptr<SceneObject> target) const;
    bool IsPlayerActionable() const; // the character is there, and may be sent elsewhere
    bool IsPlayerApproachable() const { return IsPlayerActionable(); }
    bool IsPlayerRangePerceptive() const { return IsPlayerActionable(); }

    // ---- what greets the player: ui_manager_greetings.cpp
    void AddEventPopup(); // chooses the event that is shown when normal play next begins: once a login, and once a day
    void AddTutorialEventPopup(int32_t tutorialRef); // chooses the event of a tutorial that has closed, if it has one
    void ShowTutorialUIPopup(int32_t tutorialRef);
    void ShowEventPopUp();
    void ShowFameEffect();

    // ---- what screens remember
    void SetTabIndex(UITabs tab, int index) { tabIndexes.at(size_t(tab)) = index; }
    int GetTabIndex(UITabs tab) const { return tabIndexes.at(size_t(tab)); }
    void ClearTabIndex() { tabIndexes = {}; }
    void SetPanelOffset(float x, float y) { panelOffset = {x, y}; }
    Vec2 GetPanelOffset() const { return panelOffset; }
    void SetStoreUIData(Ref<StoreUIData> data) { storeUIData = std::move(data); } // until the scene changes
    Ref<StoreUIData> GetStoreUIData();

private:
    // states
    Ref<UIStateBase> NewBasicState() const;
    void GiveUp(Ref<UIStateBase> failed);
    void OnWorldEvent(const WorldEvent& event);

    Ref<UIStateMachine> stateManager;
    std::optional<Ptr<UIStateBase>> answeredState; // while an answer's jobs run: where the player has asked
    bool isUserCinematicMode = false;
    bool cinematicModeOn = false; // as the last frame has found it
    TutorialWhitelistElement whitelist;

    // touches
    void ChooseTarget(Ptr<SceneObject> hitObject, Vec2 pixel);
    bool TapTarget(Ray ray, Vec3 screenPos);
    void DropTouchedTarget();
    void OfferThingAt(Vec2 point);
    void UpdateLongPress();
    void HideLongPressHint();

    Ptr<SceneObject> currentActionTarget, exclusiveTouchTarget;
    bool isTouchBegin = false;
    bool hasTouchTarget = false; // the touch began on a thing
    bool isMultiTouchMode = false;
    bool isItemDragging = false;
    std::optional<Vec2> lastItemDragPos;
    bool longTouchStart = false; // the touch may become a long press
    bool longPressUI = false;    // its hint shows
    Ptr<SceneObject> touchMoveTarget, positionIndicator, touchFishingTarget;

    // screens
    Ref<EventData> popupEvent;
    bool isAddLoginEvent = false;
    std::array<int, size_t(UITabs::Max)> tabIndexes{};
    Vec2 panelOffset;
    Ref<StoreUIData> storeUIData;
};
