/*
 * Runs the lemurs that clear a lot as timed routines. ComeAndDig spawns them one after another and
 * gives each loaded lemur a routine that walks it to its digging place. RunOff replaces that
 * routine with one that walks the lemur away, fades it out and destroys it. Crew and lemurs are
 * coordinated by waiting times, not by signals. ComeAndDig has to finish before RunOff starts,
 * because RunOff uses the dust effect created near its end.
 */
#include "world/sites/digging_crew.h"
#include "characters/attachments/character_foot_dust.h"
#include "characters/attachments/character_shadow.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/render/particle_system.h"
#include "foundation/math/random.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"
#include "world/effects/select_vfx.h"
#include "world/objects/ground_casts.h"

namespace {
struct DiggingTool {
    const char *item, *socket, *clip;
};
constexpr DiggingTool DiggingTools[] = {{"tool_pickax", "L Hand", "pickax01"}, {"tool_shovel", "R Hand", "shovel01"}};
constexpr Vec2 DiggingSides[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}}; // a worker on each side

// Returns the point at this distance from the centre, or a nearer one if it is in open water.
Vec2 OnLand(Vec2 centre, Vec2 side, float distance) {
    while (distance > 1 && MathFunctions::IsOpenWater(centre + side * distance)) --distance;
    return centre + side * distance;
}

void HopTo(CreatureObject& lemur, Vec2 goal) {
    constexpr float walkSpeed = 2;
    lemur.SetAnimWalk("jump_walk01", walkSpeed);
    lemur.MoveTo(goal, nullptr);
}

// Only watches a walk that HopTo has started. The pointer is taken by value, so the suspended
// routine holds its own copy.
Routine RaiseDustUntil(Ptr<CreatureObject> lemur, float distanceLeft) {
    while (lemur->DistanceToStop() > distanceLeft) {
        lemur->Get<CharacterFootDust>()->Step(GridAttributes::MatGrass);
        YIELD();
    }
}

Routine WorkerOpenSite(Ptr<CreatureObject> lemur, DiggingTool tool, Vec2 workPoint) {
    HopTo(*lemur, workPoint);
    // The lemur is already hopping during this wait. Digging starts when both the wait and the
    // walk are over.
    YIELD(StateWaitForSeconds(Random::Range(0.f, 2.f)));
    YIELD(RaiseDustUntil(lemur, 0));
    lemur->Get<CharacterFootDust>()->Step(GridAttributes::None);
    lemur->EquipSocketItem(tool.socket, -1, tool.item);
    lemur->PlayAnimation(tool.clip);
}

Routine WorkerEscapesAndDisappear(Ptr<CreatureObject> lemur, InstanceID id, Vec2 siteCentre) {
    lemur->UnequipSocketItem();
    HopTo(*lemur, OnLand(siteCentre, Normalized(lemur->currentPosition - siteCentre), Random::Range(10.f, 12.f)));
    YIELD(RaiseDustUntil(lemur, 1));
    // The fade starts with 1 unit left to walk, so the lemur vanishes while still moving.
    SceneHelper::VFX::FadeOut(lemur->object, /*time=*/1);
    YIELD(RaiseDustUntil(lemur, 0));
    lemur->Get<CharacterFootDust>()->Step(GridAttributes::None);
    CreatureManager::Instance().Destroy(id);
}
}

Vec2 DiggingCrew::SiteCentre() const {
    Vec3 place = land->WorldPosition();
    return {place.x, place.z};
}

// `index` must be 0 to 3. It picks the side and, by its parity, the tool: 3 gives the side {-1, 0}
// and a shovel, so opposite sides have the same tool.
void DiggingCrew::SpawnDigger(int index) {
    Vec2 side = DiggingSides[index];
    auto lemur = lemurs.emplace_back(CreatureManager::Instance().New());
    lemur->Spawn(-1, "lemur01", "lemur", /*isOutdoor=*/true, OnLand(SiteCentre(), side, Random::Range(7.f, 8.f)));
    if (!lemur->Object) return;
    lemur->Object->passesObstacles = true; // the lemur may start inside the neighbouring lot
    lemur->Object->useGravity = false;
    lemur->SetHeight(land->WorldPosition().y);
    lemur->Object->ForceUpdatePhysics();
    lemur->Object->GetOrAdd<CharacterShadow>();
    // Has to be there before ChangeState, because the worker routines use this component without a
    // null check.
    lemur->Object->GetOrAdd<CharacterFootDust>();
    // The inner max keeps the range from turning around on small lots: radius 4 gives 1 to 3,
    // radius 1.3 gives exactly 1.
    Vec2 workPoint = SiteCentre() + side * Random::Range(1.f, std::max(radius - 1, 1.f));
    lemur->ChangeState(WorkerOpenSite(lemur->Object, DiggingTools[index % 2], workPoint), /*tag=*/0);
}

static constexpr float BetweenWorkers = 0.3f;

// Takes about 11.9 seconds: 1, three gaps of 0.3, 3 until the dust appears, and 7 of digging in
// it.
Routine DiggingCrew::ComeAndDig() {
    YIELD(WaitForSeconds(1));
    SoundManager::Instance().PlayOnTarget(-1, "3D-Site-Open", 0.7f, /*loop=*/false, land);
    for (int i = 0; i < std::ssize(DiggingSides); ++i) {
        if (i > 0) YIELD(WaitForSeconds(BetweenWorkers));
        SpawnDigger(i);
    }
    YIELD(WaitForSeconds(3));

    // Isn't in the FXGroup, because that is also shown indoors.
    dustFX = ResourceHelper::SpawnTemplate(
        E_BUNDLE_TYPE::FX, "FX_UnderConstruct_Soil_8b8_Doing", GameManager->Scene->WildGroup);
    dustFX->SetWorldPosition(land->WorldPosition());
    YIELD(WaitForSeconds(7));
}

Routine DiggingCrew::RunOff() {
    // Stops new particles, while the effect itself stays until Dismiss.
    for (auto& emitter : dustFX->GetAllInChildren<ParticleSystem>()) emitter->emits = false;
    for (auto& lemur : lemurs) {
        if (!lemur->Object) continue;
        lemur->ChangeState(WorkerEscapesAndDisappear(lemur->Object, lemur->ID(), SiteCentre()), /*tag=*/0);
        YIELD(WaitForSeconds(BetweenWorkers));
    }
    YIELD(WaitForSeconds(2));
}

// Empties both members first, so a second call, such as the destructor's, finds no lemurs and no
// dust.
void DiggingCrew::Dismiss() {
    Destroy(std::exchange(dustFX, nullptr));
    for (auto& lemur : std::exchange(lemurs, {})) CreatureManager::Instance().Destroy(lemur->ID());
}
