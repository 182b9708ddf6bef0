#pragma once
#include "core/resources/poolable_component.h"

class TraitRainbow;

// The component on the root of a map's decoration. Shows and hides objects, depending on the level of the town's owner
// and the town's state. A map may lack any of these objects.
class GroundDeco final : public PoolableComponent {
public:
    Ptr<SceneObject> uptownClouds, uptownTrees, leftTownClouds; // hide the land behind the closed crossing
    Ptr<SceneObject> pondBalloons;                              // shown during a fishing contest
    Ptr<SceneObject> postBox, talkTree;
    std::vector<Ptr<TraitRainbow>> rainbows;

    void OnLoadPool() override;
    void UpdatePond();
    void UpdateUptown();
    void UpdateLeftTown();
    void OnBeforeLoadingGrids(); // calls the three Update functions
    void ApplyLuminance(float rainbowValue);
};
