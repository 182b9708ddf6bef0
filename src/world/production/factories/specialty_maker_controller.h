#pragma once
#include "world/objects/thing_controller.h"

class SpecialtyMakerData;
class SpecialtyMakerObject;

InstanceID IdOf(const SpecialtyMakerData& data);

// A specialty maker outdoors, with the marks above it. Functions that show something do nothing while it isn't loaded.
class SpecialtyMakerController final : public ProductionController<SpecialtyMakerData, SpecialtyMakerObject> {
public:
    explicit SpecialtyMakerController(Ref<SpecialtyMakerData> data);
    int32_t RefId() const override;

    void UpdateHelperMarks(); // shows the player who has offered help, or the mark that invites a visitor to help
    // Shows whether the maker is working. The bubble with its product appears as soon as it has finished.
    void ChangeProductState();
    void ShowCompleteWidget(bool active); // shows or hides the bubble, if there is one
    // Returns true if the player is a visitor who may help here, and nobody has offered help yet.
    bool CheckSpecialtyData() const;
    // Celebrates an upgrade, if the town is the player's. `forcePosition`: true for a new grade, false for a new level.
    void UpgradeFx(bool forcePosition);

    void OnLoad() override;
    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;
    void SpawnHander(Ptr<SceneObject> socket);
    void ShowHandPossible(Ptr<SceneObject> socket);
    void ShowCompleteProduct();
    void HideCompleteProduct();
    bool IsWorking() const;

    Ptr<SceneObject> handerWidget, possibleHand, completeWidget;
};
