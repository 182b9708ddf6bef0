#pragma once
#include "world/objects/thing_controller.h"

class SpecialtyMakerData;
class SpecialtyMakerObject;

InstanceID IdOf(const SpecialtyMakerData& data);

// One specialty maker in the field, and what floats above it. What is shown does nothing while it is not loaded.
class SpecialtyMakerController final : public ProductionController<SpecialtyMakerData, SpecialtyMakerObject> {
public:
    explicit SpecialtyMakerController(Ref<SpecialtyMakerData> data);
    int32_t RefId() const override;

    void ShowHands();                     // the picture of the one who helps, or else the cue that invites a visitor
    void ChangeProductState();            // whether it works, and its product's bubble: now, and again when it is done
    void ShowCompleteWidget(bool active); // that bubble, if it has one
    bool CheckSpecialtyData() const;      // it would take the player's hand, and his level lets him
    void UpgradeFx(bool forcePosition);   // only for the owner; true: of a new grade, whose model is not there yet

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
