#pragma once
#include "core/resources/poolable_component.h"

class TraitRainbow;

// On the root of a map's decoration: what comes and goes with the level of the town's owner and the town's state.
// A map may lack any of it.
class GroundDeco final : public PoolableComponent {
public:
    Ptr<SceneObject> uptownClouds, uptownTrees, leftTownClouds; // hide the land behind the closed crossing
    Ptr<SceneObject> pondBalloons;                              // during a contest
    Ptr<SceneObject> postBox, talkTree;
    std::vector<Ptr<TraitRainbow>> rainbows;

    void OnLoadPool() override;
    void UpdatePond();
    void UpdateUptown();
    void UpdateLeftTown();
    void OnBeforeLoadingGrids(); // all three
    void ApplyLuminance(float rainbowValue);
};
