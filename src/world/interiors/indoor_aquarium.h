// The tanks of the aquarium's room.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class BoxCollider;
class ClipPlayer;

// On a tank, beside the box in which its fish swim.
class AquariumTank final : public Component {
public:
    Ptr<SceneObject> feedObj; // what a visitor touches to feed them
    Ptr<ClipPlayer> feedAnim;

    void Start() override;
};

// On the room's root. Each of the three grades has a tank for either habitat, and a view of each.
class IndoorAquarium final : public Component {
public:
    using Habitat = Blueprint::FishHabitat;
    std::vector<Ptr<SceneObject>> seaTanks, riverTanks;     // by grade
    std::vector<Ptr<SceneObject>> seaCameras, riverCameras; // by grade; all have one parent

    void SetCurrentGrade(int grade); // shows its two tanks alone; a grade without tanks changes nothing
    Ptr<AquariumTank> CurrentTank(Habitat habitat) const;
    Ptr<BoxCollider> CurrentVolume(Habitat habitat) const;

    void ActiveCamera(Habitat habitat, int grade);
    void DeactiveCamera();

private:
    Ptr<SceneObject> currentSea, currentRiver;
};
