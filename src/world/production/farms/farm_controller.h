#pragma once
#include "world/objects/thing_controller.h"

class CropObject;
class FarmData;
class FarmObject;

InstanceID IdOf(const FarmData& data);

// A farm plot outdoors: the ground, the crop on it, and the portrait of the player who has watered it.
class FarmController final : public ProductionController<FarmData, FarmObject> {
public:
    Ptr<CropObject> Crop; // null while nothing grows, and while the plot is not loaded

    explicit FarmController(Ref<FarmData> data);
    int32_t RefId() const override;

    // Shows the crop in Data, or updates it if it is already shown. Does nothing while the plot isn't loaded.
    void SeedCrop();
    void HarvestCrop();    // fades the crop out and shows bare ground
    void RefreshCrop();    // calls SeedCrop or HarvestCrop, depending on Data
    void ShowSownGround(); // used until the server has reported the crop
    void WateringCrop(float animTime);
    void SetHelpVisiable(bool mayHelp); // `mayHelp`: the player may still water crops in this town
    void SetNeedHelp();                 // during a visit, shows or hides the mark that asks for water
    void SetHelpedUser();               // shows or removes the portrait of the player who has watered the crop

    void UpdatePhysics(bool floatingInPlaceMode) override;
    void OnLoad() override;
    void OnFree() override;
    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void OnChangeOverlayRenderMode(bool enabled) override;
    void LoadCrop();
    void UpdateCrop();
    Ptr<SceneObject> helperWidget;
    bool isUseHelp = true;
};
