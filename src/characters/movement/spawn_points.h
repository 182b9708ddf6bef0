// Where characters appear, and where they walk to.
#pragma once
#include "characters/base/character_base.h"
#include "foundation/log/not_built.h"
#include <optional>

namespace SceneHelper { // TODO these searches, and the other spawn points
struct StandingSpot {
    Vec2 position;
    float height = 0, angle = 0;
};

inline std::optional<Pose> FindSpawnPoint(std::string /*name*/) {
    NotBuilt("SceneHelper::FindSpawnPoint");
    return {};
}

inline StandingSpot FindEmptyPositionAroundActor(
    Ptr<PhysicalObject> /*actor*/, float /*optimalDistance*/, int /*searchRadius*/) {
    NotBuilt("SceneHelper::FindEmptyPositionAroundActor");
    return {};
}

inline Vec3 GetApproachPos(Ptr<SceneObject> /*actor*/, Ptr<SceneObject> target, float /*distance*/) {
    NotBuilt("SceneHelper::GetApproachPos");
    return target->WorldPosition();
}
}
