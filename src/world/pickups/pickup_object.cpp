/*
 * Shows small outdoor objects and fades them in and out. The fades run in each object's
 * TraitRoutineQ. A LeftObject needs Show before Disappear, because Disappear fades the look that
 * Show chose. A WildObject keeps its queue paused from Awake until OnModelLoaded, so a fade that
 * is requested early waits for the model.
 */
#include "world/pickups/pickup_object.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween_curve.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "world/cached_scene_objects.h"
#include "world/effects/level_lock.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(PickupObject, FieldObject)
COMPONENT(LeftObject, PickupObject)
COMPONENT(WildObject, ModelHolder)

Routine PickupObject::FadeOut(Ptr<SceneObject> part, Action<> whenGone) {
    constexpr float seconds = 2 / 3.f;
    GOHelper::EnableAlpha(part, 0);
    YIELD(GOHelper::FadeAlpha(part, 1, 0, seconds, TweenType::easeOutQuad));
    whenGone();
}

// ---- objects left by players

void LeftObject::Show(const std::string& look) {
    for (auto& other : object->Find("DRT")->Children()) other->SetActive(other->name == look);
    shown = object->Find("DRT/" + look);
}

void LeftObject::DisappearAt(DateTime when) {
    CancelDisappear();
    GetOrAdd<TraitTimeTrigger>()->Run(when, GOAction<>::New(object)->OnLive([SELF] { Disappear(); }));
}

void LeftObject::CancelDisappear() { GetOrAdd<TraitTimeTrigger>()->StopAll(); }

// FadeOut gets a copy of whenGone, so the callback must be set before this call.
void LeftObject::Disappear() { GetOrAdd<TraitRoutineQ>()->Enqueue(FadeOut(shown, whenGone)); }

// ---- flowers and shellfish

Ptr<SceneObject> WildObject::CreateHolder() {
    return ResourceHelper::CreateWildObject(-1, "+Beach", GameManager->Scene->WildGroup);
}

void WildObject::Awake() {
    ModelHolder::Awake();
    routineQ = GetOrAdd<TraitRoutineQ>();
    routineQ->Pause();
}

void WildObject::SetResourceInfo(int32_t goodsRef, int bundleNumber, std::string resName) {
    // Stored before the model is requested, because OnModelLoaded looks up the goods with it.
    stuffRef = goodsRef;
    ModelHolder::SetResourceInfo(
        {.kind = ModelKinds::wildObject, .name = std::move(resName), .bundleNumber = bundleNumber, .asyncLoad = true});
}

void WildObject::OnModelLoaded() {
    if (auto goods = Row<Blueprint::Stuff>(stuffRef))
        GetOrAdd<LevelLock>()->ShowUntilLevel(goods->LevLimit, {.height = PadlockHeight()});
    // The queue already holds a fade if the object was picked up before its model arrived. The
    // model then goes straight to fading out, without fading in first.
    if (!routineQ->HasRoutines()) routineQ->Enqueue(ChangeView(true));
    routineQ->Resume();
}

void WildObject::OnPickUpField() { routineQ->Enqueue(ChangeView(false)); }

Routine WildObject::ChangeView(bool active) {
    GOHelper::EnableAlpha(Model(), 0);
    YIELD(GOHelper::FadeAlpha(Model(), active ? 0 : 1, active ? 1 : 0, /*seconds=*/1, TweenType::easeInQuad));
    if (active) GOHelper::DisableAlpha(Model());
}

// Only a finished fade-in switches alpha off again, so a model that is freed during a fade or
// after a fade-out is made opaque here.
void WildObject::OnFreeResource() { GOHelper::MakeOpaque(Model()); }
