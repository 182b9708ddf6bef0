#pragma once
#include "world/objects/thing_controller.h"

class CropObject;
class FarmData;
class FarmObject;

InstanceID IdOf(const FarmData& data);

// One farm plot in the field: the ground, the crop on it and the picture of the friend who watered it.
class FarmController final : public ProductionController<FarmData, FarmObject> {
public:
    Ptr<CropObject> Crop; // null while nothing grows, and while the plot is not loaded

    explicit FarmController(Ref<FarmData> data);
    int32_t RefId() const override;

    // Shows the crop that Data names, or updates the one shown. Does nothing while the plot is not loaded.
    void SeedCrop();
    void HarvestCrop();    // the crop fades, and the ground lies bare
    void ShowCrop();       // one of the two, as Data says
    void ShowSownGround(); // before the server has told of the crop
    void WateringCrop(float animTime);
    void SetHelpVisiable(bool mayHelp); // whether a visitor may water any plot of this town
    void SetNeedHelp();                 // shows that visitor the cue of a crop that nobody has watered
    void SetHelpedUser();               // shows or removes the picture of who has watered it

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
