/*
 * Shows a crop passing through its stages and runs its animations one at a time. Server time
 * determines growLevel, the stage reached, and Grow then brings viewLevel, the stage on the model,
 * up to it with a cross-fade. The time triggers don't touch the model themselves but enqueue Grow,
 * so a new stage waits for a fade or watering in progress. The queue is paused until the model is
 * loaded, because the routines work on the model's children.
 */
#include "world/production/farms/crop_object.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "world/objects/thing_marks.h"
#include "world/production/help_cue.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(CropObject, ModelHolder)

void CropObject::Awake() {
    ModelHolder::Awake();
    routineQ = GetOrAdd<TraitRoutineQ>();
    routineQ->Pause();
}

// ---- the model

void CropObject::SetResourceInfo(int32_t cropRefID, std::string resName) {
    ModelHolder::SetResourceInfo(
        {.kind = ModelKinds::crop, .name = std::move(resName), .id = cropRefID, .asyncLoad = true});
}

Ptr<SceneObject> CropObject::PlantsOf(Stage stage) const { return Model()->Find(std::to_string(stage)); }

void CropObject::OnModelLoaded() {
    Model()->name = "DRT"; // a child with this name hops when the plot is selected
    for (Stage stage : {Sown, Growing, Ripe}) PlantsOf(stage)->SetActive(false);
    // With an empty queue nothing would make a stage visible, since all of them have just been
    // switched off.
    if (!routineQ->HasRoutines()) EnqueueGrow();
    routineQ->Resume();
    UpdateHelpCue();
}

// Resets the model for the pool, because it may be in the middle of a fade or hop.
void CropObject::OnFreeResource() {
    // The routines stop first, so that none goes on changing a model that has returned to the
    // pool.
    routineQ->StopAll();
    RemoveMark(waterDrops);
    // The cue was created on the model and would otherwise go into the pool with it.
    if (helpCue) DestroyNow(helpCue->object);
    if (!IsLoaded()) return;
    GOHelper::MakeOpaque(Model());
    for (Stage stage : {Sown, Growing, Ripe}) PlantsOf(stage)->SetActive(false);
    Model()->scale = {1, 1, 1};
    Model()->name = GetModelName();
}

// ---- growing

void CropObject::SetCropState(DateTime growAt, int growTimeInMinutes) {
    // 30 seconds per minute is half the growing time. For 10 minutes and growAt at 12:00, halfway
    // is 300 seconds earlier, at 11:55. The crop is Growing from exactly 11:55 and Ripe from
    // exactly 12:00.
    DateTime now = ServerClock->Now(), halfway = growAt - Seconds(growTimeInMinutes * 30);
    growLevel = now < halfway ? Sown : now < growAt ? Growing : Ripe;
    // growAt may have changed, and the old triggers would still follow the earlier times.
    GetOrAdd<TraitTimeTrigger>()->StopAll();
    // A sown crop gets both triggers, a growing one only the second, and a ripe one none.
    if (growLevel < Growing) GrowAt(halfway, Growing);
    if (growLevel < Ripe) GrowAt(growAt, Ripe);
}

void CropObject::GrowAt(DateTime time, Stage stage) {
    auto grow =
        GOAction<>::New(object)->OnLive([crop = Ptr(this), stage] { crop->routineQ->Enqueue(crop->Grow(stage)); });
    Get<TraitTimeTrigger>()->Run(time, grow);
}

void CropObject::EnqueueCropState(DateTime growAt, int growTimeInMinutes) {
    routineQ->Enqueue([=, crop = Ptr(this)] { crop->SetCropState(growAt, growTimeInMinutes); });
}

// NoStage makes Grow read growLevel when it runs, not when it is queued, so it sees the result of
// an EnqueueCropState before it.
void CropObject::EnqueueGrow() { routineQ->Enqueue(Grow(NoStage)); }

// Returns the fraction of its full height and opacity that a crop has at the start of a stage. The fraction then grows
// by 1 per second.
static float InitialGrowthShare(CropObject::Stage stage, bool replacesAnother) {
    // The start value also sets the duration: Sown takes about 1 second, Growing 0.7, and Ripe 0.4
    // after another stage or 0.5 without one.
    if (stage == CropObject::Ripe) return replacesAnother ? 0.6f : 0.5f;
    return stage == CropObject::Growing ? 0.3f : 0;
}

Routine CropObject::Grow(Stage stage) {
    if (stage != NoStage) growLevel = stage;
    UpdateHelpCue();
    // The same stage can be requested twice, by a trigger and by EnqueueGrow. The second request
    // ends here.
    if (viewLevel == growLevel) co_return;
    // Must be read before the next line overwrites viewLevel.
    Ptr<SceneObject> outgoing = viewLevel != NoStage ? PlantsOf(viewLevel) : nullptr;
    auto incoming = PlantsOf(viewLevel = growLevel);
    incoming->SetActive(true);
    GOHelper::EnableAlpha(Model(), 0);

    float first = InitialGrowthShare(viewLevel, bool(outgoing));
    for (float share = first; share < 1; share += Time::delta) {
        GOHelper::SetAlpha(incoming, share);
        GOHelper::SetHeightScale(incoming, share);
        // The old stage loses as much as the new one has gained. From first = 0.3, a share of 0.8
        // leaves it at 0.5. It is still partly visible when the loop ends, and is then switched
        // off.
        if (outgoing) GOHelper::SetAlpha(outgoing, 1 - (share - first));
        YIELD();
    }
    // The loop leaves the height at its last share below 1.
    GOHelper::SetHeightScale(incoming, 1);
    GOHelper::MakeOpaque(Model());
    if (outgoing) outgoing->SetActive(false);
}

// ---- harvest and water

void CropObject::OnDisappear() {
    // The queue stays paused without a model, and the crop is freed only at the end of the queued
    // Disappear.
    EnsureModelLoaded();
    routineQ->Enqueue(Disappear());
}

Routine CropObject::Disappear() {
    constexpr float FadeTime = 2 / 3.f;
    HideNeedHelp();
    // A crop that is only sown, or not shown yet, is freed without a fade.
    if (viewLevel >= Growing) {
        GOHelper::EnableAlpha(PlantsOf(viewLevel), 0);
        YIELD(GOHelper::FadeAlpha(PlantsOf(viewLevel), 1, 0, FadeTime, TweenType::easeOutQuad));
    }
    Free();
}

void CropObject::PlayWateringAnim(float animTime) { routineQ->Enqueue(Watering(animTime)); }

Routine CropObject::Watering(float animTime) {
    ShowMark(waterDrops, "FX_WaterDropA01");
    waterDrops->SetWorldPosition(Model()->WorldPosition());
    YIELD(WaitForSeconds(animTime));
    RemoveMark(waterDrops);
}

void CropObject::SetHelpCueVisible(bool visible) {
    helpCueVisible = visible;
    UpdateHelpCue();
}

void CropObject::UpdateHelpCue() {
    constexpr Vec3 AboveTheCrop{0, 1.5f, 0};
    // The wish stays in helpCueVisible, and OnModelLoaded calls this again.
    if (!IsLoaded()) return;
    bool isWanted = helpCueVisible && growLevel != Ripe; // the server refuses to water a ripe crop
    if (isWanted && !helpCue) helpCue = HelpCue::Create("FX_WaterClickA02_SocialClick01", Model(), AboveTheCrop);
    if (helpCue) helpCue->SetWanted(isWanted);
}
