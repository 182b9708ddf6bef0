#pragma once
#include "engine/object/scene_object.h"

class AssetRequest;
class Camera;
class CameraController;
class EnvironmentController;
class Ground;
class GroundDeco;
class Light;
class PlayerCamera;
class QualityController;
class Train;

// What a town's scene has once: the groups under which every object of the world is placed, the camera and the
// controllers, and the map's ground. All of it goes with the scene. Reached as GameManager->Scene.
struct CachedSceneObjects final : Obj {
    CachedSceneObjects(); // with the groups
    ~CachedSceneObjects() override;

    Ptr<SceneObject> FXGroup, CharacterGroup, FishGroup;                                         // always shown
    Ptr<SceneObject> World, AnimalGroup, PlantGroup, BuildingGroup, WildGroup, OutdoorPropGroup; // only outdoors
    Ptr<SceneObject> OutdoorMarkGroup;               // only outdoors: what floats above the town's things
    Ptr<SceneObject> InteriorGroup, IndoorPropGroup; // only indoors
    Ptr<SceneObject> Ground, GroundDeco, FieldSlot;  // of the map; null while there is none
    Ptr<::Train> Train;                              // enters itself while it is in the town

    Ptr<SceneObject> TownCamera;
    Ptr<::QualityController> QualityController;
    Ptr<::CameraController> CameraController;
    Ptr<::EnvironmentController> EnvironmentController;

    Ptr<Camera> MainCamera() const;
    Ptr<PlayerCamera> GetPlayerCamera() const; // null outside a town's scene
    Ptr<::Ground> GetGround() const;
    Ptr<::GroundDeco> GetGroundDeco() const;
    template<class T> Ptr<T> FindInRoom() const { // a component of the room on screen; null outdoors
        return InteriorGroup ? InteriorGroup->GetInChildren<T>(/*activeOnly=*/true) : nullptr;
    }

    void InitWorldScene(); // of a new town's scene: groups, camera, controllers
    void InitWorldEnvironment(Ptr<Camera> camera, Ptr<Light> light); // the controllers alone, for a scene's own camera
    void SetIndoorMode(bool indoorMode);

    // A map is the templates "ground01", "ground_deco01" and "FieldSlot01". Only the first must exist.
    void PreloadWorldInObjectPool(int32_t mapType);
    // The decoration may come some frames later. Throws a SystemResultException when the ground is missing.
    void RebuildWorldScene(int32_t mapType);
    bool IsWorldReady() const; // no ground is on its way
    void UnloadWorldScene();   // also ends all cutscenes

    // Both then outlast all scene loads.
    void AttachRunner(Ptr<SceneObject> runner);
    void AttachMovie(Ptr<SceneObject> movie);

private:
    struct Load { // of a template, in the background
        Ref<AssetRequest> request;
        std::string name;
        int64_t id = 0; // with the ResourceManager; 0: none is under way
        void Cancel();
    };
    static void Instance(Load& load, const std::string& name, bool inBackground, Action<Ptr<SceneObject>> use);
    void CreateGroups();
    Ptr<SceneObject> Install(Ptr<SceneObject> object, const std::string& name) const;

    Ptr<SceneObject> objectRoot, runnerRoot, movieRoot;
    Load groundLoad, groundDecoLoad;
};
