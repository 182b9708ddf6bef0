#pragma once
#include "world/objects/overlay_object.h"

// The ground of a farm plot: looks sown or empty.
class FarmObject final : public OverlayObject {
public:
    void SetResourceInfo(int32_t propRefID, std::string resName) {
        modelID = propRefID;
        modelName = std::move(resName);
    }
    void SetFarmState(bool crop) { hasCrop = crop; }
    void UpdateView();

    void Awake() override;
    void OnLoadResource();
    void OnFreeResource();
    void OnEnterOverlayRenderMode() override;
    Vec3 GetCameraLookAtPosition() override;

private:
    int32_t modelID = 0;
    std::string modelName;
    Ptr<SceneObject> modelObject;
    bool hasCrop = false;
};
