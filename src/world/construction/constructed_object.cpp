/*
 * Shows a building's model together with its workers and the effects of construction. Once the
 * model has loaded, the workers are sent out and RunFX picks effects by the controller's build
 * state. If `construct` is set, a scaffold is created around the model, which starts at half size,
 * and a routine removes the scaffold while the model grows. SetBuildingStatus arms a timer that
 * makes the controller rebuild later. Disabling the object stops the routines, so
 * RemoveOldScaffold then finishes their work at once.
 */
#include "world/construction/constructed_object.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "world/construction/construction_controller.h"
#include "world/construction/construction_workers.h"
#include "world/creatures/creature_controller.h"
#include "world/effects/select_vfx.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(ConstructedObject, ModelHolder)

void ConstructedObject::OnModelLoaded() {
    SpawnLemurs();
    const bool isPreview = controller->ID().No == 0;
    if (object->Active() && (!isPreview || controller->Style().flashesInHand)) RunFX();
}

void ConstructedObject::OnEnable() {
    ModelHolder::OnEnable();
    // Makes up for workers that SpawnLemurs held back while the object was inactive.
    if (isHideLemur) SpawnLemurs();
}

void ConstructedObject::OnDisable() {
    ModelHolder::OnDisable();
    RemoveOldScaffold(); // disabling has stopped the routine that would do this
}

void ConstructedObject::SpawnLemurs() {
    isHideLemur = !object->Active();
    if (isHideLemur || controller->GetLemurs().empty()) return;
    const auto style = controller->Style();
    const auto& workers = controller->GetLemurs();
    if (style.posts == ConstructionStyle::Posts::Sockets) {
        for (size_t i = 0; i < workers.size(); ++i) ConstructionWorkers::SendToSocket(*workers[i], object, i);
        return;
    }
    const Vec3 centre = object->WorldPosition();
    const auto posts = ConstructionWorkers::PickPosts(style, centre, style.standing, workers.size());
    // The loop runs over the posts: if PickPosts finds fewer than there are workers, the remaining
    // workers aren't sent. It must not return more.
    for (size_t i = 0; i < posts.size(); ++i)
        ConstructionWorkers::SendToPost(*workers[i], centre, style.standing, posts[i]);
}

// ---- timers

void ConstructedObject::SetBuildingStatus(DateTime buildAt) {
    // Without this, a building whose date changes would also be rebuilt at the old time.
    ClearTimeCheck();
    RunAt(buildAt, [owner = controller] {
        owner->SetEffectType(BuildingBuildState::COMPLETEAUTO);
        owner->Rebuild();
    });
}

void ConstructedObject::RunAt(DateTime when, Action<> action) {
    GetOrAdd<TraitTimeTrigger>()->Run(when, GOAction<>::New(object)->OnLive(std::move(action)));
}

void ConstructedObject::ClearTimeCheck() { GetOrAdd<TraitTimeTrigger>()->StopAll(); }

// ---- effects for a new model

void ConstructedObject::RunFX() {
    using enum BuildingBuildState;
    constexpr float fireworkSeconds = 6, placeSeconds = 1, firstSize = 0.5f;
    const auto style = controller->Style();
    // Copied, because the controller's state is reset below, while the place effect still depends
    // on the old value.
    const auto state = controller->BuildState();
    if (construct) {
        constructObject = construct->Create(object);
        Model()->scale = {firstSize, firstSize, firstSize};
        if (state == COMPLETECLICKED || state == COMPLETENOW) PlayEffect(style.fireEffect, fireworkSeconds);
        StartRoutine(state == COMPLETECLICKED ? RemoveCompleteConstruct() : RemoveConstruct());
        controller->SetEffectType(NONE); // reset, so that the effect is shown only once
    } else if (state != FIRSTPLACE)
        SceneHelper::SelectVFX::PlayAnim(Model());
    if (state != FIRSTPLACE) PlayEffect(style.placeEffect, placeSeconds);
    StartRoutine(PlayCraneEffect());
}

void ConstructedObject::PlayEffect(const std::string& name, float seconds) {
    if (auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, name, object)) Destroy(effect, seconds);
}

// Returns true while the model is still growing. From size 0.5 at 0.5 per second, it is full-size
// after one second.
bool ConstructedObject::GrowModelStep() {
    constexpr float scaleUpSpeed = 0.5f;
    float size = std::min(Model()->scale.x + scaleUpSpeed * Time::delta, 1.f);
    Model()->scale = {size, size, size};
    return size < 1;
}

Routine ConstructedObject::RemoveConstruct() {
    // With a speed equal to the depth, a scaffold that starts at height 0 sinks in one second,
    // whatever the style's depth.
    const float depth = controller->Style().sinkDepth, heightSpeed = depth;
    SceneHelper::SelectVFX::PlayAnim(Model());
    YIELD(WaitForSeconds(0.1f));
    constructObject->Find("SRT")->SetActive(false);
    auto sinking = constructObject->Find("DRT");
    // GrowModelStep must stay on the left of the ||. On the right, it would be skipped until the
    // scaffold had sunk, and the model would start to grow only then.
    while (GrowModelStep() || sinking->position.y > -depth) {
        sinking->position.y = std::max(sinking->position.y - heightSpeed * Time::delta, -depth);
        YIELD();
    }
    RemoveOldScaffold();
}

Routine ConstructedObject::RemoveCompleteConstruct() {
    constexpr float scaleDownSpeed = 0.9f, lastSize = 0.2f;
    YIELD(WaitForSeconds(0.1f));
    SceneHelper::SelectVFX::PlayAnim(Model());
    // A scaffold of size 1 shrinks to 0.2 in about 0.9 seconds, then keeps that size until the
    // model has finished growing.
    while (GrowModelStep() || constructObject->scale.x > lastSize) {
        float size = std::max(constructObject->scale.x - scaleDownSpeed * Time::delta, lastSize);
        constructObject->scale = {size, size, size};
        YIELD();
    }
    RemoveOldScaffold();
}

// Also completes an interrupted animation: the model jumps to full size, and clearing `construct`
// keeps a later RunFX from creating the same scaffold again. A second call does nothing, because
// constructObject is null by then.
void ConstructedObject::RemoveOldScaffold() {
    if (!constructObject) return;
    Model()->scale = {1, 1, 1};
    // The scaffold isn't returned to the pool, because its objects may be in the middle of being deactivated.
    Destroy(std::exchange(constructObject, nullptr));
    construct.reset();
}

Routine ConstructedObject::PlayCraneEffect() {
    auto crane = Model()->Find("DRT/UnderConstruction");
    if (!crane) co_return;
    crane->SetActive(true);
    if (!controller->Style().turnsCrane) co_return;
    auto players = crane->GetAllInChildren<ClipPlayer>();
    for (auto& player : players) player->Stop();
    YIELD();
    for (auto& player : players) { // starts them out of sync with each other
        player->Play();
        // The random range spans one whole length of the clip.
        if (auto clip = player->State("lemur01")) clip->SetNormalizedTime(Random::Range(1.f, 2.f));
    }
}
