#pragma once
#include "world/objects/object_controller.h"

class FishBody;

// Makes and frees the scene object of one fish, of any kind.
class FishControllerBase : public ObjectController {
public:
    using ObjectController::ObjectController;
    Ptr<SceneObject> GetSceneObject() const final { return holder; }
    void Despawn(); // does nothing when it has no object

protected:
    // The holder in the scene's group of fish; the model comes at its first frame.
    template<class Body> Ptr<Body> CreateObject(const Blueprint::Fish& row) {
        auto body = CreateHolder(row)->Add<Body>();
        body->SetSpecies(row);
        return body;
    }
    // For fish that live outdoors: hides the object while the player is in a room. True: it has none, and is due one.
    bool FollowSideOfDoors();

private:
    Ptr<SceneObject> CreateHolder(const Blueprint::Fish& row);
    Ptr<SceneObject> holder;
};

std::vector<Ref<Blueprint::Fish>> ShuffledFishOf(Blueprint::FishHabitat habitat);
