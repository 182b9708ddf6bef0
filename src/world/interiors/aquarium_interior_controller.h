#pragma once
#include "engine/routine/routine.h"
#include "world/interiors/interior_controller.h"

class AquariumInteriorData;
class ClipPlayer;
class IndoorAquarium;

// The aquarium's room. It shows the fish, the players who have fed them, and the feed for visiting players. The owner
// also sees NPCs, who carry the coins that the fish have earned.
class AquariumInteriorController final : public InteriorController {
public:
    using Habitat = Blueprint::FishHabitat;
    explicit AquariumInteriorController(Ref<AquariumInteriorData> data);
    const Ref<AquariumInteriorData> lData;

    void SpawnFishes();
    void SpawnFish(Ref<Orvo::Fish> fish);
    void DespawnFish(int64_t fishID);

    void SpawnVisitors(); // chooses new random visitors and divides the coins among them
    void DespawnVisitors();

    void SpawnHelper(Habitat habitat); // shows who has fed the fish, and calls UpdateFeed after the feeding animation
    void DespawnHelper(Habitat habitat);
    void UpdateFeed(Habitat habitat);

    void ActiveCamera(Habitat habitat);
    void DeactiveCamera();
    Ptr<SceneObject> GetGuideBook() const { return guidebook; }
    Ptr<IndoorAquarium> GetIndoorAquarium() const { return indoorAquarium; }

private:
    void OnLoad() override;
    void OnFree() override;
    Ptr<SceneObject>& HelperWidget(Habitat habitat);
    Routine UpdateFeedAfter(Ptr<ClipPlayer> feeding, Habitat habitat);

    Ptr<SceneObject> riverHelperWidget, seaHelperWidget, guidebook;
    Ptr<IndoorAquarium> indoorAquarium;
};
