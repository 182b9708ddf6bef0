#pragma once
#include "state/town/aquarium_data.h"
#include "world/buildings/building_controller.h"

// The aquarium from outside. Above it float a coin when its till is full, else the friends who have fed its fish, and
// for a visitor who may feed them an invitation.
class AquariumController final : public BuildingKind<AquariumData> {
public:
    using Habitat = Blueprint::FishHabitat;
    explicit AquariumController(Ref<BuildingData> data);

    // These do nothing while it has no holder. A mark whose point its sockets lack is not shown.
    void SpawnWidget(); // all that follows
    bool SpawnCoin();   // true: the till is full
    void SpawnHelper(Habitat habitat);
    void UpdateFeed();
    void UpdateTimeCheck(); // waits until the till is full, or for a visitor's next portion of feed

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
