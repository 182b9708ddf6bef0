#pragma once
#include "protocol/record.h"
#include "world/objects/model_holder.h"

// The crop on a farm plot. TODO growth and effects; this one shows its model and remembers its state.
class CropObject final : public ModelHolder {
public:
    DateTime growAt;
    int growths = 0;
    bool helpCueVisible = false, watered = false;

    void SetResourceInfo(int32_t cropRefID, std::string resName) {
        ModelHolder::SetResourceInfo(
            {.kind = ModelKinds::crop, .name = std::move(resName), .id = cropRefID, .asyncLoad = true});
    }
    void SetCropState(DateTime at, int /*growTimeInMinutes*/) { growAt = at; }
    void EnqueueCropState(DateTime at, int growTimeInMinutes) { SetCropState(at, growTimeInMinutes); }
    void EnqueueGrow() { ++growths; }
    void OnDisappear() { Free(); }
    void PlayWateringAnim(float /*animTime*/) { watered = true; }
    void ShowNeedHelp() { helpCueVisible = true; }
    void HideNeedHelp() { helpCueVisible = false; }
};
