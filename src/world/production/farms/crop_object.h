#pragma once
#include "protocol/record.h"
#include "world/objects/overlay_object.h"

// The crop on a farm plot. TODO its model, growth and effects; this one only remembers its state.
class CropObject final : public OverlayObject {
public:
    int32_t modelID = 0;
    std::string modelName;
    DateTime growAt;
    int growths = 0;
    bool helpCueVisible = false, watered = false;

    void SetResourceInfo(int32_t cropRefID, std::string resName) {
        modelID = cropRefID;
        modelName = std::move(resName);
    }
    void SetCropState(DateTime at, int /*growTimeInMinutes*/) { growAt = at; }
    void EnqueueCropState(DateTime at, int growTimeInMinutes) { SetCropState(at, growTimeInMinutes); }
    void EnqueueGrow() { ++growths; }
    void OnDisappear() { Destroy(object); }
    void PlayWateringAnim(float /*animTime*/) { watered = true; }
    void ShowNeedHelp() { helpCueVisible = true; }
    void HideNeedHelp() { helpCueVisible = false; }
    void OnFreeResource() {}
};
