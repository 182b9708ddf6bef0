/*
 * Runs the UI state machine and makes sure that it always has a state to run. ChangeState enters a
 * state under Guard and then publishes its ID through State. Update runs the current state and, in
 * a town, reacts when cinematic mode begins or ends. Messages go to the current state first, and
 * what it doesn't consume reaches OnWorldEvent or the action controller. A state that fails is
 * replaced by a basic state or by Idle.
 */
#include "ui/states/manager/ui_manager.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "state/data_manager.h"
#include "state/events/event_data.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_state_machine.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "ui/states/views/basic_states.h"
#include "ui/states/views/ui_state_gui_view.h"
#include "ui/states/views/ui_state_idle.h"
#include "world/effects/select_vfx.h"
#include <algorithm>

UIManager::UIManager()
    : ActionCtrl(New<TargetActionController>(GetDefaultTargetActions())), stateManager(New<UIStateMachine>()) {
    // OnMessage uses the current state without a null check, so there has to be one from the
    // start.
    ChangeState(New<UIStateIdle>());
}

UIManager::~UIManager() = default;

void UIManager::Awake() {
    InputManager::Instance().AddInputListener(Ptr<InputListener>::Of(this, this), /*high=*/true);
    WorldEventManager::Instance().AddEventListener(this);
}

void UIManager::Update() {
    using enum UIState;
    // Kept from before the update, which may itself change the state. ReplaceFailedState then sees
    // that the failed state is no longer current and leaves the new one alone.
    auto state = GetUIStateBase();
    if (!Guard("UI state", [&] { stateManager->Update(); })) ReplaceFailedState(state);
    if (!GameManager->IsTownScene()) return;
    // In these states cinematicModeOn keeps its old value, so a change isn't lost. If cinematic
    // mode begins during a Dialog, the flag stays false, and the first Update after the dialog
    // finds the difference and enters Cinematic.
    if (IsInState({Transition, TransitionPre, TransitionPost, TownLeave, GUIView, FullScreenView, Dialog,
            PlaceOutdoorSelect, PlaceIndoorSelect}))
        return;
    UpdateLongPress();
    if (IsCinematicMode() == cinematicModeOn) return;
    cinematicModeOn = !cinematicModeOn;
    ChangeToBasicState();
}

void UIManager::UnloadTown(bool) {
    LookViews::Instance().ForgetResidentPicture();
    SceneHelper::SelectVFX::Reset();
    isUserCinematicMode = false;
    whitelist = {}; // the tutorial that set it ends with the town
}

void UIManager::UnloadGame() {
    LookViews::Instance().ForgetPortraits();
    ClearTabIndex();
    panelOffset = {};
}

// ---- states

void UIManager::ChangeState(Ref<UIStateBase> state) {
    // A state may ask for another one while it is being left. That request is dropped, since it
    // would start a second change inside the first.
    if (stateManager->IsLeaving()) return;
    EventLogManager::Instance().SetSceneData(EventKeys::UIState, ClassName(*state));
    if (!Guard("entering a UI state", [&] { stateManager->ChangeState(state, /*reset=*/true); }))
        ReplaceFailedState(state);
    // Reads the state machine instead of `state`, because a failure may have put another state in
    // its place by now.
    State = GetCurrentState();
}

static bool IsInActivatedTown() {
    return GameManager->IsTownScene() && GameManager->TownScenePhase.Get() != TownScenePhase::Unactivated;
}

Ref<UIStateBase> UIManager::NewBasicState() const {
    // The order is the priority: if cinematic mode is on while a tutorial is playing, the result
    // is Cinematic.
    if (IsCinematicMode()) return New<UIStateCinematic>();
    if (IsTutorialMode() || HasTutorial()) return New<UIStateTutorial>();
    return New<UIStateNormal>();
}

// Replaces a state that has failed, because nothing else would end it. A basic state is kept, because there is no other
// state to go to.
void UIManager::ReplaceFailedState(Ref<UIStateBase> failed) {
    if (failed != GetUIStateBase()) return;
    Ref<UIStateBase> next = IsInActivatedTown() ? NewBasicState() : New<UIStateIdle>();
    // Also ends the recursion with ChangeState. If a Dialog fails and the Normal state that
    // replaces it fails too, `next` is Normal again and nothing more is tried.
    if (ClassName(*next) != ClassName(*failed)) ChangeState(next);
}

