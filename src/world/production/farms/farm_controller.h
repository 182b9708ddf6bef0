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
    void UpdateCrop();
    void HarvestCrop();
    void WateringCrop(float animTime);
    void SetNeedHelp();
    void SetHelpVisiable(bool isShow);
    void SetHelpedUser();

    void UpdatePhysics(bool floatingInPlaceMode) override;
    void OnLoad() override;
    void OnFree() override;
    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void OnChangeOverlayRenderMode(bool enabled) override;
    void LoadCrop();
    bool ShowsHelp() const;
    Ptr<SceneObject> helperWidget;
};
