#pragma once
#include "world/objects/outdoor_grid_object_controller.h"

class CropObject;
class FarmData;
class FarmObject;

// One farm plot in the field: the ground, the crop on it and the picture of the friend who watered it.
class FarmController final : public OutdoorGridObjectController {
public:
    Ref<FarmData> Data;     // shared with DataManager
    Ptr<FarmObject> Object; // false while the plot is not loaded
    Ptr<CropObject> Crop;

    explicit FarmController(Ref<FarmData> data);
    void SetData(Ref<FarmData> data);
    Ptr<SceneObject> GetSceneObject() const;

    void SeedCrop();
    void UpdateCrop();
    void HarvestCrop();
    void WateringCrop(float animTime);
    void SetNeedHelp();
    void SetHelpVisiable(bool isShow);
    void SetHelpedUser();

    void UpdatePhysics(bool floatingInPlaceMode) override;
    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;
    void OnChangeOverlayRenderMode(bool enabled) override;
    void OnLoad() override;
    void OnFree() override;
    void OnPlace() override;
    void OnUnplace() override;

private:
    void LoadCrop();
    bool ShowsHelp() const;
    Ptr<SceneObject> helperWidget;
};