void UIManager::ChangeToBasicState() {
    if (IsInActivatedTown()) {
        // The new state is dropped if its ID is already current, because ChangeState would leave
        // and enter that state again.
        if (auto basic = NewBasicState(); UIState(basic->ID) != GetCurrentState()) ChangeState(basic);
    } else if (GetCurrentState() == UIState::GUIView) {
        ChangeState(New<UIStateIdle>());
    }
}

void UIManager::ChangeToGUIView(std::string widgetID, GUIViewOption options, Action<Ptr<WidgetBase>> initializer) {
    if (!WidgetManager::Instance().GetTemplate(widgetID)) return; // GetTemplate has logged the error
    ChangeState(New<UIStateGUIView>(std::move(widgetID), options, std::move(initializer)));
}

UIState UIManager::GetCurrentState() const {
    auto state = stateManager->GetCurrentState();
    return state ? UIState(state->ID) : UIState::Idle;
}

Ref<UIStateBase> UIManager::GetUIStateBase() const { return As<UIStateBase>(stateManager->GetCurrentState()); }

bool UIManager::IsInState(std::initializer_list<UIState> ids) const {
    return std::ranges::count(ids, GetCurrentState());
}

void UIManager::SetCinematicMode(bool on) {
    isUserCinematicMode = on;
    if (IsInState({UIState::Transition, UIState::Dialog})) return;
    bool isInCinematicState = GetCurrentState() == UIState::Cinematic;
    // Asks IsCinematicMode instead of `on`, because other conditions can keep the mode on:
    // SetCinematicMode(false) on the train doesn't leave Cinematic.
    if (IsCinematicMode() && !isInCinematicState)
        ChangeState(New<UIStateCinematic>());
    else if (!IsCinematicMode() && isInCinematicState)
        ChangeToBasicState();
}

// ---- events

bool UIManager::OnMessage(Ref<EventBase> msg) {
    // A state that returns true hides the message from everything below, so a state that consumed
    // SCENE_CHANGED would also keep storeUIData from being cleared.
    if (GetUIStateBase()->OnMessage(msg)) return true;
    if (auto event = As<WorldEvent>(msg)) OnWorldEvent(*event);
    auto event = As<WidgetEvent>(msg);
    if (!event || event->Type() != E_WIDGET_EVENT::TARGET_ACTION_BUTTON_CLICKED) return false;
    // The extra Ref keeps the controller alive during the click, whose action may enter a state
    // that replaces ActionCtrl.
    Ref(ActionCtrl)->OnClick(event->GetParam<Ref<ITargetAction>>(0));
    return true;
}

void UIManager::OnWorldEvent(const WorldEvent& event) {
    auto& data = DataManager::Instance();
    switch (event.Type()) {
    // A change of town drops the job that would otherwise call ForgetRequestState.
    case E_WORLD_EVENT::SCENE_BEFORE_CHANGING: ForgetRequestState(); break;
    case E_WORLD_EVENT::CHARACTER_GAVE:
    case E_WORLD_EVENT::CHARACTER_RECEIVED: SetCinematicMode(false); break;
    case E_WORLD_EVENT::UI_MY_PROFILE_PICTURE_UPLOADED:
        if (GameManager->IsTownScene() && data.IsInMyTown())
            LookViews::Instance().DownloadResidentPicture(data.MyAvatarID);
        break;
    case E_WORLD_EVENT::SCENE_CHANGED:
        storeUIData = nullptr;
        // Stored before the state changes, so that the basic state entered below finds the
        // arguments of the new scene.
        LastSceneChangedEventArgs = event.GetParam<Ref<SceneChangedEventArgs>>(0);
        if (GetCurrentState() != UIState::Transition && LastSceneChangedEventArgs &&
            LastSceneChangedEventArgs->sceneType == SceneType::Town)
            ChangeToBasicState();
        break;
    default: break;
    }
}

Ref<StoreUIData> UIManager::GetStoreUIData() {
    // Never returns null. The first call after a scene change creates an object with index 0 and
    // no scrolling, and later calls return the same one.
    if (!storeUIData) storeUIData = New<StoreUIData>();
    return storeUIData;
}
