#pragma once
#include "world/creatures/animal_object.h"
#include "world/objects/object_controller.h"

class AnimalData;

// A wild animal after it has appeared. Its scene object is created the first time the player is outdoors.
class AnimalController final : public ObjectController {
public:
    explicit AnimalController(Ref<AnimalData> data);
    ~AnimalController() override;

    const Ref<AnimalData> Data;
    Ptr<AnimalObject> Object;

    Ptr<SceneObject> GetSceneObject() const override { return Object ? Object->object : nullptr; }
    E_ANIMAL_STATE GetAnimalCurrentState() const { return Object ? Object->GetCurrentState() : E_ANIMAL_STATE::IDLE; }
    bool IsLeaving() const { return leaving; } // true once Disappear has been called

    void UpdateIdleStateForce(); // the animal stops, looks around, and no longer roams
    // The animal flees from the player, and is despawned a second later. If nobody can see it, it is despawned
    // immediately.
    void Disappear();
    void ResetPhysics() override;
    void Despawn(); // called only by the AnimalManager

private:
    void Spawn();
    bool leaving = false;
};
