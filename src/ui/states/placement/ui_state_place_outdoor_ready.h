#pragma once
#include "ui/states/manager/ui_state_base.h"

// The outdoor catalogue is open. A drag over the town moves the view, and a tap closes it.
class UIStatePlaceOutdoorReady final : public UIStateBase {
public:
    UIStatePlaceOutdoorReady() : UIStateBase(UIState::PlaceOutdoorReady) {}

    void Enter() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;

private:
    bool dragWorld = false;     // a touch is under way
    bool isMinDistance = false; // and is still a tap
};
