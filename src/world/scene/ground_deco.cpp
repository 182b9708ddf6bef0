/*
 * Loading from the pool and loading the grids both run the three Update functions. These store
 * nothing and read the current state each time, so each can also be called alone after a change.
 */
#include "world/scene/ground_deco.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "world/decorations/trait_rainbow.h"
#include "world/scene/ground.h"

COMPONENT(GroundDeco, Component, (uptownClouds, uptownTrees, leftTownClouds, pondBalloons, postBox, talkTree, rainbows))

static void SetActiveIfPresent(Ptr<SceneObject> part, bool shown) {
    if (part) part->SetActive(shown);
}

void GroundDeco::OnLoadPool() {
    // In map tool mode, loading leaves the objects as the template has them.
    if (!GameManager->IsMapToolMode()) OnBeforeLoadingGrids();
}

void GroundDeco::OnBeforeLoadingGrids() {
    UpdatePond();
    UpdateUptown();
    UpdateLeftTown();
}

void GroundDeco::UpdatePond() {
    auto town = DataManager::Instance().Town;
    // Missing town or contest data counts as no contest, and hides the balloons.
    SetActiveIfPresent(pondBalloons, town && town->PondFishing && town->PondFishing->IsStarted());
}

void GroundDeco::UpdateUptown() {
    // Asks Ground, so that the clouds go by the same rule that opens the crossing.
    SetActiveIfPresent(uptownClouds, !Ground::IsRailroadOpen());
    SetActiveIfPresent(uptownTrees, !Ground::IsRailroadOpen());
}

void GroundDeco::UpdateLeftTown() { SetActiveIfPresent(leftTownClouds, !Ground::IsRailroadOpen()); }

void GroundDeco::ApplyLuminance(float rainbowValue) {
    for (auto& rainbow : rainbows) rainbow->ratio = rainbowValue;
}
