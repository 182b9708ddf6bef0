#pragma once
#include "core/events/event_manager.h"
#include "core/events/input_listener.h"
#include "foundation/states/state_base.h"
#include "state/session/ui_state.h"

class StateRefTracker;
class WidgetBase;

// One mode of the UI. It decides what touches do, how far they reach, and who moves the camera. Several classes may
// share an ID. A state object is used only once. Its class needs no registration:
//   UIManager::Instance().ChangeState(New<UIStateWaterTank>(habitat));      ... ChangeToBasicState();
// If Enter disables something, it calls UndoOnLeave at once with the step that enables it again. If a state fails in
// Enter or in a frame, these steps still run, and the UI returns to the basic state. Shared steps are in state_steps.h.
class UIStateBase : public StateBaseEx, public InputListener {
public:
    static constexpr float TouchDistance = 40;

    explicit UIStateBase(UIState id);
    ~UIStateBase() override;

    void Enter() override; // passes the three values below to the InputManager
    void Leave() override; // while it runs, requests to change the state are ignored

    virtual Ptr<SceneObject> GetTouchTarget() const { return nullptr; } // touches hit it even if something hides it
    virtual float GetMaxTouchDistance() const { return TouchDistance; }
    virtual int GetTouchLayerMask() const;

    virtual bool IsTargetActionAllowed() const { return false; } // true: a tap on an object selects it
    virtual bool HasCameraStateControl() const { return false; } // the UI state sets the camera's state itself
    virtual bool IsChoosingCoverings() const { return false; }   // the player chooses wallpapers, floors or partitions
    virtual bool OnMessage(Ref<EventBase>) { return false; }     // true: the UIManager ignores the event
    virtual void GiveUp();                                       // for the back key: cancels the player's activity
    bool ShowsScreen(const std::string& screenID) const;         // the state has shown that screen with ShowUntilLeft

    // Returns an object that lives until the state is left. If an action must not run afterwards, bind it to this
    // object, for example with WhileCurrent:
    //   player->MoveTo(place, 0, WhileCurrent([SELF] { OnArrived(); }), nullptr);
    Ptr<SceneObject> GetUIStateHostage();
    Action<> WhileCurrent(Action<> action);

    // Returns the handler for a response that the player has to wait for. If the response takes too long, `onTimeout`
    // lets the player continue. `onResponse` runs no matter how late the response arrives.
    template<class F> auto WithTimeout(Action<> onTimeout, F onResponse) {
        return [cancelTimeout = StartTimeout(std::move(onTimeout)), onResponse](auto... response) {
            cancelTimeout();
            onResponse(response...);
        };
    }

protected:
    void UndoOnLeave(Action<> step); // the last step runs first; if one fails, the others still run
    Ptr<WidgetBase> ShowUntilLeft(const std::string& id); // throws if the screen can't be shown
    void DestroyOnLeave(Ptr<SceneObject> object);
    void DisableUntilLeft(Ptr<Component> component); // null: does nothing
    // The object reappears a moment after the state is left, once the camera has moved away.
    void HideUntilLeft(Ptr<SceneObject> thing);
    // Hides the marks above objects and characters, because they would float in front of a camera that comes close.
    void HideMarksUntilLeft();
    void HideWhatCovers(const std::vector<Ptr<SceneObject>>& people);   // hides what covers them; call this every frame
    void ShowBackscreenUntilLeft(Action<> onTouch, bool dimBackground); // covers the town, but not the HUD
    // Makes the other players' clients show that the player is busy, or is sitting in the hair designer's chair.
    void SendStateToOthersUntilLeft();

private:
    Action<> StartTimeout(Action<> onTimeout); // returns an action that cancels `onTimeout`

    Ref<StateRefTracker> stateRefTracker;
    std::vector<Action<>> undoSteps;
    std::vector<std::string> screensUntilLeft;
};
