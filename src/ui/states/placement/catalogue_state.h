#pragma once
#include "ui/states/manager/ui_state_base.h"

// A catalogue is open, and nothing is in hand. A drag moves the camera and a tap ends the state; not so in a tutorial.
class CatalogueState : public UIStateBase {
public:
    // The ids of its screen, and of a tooltip that must go with that.
    CatalogueState(UIState id, std::string catalogueID, std::string tooltipID)
        : UIStateBase(id), catalogueID(std::move(catalogueID)), tooltipID(std::move(tooltipID)) {}

    void Enter() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;

private:
    const std::string catalogueID;
    const std::string tooltipID;
    bool dragWorld = false;     // a touch is under way
    bool isMinDistance = false; // it may still be a tap
};
