#pragma once
#include "engine/routine/routine.h"
#include "world/interiors/interior_controller.h"

class AquariumInteriorData;
class ClipPlayer;
class IndoorAquarium;

// The aquarium's room: its fish, the friends who have fed them, the feed for a visitor, and for its owner the NPCs who
// carry what the fish have earned.
class AquariumInteriorController final : public InteriorController {
public:
    using Habitat = Blueprint::FishHabitat;
    explicit AquariumInteriorController(Ref<AquariumInteriorData> data);
    const Ref<AquariumInteriorData> lData;

    void SpawnFishes();
    void SpawnFish(Ref<Orvo::Fish> fish);
    void DespawnFish(int64_t fishID);

    void SpawnVisitors(); // draws them anew, and shares the coins out among them
    void DespawnVisitors();

    void SpawnHelper(Habitat habitat); // and UpdateFeed, once the tank's feeding has ended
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
