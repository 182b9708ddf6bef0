#pragma once
#include "ui/states/manager/ui_state_base.h"
#include "world/objects/outdoor_grid_object_controller.h"

// The player picks things of the town up, and moves, turns or stores them.
class UIStatePlaceOutdoorSelect : public UIStateBase { // TODO the touches, the bars, the requests
public:
    explicit UIStatePlaceOutdoorSelect(Ptr<OutdoorGridObjectController> picked)
        : UIStateBase(UIState::PlaceOutdoorSelect), targetCtrl(picked) {}
    Ptr<OutdoorGridObjectController> GetTargetCtrl() const { return targetCtrl; } // null: nothing is picked up
    // What is picked up has been loaded anew, and this is its scene object now.
    void ChangeCompleteTarget(Ptr<SceneObject>) { targetCtrl->UpdatePhysics(/*floatingInPlaceMode=*/true); }

private:
    Ptr<OutdoorGridObjectController> targetCtrl;
};
