#pragma once
#include "world/objects/model_holder.h"

class DiggingCrew;

// The holder "+Site". When its lot is opened, four lemurs run in and dig, and it sinks away in a cloud of soil.
class SiteObject final : public ModelHolder {
public:
    ~SiteObject() override;

    // Plays that show on a lot of so many cells, while this is on. `onCleared` is to free this. A show that is cut off,
    // as by the way indoors, ends when this is on again.
    void OpenSite(int width, int height, Action<> onCleared);
    void ApplyQualitySetting(); // to the model's grass

    void OnEnable() override;

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;

    Routine DoOpenSite(float radius);
    Routine Sink();
    void EndShow();
    void SetSolid(bool solid);

    Action<> afterShow; // set while the show runs
    Ref<DiggingCrew> crew;
};
