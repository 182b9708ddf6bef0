#pragma once
#include "ui/states/manager/ui_state_base.h"

// Base of the states in which a catalogue is open and the player holds nothing. A drag moves the camera and a tap ends
// the state, but not in a tutorial.
class CatalogueState : public UIStateBase {
public:
    // The IDs of the catalogue's screen, and of a tooltip hidden together with it.
    CatalogueState(UIState id, std::string catalogueID, std::string tooltipID)
        : UIStateBase(id), catalogueID(std::move(catalogueID)), tooltipID(std::move(tooltipID)) {}

    void Enter() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;

private:
    const std::string catalogueID;
    const std::string tooltipID;
    bool dragWorld = false;     // a touch has begun, and dragging it moves the camera
    bool isMinDistance = false; // the touch may still be a tap
};
