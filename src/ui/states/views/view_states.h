// The states that show the town in a different way, or not at all.
#pragma once
#include "ui/states/manager/ui_state_base.h"

// Shows the whole town from above. A tap sends the player to that place, and when the map closes, the camera looks at
// the player. A tap on a place's name closes the map, and the camera moves to that place.
class UIStateBirdsEyeView final : public UIStateBase {
public:
    UIStateBirdsEyeView() : UIStateBase(UIState::BirdsEyeView) {}

    void Enter() override;
    Routine Run() override;
    void GiveUp() override;
    bool HasCameraStateControl() const override { return true; }
    int GetTouchLayerMask() const override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;

private:
    void SeeThroughFog();
};

// Hides everything but the town, so that a screen can take a photo of it. That screen must be on the overlay, because
// the rest of the UI is disabled.
class UIStateScreenShot final : public UIStateBase {
public:
    explicit UIStateScreenShot(bool isNameCardMode)
        : UIStateBase(UIState::ScreenShot), isNameCardMode(isNameCardMode) {}

    void Enter() override;
    void Update() override;
    // Drags move the view, unless the photo is a name card, which doesn't show the town. Taps do nothing.
    InputResult OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) override {
        return isNameCardMode ? InputResult::OverrideAndReturn : InputResult::Override;
    }
    InputResult OnTouchEnd(Ray, Vec3) override;

private:
    const bool isNameCardMode;
};

enum class FullScreenUI { BuyItem };

// A layout with a UI root of its own. If `turnOffBackground` is set, neither the other widgets nor the town are drawn.
class UIStateFullScreenView final : public UIStateBase {
public:
    UIStateFullScreenView(FullScreenUI fsUI, bool turnOffBackground, Action<Ptr<SceneObject>> initializer)
        : UIStateBase(UIState::FullScreenView), fsUI(fsUI), turnOffBackground(turnOffBackground),
          initializer(std::move(initializer)) {}

    void Enter() override;
    void Leave() override;
    InputResult OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) override { return InputResult::OverrideAndReturn; }

private:
    const FullScreenUI fsUI;
    const bool turnOffBackground;
    Action<Ptr<SceneObject>> initializer; // called with the layout
};
