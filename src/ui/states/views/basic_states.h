// The three states to which every other returns. UIManager::ChangeToBasicState chooses among them.
#pragma once
#include "ui/states/manager/ui_state_base.h"

// Ordinary play: the whole HUD is out, and things can be tapped.
class UIStateNormal final : public UIStateBase {
public:
    explicit UIStateNormal(bool emotionView = false) : UIStateBase(UIState::Normal), emotionView(emotionView) {}

    void Enter() override;
    void Leave() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    bool IsTargetActionAllowed() const override { return true; }

private:
    const bool emotionView; // the screen of emotions stays open
};

// Of the HUD there is only what the tutorial has opened, and of the town only its exclusive target can be tapped.
class UIStateTutorial final : public UIStateBase {
public:
    UIStateTutorial() : UIStateBase(UIState::Tutorial) {}
    void Enter() override;
    Routine Run() override;
};

// Base of the states in which a touch reaches nobody.
class UIStateDeafToTouches : public UIStateBase {
public:
    using UIStateBase::UIStateBase;
    InputResult OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) final { return InputResult::OverrideAndReturn; }
    InputResult OnTouchMove(Ray, Vec3) final { return InputResult::OverrideAndReturn; }
    InputResult OnTouchEnd(Ray, Vec3) final { return InputResult::OverrideAndReturn; }
};

// The player only watches.
class UIStateCinematic final : public UIStateDeafToTouches {
public:
    UIStateCinematic() : UIStateDeafToTouches(UIState::Cinematic) {}
    void Enter() override;
};
