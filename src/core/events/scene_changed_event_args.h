// What the events of a scene change carry. Their class tells where the player arrives.
#pragma once
#include "core/game/scene_type.h"
#include "state/world_scene_data.h"

class SceneChangedEventArgs : public Obj {
public:
    explicit SceneChangedEventArgs(SceneType type) : sceneType(type) {}
    const SceneType sceneType;
};

class TownSceneChangedEventArgs : public SceneChangedEventArgs {
public:
    explicit TownSceneChangedEventArgs(const WorldSceneData& before)
        : SceneChangedEventArgs(SceneType::Town), prev(before) {}
    const WorldSceneData prev; // where the player was
};

class IndoorSceneChangedEventArgs final : public TownSceneChangedEventArgs {
    using TownSceneChangedEventArgs::TownSceneChangedEventArgs;
};

class OutdoorSceneChangedEventArgs final : public TownSceneChangedEventArgs {
    using TownSceneChangedEventArgs::TownSceneChangedEventArgs;
};
