/*
 * Plays the clearing of a lot on the growth's own model. `whenCleared` is both the callback and
 * the sign that an opening is under way: OpenSite sets it, and EndOpening takes it out and calls
 * it. Normally DoOpenSite gets there after its last step; after an interruption, OnEnable does.
 */
#include "world/sites/site_object.h"
#include "core/quality/quality_controller.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "world/effects/select_vfx.h"
#include "world/sites/digging_crew.h"
#include "world/traits/model_traits.h"

COMPONENT(SiteObject, ModelHolder)

// ---- the model

SiteObject::~SiteObject() = default;

void SiteObject::OnModelLoaded() {
    ApplyQualitySetting();
    SetSolid(true); // a model from the pool may not be solid
}

void SiteObject::ApplyQualitySetting() {
    if (!IsLoaded()) return;
    for (auto& grass : Model()->GetAllInChildren<TraitGrass>()) grass->object->SetActive(CurrentQuality().enableGrass);
}

void SiteObject::SetSolid(bool solid) {
    if (auto body = Model()->GetInChildren<CapsuleCollider>()) body->SetEnabled(solid);
}

void SiteObject::OnFreeResource() {
    // Dropped without being called, so a later OnEnable doesn't end an opening that no longer
    // exists.
    whenCleared = nullptr;
    crew = nullptr;
}

// ---- the opening animation

void SiteObject::OpenSite(int width, int height, Action<> onCleared) {
    // A second call during the animation is ignored, and its callback is dropped.
    if (whenCleared) return;
    whenCleared = std::move(onCleared);
    StartRoutine(DoOpenSite(/*radius=*/float(std::min(width, height)) / 1.5f));
}

void SiteObject::OnEnable() {
    ModelHolder::OnEnable();
    if (whenCleared) After(0, [SELF] { EndOpening(); }); // a frame later, because the object tree is being activated
}

void SiteObject::EndOpening() {
    // Moved to a local first, because the callback may free this object, and OnFreeResource would
    // then clear the action while it runs.
    if (auto cleared = std::exchange(whenCleared, nullptr)) cleared();
}

Routine SiteObject::DoOpenSite(float radius) {
    constexpr float patienceForModel = 5;
    EnsureModelLoaded();
    for (double giveUpAt = Time::now + patienceForModel; !IsLoaded() && Time::now < giveUpAt;) YIELD();
    // Without a model after 5 seconds, the lot is cleared without an animation.
    if (!IsLoaded()) co_return EndOpening();
    SetSolid(false);
    crew = New<DiggingCrew>(object, radius);
    YIELD(crew->ComeAndDig());
    YIELD(Sink());
    // Comes after Sink, so that soil is still being thrown up while the growth goes down.
    YIELD(crew->RunOff());
    EndOpening();
}

Routine SiteObject::Sink() {
    constexpr float depth = 3;
    SceneHelper::VFX::FadeOut(object, /*time=*/1);
    useGravity = true;
    // Otherwise the ground could stop the growth from sinking below it.
    checkGroundCollision = false;
    gravitySpeed = 10;
    UpdateTargetHeight(currentHeight - depth);
    // Relies on UpdatePhysics to bring the height to exactly the target.
    while (currentHeight != targetHeight) {
        UpdatePhysics(/*smooth=*/true);
        YIELD();
    }
}
