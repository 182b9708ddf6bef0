// The states in which the town is seen in another way, or not at all.
#pragma once
#include "ui/states/manager/ui_state_base.h"

// The whole town from above. A tap sends the player there, and the view goes to him when the map closes. One on a place's
// name ends the view at that place.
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

// Nothing but the town lies below the screen that takes a picture of it, which must stand on the overlay.
class UIStateScreenShot final : public UIStateBase {
public:
    explicit UIStateScreenShot(bool isNameCardMode)
        : UIStateBase(UIState::ScreenShot), isNameCardMode(isNameCardMode) {}

    void Enter() override;
    void Update() override;
    InputResult OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) override { return InputResult::OverrideAndReturn; }

private:
    const bool isNameCardMode;
};

enum class FullScreenUI { BuyItem };

// A layout with a UI root of its own. With `turnOffBackground`, neither the other widgets nor the town are drawn.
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
    Action<Ptr<SceneObject>> initializer; // is given the layout
};
