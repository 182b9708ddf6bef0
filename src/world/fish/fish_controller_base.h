#pragma once
#include "world/objects/object_controller.h"

class FishBody;

// Creates and frees the scene object of one fish of any kind.
class FishControllerBase : public ObjectController {
public:
    using ObjectController::ObjectController;
    Ptr<SceneObject> GetSceneObject() const final { return holder; }
    void Despawn(); // does nothing if there is no scene object

protected:
    // Creates the holder in the scene's FishGroup. The model is loaded in the holder's first frame.
    template<class Body> Ptr<Body> CreateObject(const Blueprint::Fish& row) {
        auto body = CreateHolder(row)->Add<Body>();
        body->SetSpecies(row);
        return body;
    }
    void UpdateVisibility();  // hides the object while the player is indoors
    bool NeedsObject() const; // whether the player is outdoors, but the fish has no object yet

private:
    Ptr<SceneObject> CreateHolder(const Blueprint::Fish& row);
    Ptr<SceneObject> holder;
};

std::vector<Ref<Blueprint::Fish>> ShuffledFishOf(Blueprint::FishHabitat habitat);
