#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"

class HelpCue;
class TraitRoutineQ;

// The crop on a farm plot. Its model has a child for each stage, "0" to "2": sown during the first half of its time,
// then growing, and finally ripe. Its animations are queued: they wait for the model, and for earlier animations.
class CropObject final : public ModelHolder {
public:
    enum Stage { NoStage = -1, Sown, Growing, Ripe };

    void SetResourceInfo(int32_t cropRefID, std::string resName);
    void SetCropState(DateTime growAt, int growTimeInMinutes); // the crop then grows automatically, in server time
    void EnqueueCropState(DateTime growAt, int growTimeInMinutes);
    void EnqueueGrow(); // after the queued animations, shows the stage that the crop has reached
    void OnDisappear(); // fades the crop out, then destroys it
    void PlayWateringAnim(float animTime);
    void ShowNeedHelp() { SetHelpCueVisible(true); }
    void HideNeedHelp() { SetHelpCueVisible(false); }

    Stage ShownStage() const { return viewLevel; } // the stage that is shown or fading in
    bool IsHelpCueVisible() const { return helpCueVisible; }

    void Awake() override;

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    Ptr<SceneObject> PlantsOf(Stage stage) const;
    void GrowAt(DateTime time, Stage stage);
    Routine Grow(Stage stage); // NoStage: grows to growLevel
    Routine Disappear();
    Routine Watering(float animTime);
    void SetHelpCueVisible(bool visible);
    void UpdateHelpCue();

    Ptr<TraitRoutineQ> routineQ;
    Stage growLevel = Sown, viewLevel = NoStage;
    bool helpCueVisible = false;
    Ptr<HelpCue> helpCue;
    Ptr<SceneObject> waterDrops;
};
