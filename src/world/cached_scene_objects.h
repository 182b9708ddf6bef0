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

// The unique objects of a town's scene: the groups that contain every object of the world, the camera, the controllers,
// and the map's ground. All of them are destroyed with the scene. Available as GameManager->Scene.
struct CachedSceneObjects final : Obj {
    CachedSceneObjects(); // creates the groups
    ~CachedSceneObjects() override;

    Ptr<SceneObject> FXGroup, CharacterGroup, FishGroup; // shown both outdoors and indoors
    Ptr<SceneObject> World, AnimalGroup, PlantGroup, BuildingGroup, WildGroup, OutdoorPropGroup; // only outdoors
    Ptr<SceneObject> OutdoorMarkGroup;               // only outdoors: the marks above objects
    Ptr<SceneObject> InteriorGroup, IndoorPropGroup; // only indoors
    Ptr<SceneObject> Ground, GroundDeco, FieldSlot;  // parts of the map; null while no map is loaded
    Ptr<::Train> Train;                              // null unless a train is in the town; the train sets this itself

    Ptr<SceneObject> TownCamera;
    Ptr<::QualityController> QualityController;
    Ptr<::CameraController> CameraController;
    Ptr<::EnvironmentController> EnvironmentController;

    Ptr<Camera> MainCamera() const;
    Ptr<PlayerCamera> GetPlayerCamera() const; // null outside a town's scene
    Ptr<::Ground> GetGround() const;
    Ptr<::GroundDeco> GetGroundDeco() const;
    // Returns the first component of type T in the room on screen, or null.
    template<class T> Ptr<T> FindInRoom() const {
        return InteriorGroup ? InteriorGroup->GetInChildren<T>(/*activeOnly=*/true) : nullptr;
    }

    void InitWorldScene(); // creates the groups, camera and controllers of a new town's scene
    // Creates only the controllers, for a scene that has its own camera.
    void InitWorldEnvironment(Ptr<Camera> camera, Ptr<Light> light);
    void SetIndoorMode(bool indoorMode);

    // Loads the ground and its decoration in advance. A map of type 1 consists of the templates "ground01",
    // "ground_deco01" and "FieldSlot01". Only the ground has to exist.
    void PreloadWorldInObjectPool(int32_t mapType);
    // Creates the map. Its decoration may appear later. Throws a SystemResultException if the ground is missing.
    void RebuildWorldScene(int32_t mapType);
    bool IsWorldReady() const; // false: the ground is still being loaded
    void UnloadWorldScene();   // also destroys all cutscenes

    // Objects attached with these two functions aren't destroyed when another scene is loaded.
    void AttachRunner(Ptr<SceneObject> runner);
    void AttachMovie(Ptr<SceneObject> movie);

private:
    struct Load { // a template loaded in the background
        Ref<AssetRequest> request;
        std::string name;
        int64_t id = 0; // ID of the ResourceManager's operation; 0: none is running
        void Cancel();
    };
    static void SpawnTemplate(Load& load, const std::string& name, bool inBackground, Action<Ptr<SceneObject>> use);
    void CreateGroups();
    Ptr<SceneObject> AddToWorld(Ptr<SceneObject> object, const std::string& name) const;

    Ptr<SceneObject> objectRoot, runnerRoot, movieRoot;
    Load groundLoad, groundDecoLoad;
};
