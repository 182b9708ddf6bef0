// The states in which the player walks to a character, talks, or shows an emotion.
#pragma once
#include "ui/states/manager/ui_state_base.h"

class Talk;
struct Identity;

// Shows a dialog in the box at the bottom of the screen. If there is a `talk`, sends NPC_DIALOG_OPEN and
// NPC_DIALOG_CLOSE for it. If the player's settings allow it, the camera then looks past the player at the speaker.
class UIStateDialog final : public UIStateBase {
public:
    UIStateDialog(Ptr<Talk> talk, Ptr<Identity> talkerIdentify, int32_t speakerId)
        : UIStateBase(UIState::Dialog), talk(talk), talkerIdentify(talkerIdentify), speakerId(speakerId) {}

    void Enter() override;
    void Update() override; // hides whatever covers the player or the speaker
    InputResult OnZoom(float) override { return InputResult::Override; }
    InputResult OnRotate(float) override { return InputResult::Override; }
    bool HasCameraStateControl() const override { return true; }

    const Ptr<Talk> talk; // may be null
    const Ptr<Identity> talkerIdentify;
    const int32_t speakerId;

private:
    void HideThingsNearCamera(Ptr<SceneObject> player);
};

// Runs the routine of an emotion and waits until the character has taken its pose and left it again.
class UIStateEmotion final : public UIStateBase {
public:
    explicit UIStateEmotion(Routine routine) : UIStateBase(UIState::Emotion), routine(std::move(routine)) {}

    void Enter() override;
    void Update() override;
    bool HasCameraStateControl() const override { return true; }

private:
    Routine routine;
    bool emotionState = false; // the pose has been reached
    float idleTime = 0;        // seconds that the character has stood idle without taking the pose
};

// Turns the camera to an NPC, makes the player walk there, and then runs the action, which must change the state. If
// the walk is cancelled, the UI returns to the basic state.
class UIStateFocusTargetAndMoveTo final : public UIStateBase {
public:
    // If stopDistance is 0, the player walks onto the target itself.
    UIStateFocusTargetAndMoveTo(Ptr<SceneObject> target, float stopDistance, Action<Ptr<SceneObject>> action)
        : UIStateBase(UIState::FocusTargetAndMoveTo), target(target), stopDistance(stopDistance),
          action(std::move(action)) {}

    void Enter() override;
    Routine Run() override;
    bool HasCameraStateControl() const override { return true; }

private:
    void Walk();

    const Ptr<SceneObject> target;
    const float stopDistance;
    const Action<Ptr<SceneObject>> action;
    bool hasArrived = false;
};
