#pragma once
#include "engine/object/component.h"

class PropGrids;

// The railroad crossing. While it is closed its barriers are down, and two fixtures keep everybody off the land behind.
class TrainStation final : public Component {
public:
    Ptr<PropGrids> railroadGrids, leftAreaGrids; // each with a TraitPropFixture
    Ptr<SceneObject> crossBar1, crossBar2;       // their hinges. The arms on them lean inwards, to lie level in the end

    void OnEnable() override;
    void UpdateRailroad(bool open); // the barriers take a second

private:
    Quat BarrierRotation(float side) const;
    Routine TurnBarriers();
    bool isOpened = false;
};
