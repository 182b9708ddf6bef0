// Where the player was before a journey that may lead back there.
#pragma once
#include "core/game/world_scene_data.h"
#include "state/session/peer_location.h"

struct WarpContext : Obj {
    WorldSceneData preScene;
    LocalPosition prePos;
    bool playerActive = false; // whether the player's character appears at the destination
};

struct WarpToOpenRoadShop final : WarpContext {
    WarpToOpenRoadShop() { playerActive = true; }
};

struct WarpToTakeTrainContext final : WarpContext {
    int64_t townID = 0; // where the train goes
};
