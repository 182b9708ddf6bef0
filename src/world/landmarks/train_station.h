#pragma once
#include "engine/object/component.h"

class PropGrids;

// The railroad crossing. While it is closed, its barriers are down and two fixtures block it and the main bridge.
class TrainStation final : public Component {
public:
    Ptr<PropGrids> railroadGrids, leftAreaGrids; // each with a TraitPropFixture
    Ptr<SceneObject> crossBar1, crossBar2; // the barriers' hinges; a raised arm leans inwards, a lowered one is level

    void OnEnable() override;
    void UpdateRailroad(bool open); // opens or closes the crossing; its barriers move for a second

private:
    Quat BarrierRotation(float side) const;
    Routine TurnBarriers();
    bool isOpened = false;
};
