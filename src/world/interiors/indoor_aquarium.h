// The tanks of the aquarium's room.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class BoxCollider;
class ClipPlayer;

// The component on a tank. The fish swim within the BoxCollider on the same object.
class AquariumTank final : public Component {
public:
    Ptr<SceneObject> feedObj; // a visiting player touches this to feed the fish
    Ptr<ClipPlayer> feedAnim;

    void Start() override;
};

// The component on the root of the aquarium's room. Each of its three grades has a tank and a camera for each habitat.
class IndoorAquarium final : public Component {
public:
    using Habitat = Blueprint::FishHabitat;
    std::vector<Ptr<SceneObject>> seaTanks, riverTanks;     // at index grade - 1
    std::vector<Ptr<SceneObject>> seaCameras, riverCameras; // at index grade - 1; all have the same parent

    void SetCurrentGrade(int grade); // shows only that grade's two tanks; does nothing for a grade without tanks
    Ptr<AquariumTank> CurrentTank(Habitat habitat) const;
    Ptr<BoxCollider> CurrentBoundary(Habitat habitat) const;

    void ActiveCamera(Habitat habitat, int grade);
    void DeactiveCamera();

private:
    Ptr<SceneObject> currentSea, currentRiver;
};
