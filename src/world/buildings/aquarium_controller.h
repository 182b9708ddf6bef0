#pragma once
#include "state/town/aquarium_data.h"
#include "world/buildings/building_controller.h"

// The aquarium from outside. If its till is full, a coin floats above it, otherwise the pictures of friends who have
// fed its fish. Without the coin, visitors who may feed the fish also see an invitation.
class AquariumController final : public BuildingKind<AquariumData> {
public:
    using Habitat = Blueprint::FishHabitat;
    explicit AquariumController(Ref<BuildingData> data);

    // These do nothing while the aquarium has no holder. A mark is only shown if the building's sockets have its point.
    void SpawnWidget(); // updates all of the following
    bool SpawnCoin();   // true: the till is full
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
    void OnStanding() override;
    Ptr<SceneObject>& HelperWidget(Habitat habitat);
    void ShowOnRoof(Ptr<SceneObject>& mark, const std::string& templateName);

    Ptr<SceneObject> riverHelperWidget, seaHelperWidget, coinWidget, feedWidget;
};
