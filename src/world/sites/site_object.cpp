#include "world/sites/site_object.h"
#include "characters/attachments/character_foot_dust.h"
#include "characters/attachments/character_shadow.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "engine/render/particle_system.h"
#include "foundation/math/random.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"
#include "world/effects/select_vfx.h"
#include "world/traits/model_traits.h"

COMPONENT(SiteObject, ModelHolder)

// ---- the workers

namespace {
struct DiggingTool {
    const char *item, *socket, *clip;
};
constexpr DiggingTool DiggingTools[] = {{"tool_pickax", "L Hand", "pickax01"}, {"tool_shovel", "R Hand", "shovel01"}};
constexpr Vec2 DiggingSides[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}}; // a worker on each

void HopTo(CreatureObject& lemur, Vec2 goal) {
    constexpr float walkSpeed = 2;
    lemur.SetAnimWalk("jump_walk01", walkSpeed);
    lemur.MoveTo(goal, nullptr);
}

Routine RaiseDustUntil(Ptr<CreatureObject> lemur, float distanceLeft) {
    while (lemur->DistanceToStop() > distanceLeft) {
        lemur->Get<CharacterFootDust>()->Step(GridAttributes::MatGrass);
        YIELD();
    }
}

Routine WorkerOpenSite(Ptr<CreatureObject> lemur, DiggingTool tool, Vec2 workPoint) {
    HopTo(*lemur, workPoint);
    YIELD(StateWaitForSeconds(Random::Range(0.f, 2.f)));
    YIELD(RaiseDustUntil(lemur, 0));
    lemur->Get<CharacterFootDust>()->Step(GridAttributes::None);
    lemur->EquipSocketItem(tool.socket, -1, tool.item);
    lemur->PlayAnimation(tool.clip);
}

Routine WorkerEscapesAndDisappear(Ptr<CreatureObject> lemur, InstanceID id, Vec2 siteCentre) {
    lemur->UnequipSocketItem();
    HopTo(*lemur, siteCentre + Normalized(lemur->currentPosition - siteCentre) * Random::Range(10.f, 12.f));
    YIELD(RaiseDustUntil(lemur, 1));
    SceneHelper::VFX::FadeOut(lemur->object, /*time=*/1);
    YIELD(RaiseDustUntil(lemur, 0));
    lemur->Get<CharacterFootDust>()->Step(GridAttributes::None);
    CreatureManager::Instance().Destroy(id);
}
}

void SiteObject::SpawnLemur(float radius, int index) {
    Vec2 side = DiggingSides[index];
    auto lemur = lemurs.emplace_back(CreatureManager::Instance().New());
    lemur->Spawn(-1, "lemur01", "lemur", /*isOutdoor=*/true, currentPosition + side * Random::Range(7.f, 8.f));
    if (!lemur->Object) return;
    lemur->Object->passesObstacles = true; // it may set out from within the next lot
    lemur->Object->useGravity = false;
    lemur->SetHeight(currentHeight);
    lemur->Object->ForceUpdatePhysics();
    lemur->Object->GetOrAdd<CharacterShadow>();
    lemur->Object->GetOrAdd<CharacterFootDust>();
    Vec2 workPoint = currentPosition + side * Random::Range(1.f, std::max(radius - 1, 1.f));
    lemur->ChangeState(WorkerOpenSite(lemur->Object, DiggingTools[index % 2], workPoint), /*tag=*/0);
}

// ---- its model

SiteObject::~SiteObject() = default;

void SiteObject::OnModelLoaded() {
    ApplyQualitySetting();
    SetSolid(true); // it may come from the pool
}

void SiteObject::ApplyQualitySetting() {
    if (!IsLoaded()) return;
    for (auto& grass : Model()->GetAllInChildren<TraitGrass>()) grass->object->SetActive(CurrentQuality().enableGrass);
}

void SiteObject::SetSolid(bool solid) {
    if (auto body = Model()->GetInChildren<CapsuleCollider>()) body->SetEnabled(solid);
}

void SiteObject::OnFreeResource() {
    afterShow = nullptr;
    Destroy(std::exchange(dustFX, nullptr));
    for (auto& lemur : std::exchange(lemurs, {})) CreatureManager::Instance().Destroy(lemur->ID());
}

// ---- the show

void SiteObject::OpenSite(int width, int height, Action<> onCleared) {
    if (afterShow) return;
    afterShow = std::move(onCleared);
    StartRoutine(DoOpenSite(/*radius=*/float(std::min(width, height)) / 1.5f));
}

void SiteObject::OnEnable() {
    ModelHolder::OnEnable();
    if (afterShow) After(0, [SELF] { EndShow(); }); // not while its tree is coming on
}

void SiteObject::EndShow() {
    if (auto cleared = std::exchange(afterShow, nullptr)) cleared();
}

Routine SiteObject::DoOpenSite(float radius) {
    constexpr float patienceForModel = 5, betweenWorkers = 0.3f;
    EnsureModelLoaded();
    for (double giveUpAt = Time::now + patienceForModel; !IsLoaded() && Time::now < giveUpAt;) YIELD();
    if (!IsLoaded()) co_return EndShow();
    SetSolid(false);
    YIELD(WaitForSeconds(1));

    SoundManager::Instance().PlayOnTarget(-1, "3D-Site-Open", 0.7f, /*loop=*/false, object);
    for (int i = 0; i < std::ssize(DiggingSides); ++i) {
        if (i > 0) YIELD(WaitForSeconds(betweenWorkers));
        SpawnLemur(radius, i);
    }
    YIELD(WaitForSeconds(3));

    dustFX = ResourceHelper::SpawnTemplate(
        E_BUNDLE_TYPE::FX, "FX_UnderConstruct_Soil_8b8_Doing", GameManager->Scene->FXGroup);
    dustFX->SetWorldPosition(object->WorldPosition());
    YIELD(WaitForSeconds(7));
    YIELD(Sink());
    for (auto& emitter : dustFX->GetAllInChildren<ParticleSystem>()) emitter->emits = false;

    for (auto& lemur : lemurs) {
        if (!lemur->Object) continue;
        lemur->ChangeState(WorkerEscapesAndDisappear(lemur->Object, lemur->ID(), currentPosition), /*tag=*/0);
        YIELD(WaitForSeconds(betweenWorkers));
    }
    YIELD(WaitForSeconds(2));
    EndShow();
}

Routine SiteObject::Sink() {
    constexpr float depth = 3;
    SceneHelper::VFX::FadeOut(object, /*time=*/1);
    useGravity = true;
    checkGroundCollision = false;
    gravitySpeed = 10;
    UpdateTargetHeight(currentHeight - depth);
    while (currentHeight != targetHeight) {
        UpdatePhysics(/*smooth=*/true);
        YIELD();
    }
}
