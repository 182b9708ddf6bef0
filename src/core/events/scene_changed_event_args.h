// The parameter of SCENE_PREPARING and SCENE_CHANGED. In a town, its class shows whether the new scene is indoors.
#pragma once
#include "core/game/scene_type.h"
#include "core/game/world_scene_data.h"

class SceneChangedEventArgs : public Obj {
public:
    explicit SceneChangedEventArgs(SceneType type) : sceneType(type) {}
    const SceneType sceneType;
};

// Copies the IDs by value from the scene data as it was before the change, so they stay the same
// when that data is overwritten.
class TownSceneChangedEventArgs : public SceneChangedEventArgs {
public:
    explicit TownSceneChangedEventArgs(const WorldSceneData& before)
        : SceneChangedEventArgs(SceneType::Town), prevTownID(before.TownID), prevTownRefID(before.TownRefID),
          prevBuildingID(before.BuildingID), prevBuildingRefID(before.BuildingRefID), prevInteriorID(before.InteriorID),
          prevInteriorRefID(before.InteriorRefID) {}

    // Where the player was.
    const int64_t prevTownID;
    const int32_t prevTownRefID;
    const InstanceID prevBuildingID;
    const int32_t prevBuildingRefID;
    const InstanceID prevInteriorID;
    const int32_t prevInteriorRefID;
};

// Adds no data: a listener recognizes the indoor case by the type, as GetParam returns null if the
// object isn't of the requested class.
class IndoorSceneChangedEventArgs final : public TownSceneChangedEventArgs {
    using TownSceneChangedEventArgs::TownSceneChangedEventArgs;
};

// IsSameTownAgain in world_event_manager.cpp asks for this class and compares prevTownID and
// prevTownRefID with the loaded town.
class OutdoorSceneChangedEventArgs final : public TownSceneChangedEventArgs {
    using TownSceneChangedEventArgs::TownSceneChangedEventArgs;
};
