#pragma once
#include "world/objects/model_holder.h"

class DiggingCrew;

// The growth on a lot, from the template "+Site". When the lot is opened, four lemurs run in and dig, and the growth
// sinks away in a cloud of soil.
class SiteObject final : public ModelHolder {
public:
    ~SiteObject() override;

    // Plays the opening animation on a lot of `width` x `height` cells. The object has to be active. `onCleared` is
    // called at the end, and should free this object. If the animation is interrupted, for example because the player
    // goes indoors, it ends when the object is active again.
    void OpenSite(int width, int height, Action<> onCleared);
    void ApplyQualitySetting(); // shows or hides the model's grass

    void OnEnable() override;

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;

    Routine DoOpenSite(float radius);
    Routine Sink();
    void EndOpening();
    void SetSolid(bool solid);

    Action<> whenCleared; // set while the animation is running
    Ref<DiggingCrew> crew;
};
