// The states in which the player goes to somebody, talks, or shows a feeling.
#pragma once
#include "ui/states/manager/ui_state_base.h"

class Talk;
struct Identity;

// Somebody speaks in the box at the bottom of the screen. With a talk, that hears NPC_DIALOG_OPEN and NPC_DIALOG_CLOSE,
// and the camera looks past the player at the talker.
class UIStateDialog final : public UIStateBase {
public:
    UIStateDialog(Ptr<Talk> talk, Ptr<Identity> talkerIdentify, int32_t speakerId)
        : UIStateBase(UIState::Dialog), talk(talk), talkerIdentify(talkerIdentify), speakerId(speakerId) {}

    void Enter() override;
    void Update() override; // nothing hides the two
    InputResult OnZoom(float) override { return InputResult::Override; }
    InputResult OnRotate(float) override { return InputResult::Override; }
    bool HasCameraStateControl() const override { return true; }

    const Ptr<Talk> talk; // may be none
    const Ptr<Identity> talkerIdentify;
    const int32_t speakerId;

private:
    void ClearBeforeCamera(Ptr<SceneObject> player);
};

// Runs the routine of an emotion, and waits until the character has taken its pose and left it again.
class UIStateEmotion final : public UIStateBase {
public:
    explicit UIStateEmotion(Routine routine) : UIStateBase(UIState::Emotion), routine(std::move(routine)) {}

    void Enter() override;
    void Update() override;
    bool HasCameraStateControl() const override { return true; }

private:
    Routine routine;
    bool emotionState = false; // the pose has been reached
    float idleTime = 0;        // without it, and without a way to walk
};

// The camera turns to an NPC, the player walks there, and then the action runs, which is to change the state.
// A walk that is called off ends in the basic state.
class UIStateFocusTargetAndMoveTo final : public UIStateBase {
public:
    // With a stopDistance of 0 the player walks onto the target itself.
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
