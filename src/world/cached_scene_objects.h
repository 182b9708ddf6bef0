#pragma once
#include "engine/object/scene_object.h"

class Camera;
class CameraController;

// The groups under which every object of the world is placed.
struct CachedSceneObjects final : Obj { // TODO the cameras and the other groups
    Ptr<SceneObject> FXGroup = SceneObject::Create("FX"), CharacterGroup = SceneObject::Create("Character"),
                     OutdoorPropGroup = SceneObject::Create("Prop (Outdoor)");
    Ptr<::CameraController> CameraController;

    Ptr<Camera> MainCamera() const;
    void AttachRunner(Ptr<SceneObject> runner); // outlasts all scene loads from then on
    void InitWorldScene();
    void SetIndoorMode(bool /*indoorMode*/) {}            // TODO which groups show
    void PreloadWorldInObjectPool(int32_t /*mapType*/) {} // TODO the things that every town has
    void RebuildWorldScene(int32_t mapType);
    void UnloadWorldScene();

private:
    Ptr<SceneObject> runnerRoot, ground;
};
