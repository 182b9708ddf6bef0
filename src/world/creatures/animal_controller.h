#pragma once
#include "world/creatures/animal_object.h"
#include "world/objects/object_controller.h"

class AnimalData;

// A wild animal that is there. It gets its object when the player is first outdoors.
class AnimalController final : public ObjectController {
public:
    explicit AnimalController(Ref<AnimalData> data);
    ~AnimalController() override;

    const Ref<AnimalData> Data;
    Ptr<AnimalObject> Object;

    Ptr<SceneObject> GetSceneObject() const override { return Object ? Object->object : nullptr; }
    E_ANIMAL_STATE GetAnimalCurrentState() const { return Object ? Object->GetCurrentState() : E_ANIMAL_STATE::IDLE; }
    bool IsLeaving() const { return leaving; } // Disappear has been called

    void UpdateIdleStateForce(); // it stops, looks around and roams no more
    void Disappear();            // it flees from the player, and is despawned a second later
    void ResetPhysics() override;
    void Despawn(); // for its manager

private:
    void Spawn();
    bool leaving = false;
};
