#pragma once
#include "core/events/event_manager.h"
#include "core/events/input_listener.h"
#include "foundation/states/state_base.h"
#include "state/session/ui_state.h"

class StateRefTracker;
class WidgetBase;

// One way for the player to work with the screen: what touches do, how far they reach, who moves the camera. Several
// classes may have one id. A state is made for one visit, in its feature's own folder, and no list knows it:
//   UIManager::Instance().ChangeState(New<UIStateWaterTank>(habitat));      ... ChangeToBasicState();
// What Enter switches off, it hands to UndoOnLeave at once. A state that fails in Enter or in a frame gives way to the
// basic one, and those steps still run. Steps that many states share: state_steps.h.
class UIStateBase : public StateBaseEx, public InputListener {
public:
    static constexpr float TouchDistance = 40;

    explicit UIStateBase(UIState id);
    ~UIStateBase() override;

    void Enter() override; // tells the InputManager the three values below
    void Leave() override; // a change of state that is asked for meanwhile is dropped

    virtual Ptr<SceneObject> GetTouchTarget() const { return nullptr; } // is hit before all that hides it
    virtual float GetMaxTouchDistance() const { return TouchDistance; }
    virtual int GetTouchLayerMask() const;

    virtual bool IsTargetActionAllowed() const { return false; } // a tap on a thing selects it
    virtual bool HasCameraStateControl() const { return false; } // it picks the camera's state itself
    virtual bool IsChoosingCoverings() const { return false; }   // wallpapers, floors or partitions
    virtual bool OnMessage(Ref<EventBase>) { return false; }     // true: the UIManager doesn't hear it
    virtual void GiveUp();                                       // the back key: the player stops what he is doing
    bool IsFor(const std::string& screenID) const;               // it has shown that until it is left

    // Lives until the state is left. What must not run afterwards is bound to it, as by WhileCurrent:
    //   player->MoveTo(place, 0, WhileCurrent([SELF] { OnArrived(); }), nullptr);
    Ptr<SceneObject> GetUIStateHostage();
    Action<> WhileCurrent(Action<> action);

    // Gives the handler for an answer that the player has to wait for. When it takes longer than he has patience, `letGo`
    // gives him a way on; `onAnswer` runs however late the answer comes.
    template<class F> auto AwaitAnswer(Action<> letGo, F onAnswer) {
        return [endPatience = BeginPatience(std::move(letGo)), onAnswer](auto... answer) {
            endPatience();
            onAnswer(answer...);
        };
    }

protected:
    void UndoOnLeave(Action<> step);                      // the last one first, each whatever became of the others
    Ptr<WidgetBase> ShowUntilLeft(const std::string& id); // throws when the screen can't be shown
    void DestroyOnLeave(Ptr<SceneObject> object);
    void DisableUntilLeft(Ptr<Component> component); // null: nothing
    void HideUntilLeft(Ptr<SceneObject> thing);      // it is drawn again when the camera has gone, too
    void HideMarksUntilLeft(); // above things and people: where the camera comes close, they would float before it
    void KeepInView(const std::vector<Ptr<SceneObject>>& people); // hides what stands before them now; for each frame
    void ShowBackscreenUntilLeft(Action<> onTouch, bool dimBackground); // over the town, and below the HUD
    void TellOthersUntilLeft(); // the other players, whose games show him busy, or in the hair designer's chair

private:
    Action<> BeginPatience(Action<> letGo); // gives what ends it before that runs

    Ref<StateRefTracker> stateRefTracker;
    std::vector<Action<>> undoSteps;
    std::vector<std::string> screensUntilLeft;
};
