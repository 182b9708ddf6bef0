#pragma once
#include "state/town/aquarium_data.h"
#include "world/buildings/building_controller.h"

// The outside of the aquarium. A coin floats above it while its till is full. Otherwise, it shows portraits of the
// players who have fed its fish, and an invitation to visitors who may feed them.
class AquariumController final : public BuildingKind<AquariumData> {
public:
    using Habitat = Blueprint::FishHabitat;
    explicit AquariumController(Ref<BuildingData> data);

    // The marks above the building are shown only while Object isn't null, and only if it has points for them.
    void SpawnWidget(); // updates all marks
    bool SpawnCoin();   // shows or removes the coin; returns true if the till is full
    void SpawnHelper(Habitat habitat);
    void UpdateFeed();
    // Schedules the next update: when the till is full or, for a visitor, when the next portion of feed is available.
    void UpdateTimeCheck();

    void DespawnHelper(Habitat habitat);
    void DespawnCoin();
    void DespawnFeed();
    void OnFree() override;

private:
    BuildingRow Row() const override;
    void OnBuildingShown() override;
    Ptr<SceneObject>& HelperWidget(Habitat habitat);
    void ShowOnRoof(Ptr<SceneObject>& mark, const std::string& templateName);

    Ptr<SceneObject> riverHelperWidget, seaHelperWidget, coinWidget, feedWidget;
};
