// The three basic states, to which every other state returns. UIManager::ChangeToBasicState chooses one of them.
#pragma once
#include "ui/states/manager/ui_state_base.h"

// Normal play: the whole HUD is visible, and objects can be tapped.
class UIStateNormal final : public UIStateBase {
public:
    explicit UIStateNormal(bool emotionView = false) : UIStateBase(UIState::Normal), emotionView(emotionView) {}

    void Enter() override;
    void Leave() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    bool IsTargetActionAllowed() const override { return true; }

private:
    const bool emotionView; // keeps the emotion screen open
};

// Shows only the parts of the HUD that the tutorial has unlocked. In the town, only the tutorial's exclusive target can
// be tapped.
class UIStateTutorial final : public UIStateBase {
public:
    UIStateTutorial() : UIStateBase(UIState::Tutorial) {}
    void Enter() override;
    Routine Run() override;
};

// Base of the states that consume every touch, so that nothing else reacts to it.
class UIStateBlockingTouches : public UIStateBase {
public:
    using UIStateBase::UIStateBase;
    InputResult OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) final { return InputResult::OverrideAndReturn; }
    InputResult OnTouchMove(Ray, Vec3) final { return InputResult::OverrideAndReturn; }
    InputResult OnTouchEnd(Ray, Vec3) final { return InputResult::OverrideAndReturn; }
};

// The player only watches.
class UIStateCinematic final : public UIStateBlockingTouches {
public:
    UIStateCinematic() : UIStateBlockingTouches(UIState::Cinematic) {}
    void Enter() override;
};
