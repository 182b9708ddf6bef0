#pragma once
#include "engine/object/scene_object.h"

// The groups under which every object of the world is placed.
struct CachedSceneObjects final : Obj { // TODO the cameras, the ground and the other groups
    Ptr<SceneObject> FXGroup = SceneObject::Create("FX"), CharacterGroup = SceneObject::Create("Character"),
                     OutdoorPropGroup = SceneObject::Create("Prop (Outdoor)");

    void AttachRunner(Ptr<SceneObject> runner); // outlasts all scene loads from then on
private:
    Ptr<SceneObject> runnerRoot;
};
