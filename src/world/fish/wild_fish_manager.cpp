/*
 * Lets schools of fish swim along the river and sea paths of the town. A timer makes
 * WildFishManager try to add a school for each habitat; the school takes a random path and spawns
 * its fish, which get a scene object when they need one. The fish share the school's PathIterator:
 * the leader moves it, and each fish places itself by it. At the path's end, or when a spot near
 * the school is dismissed, the fish change to their leaving state, and the leader's departure
 * removes the school.
 */
#include "world/fish/wild_fish_manager.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/fish.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/splines/spline_components.h"
#include "world/cached_scene_objects.h"
#include "world/fish/fish_body.h"
#include "world/scene/ground.h"

// ---- a fish on screen

enum class E_WILD_FISH_STATE { NONE, IDLE, RUN, APPEAR, DISAPPEAR };

class WildFishObject final : public FishBody {
public:
    WildFishController::Place place;
    void Disappear(bool dueToLifetime);

private:
    void EnterFirstState() override;
    void UpdateFish() override;
    void FollowSchool();
};
COMPONENT(WildFishObject, FishBody)

namespace {
class WildFishStateAppear final : public FishStateOf<WildFishObject> {
public:
    WildFishStateAppear() : FishStateOf(E_WILD_FISH_STATE::APPEAR) {}
    void Enter() override {
        // A random start within the clip keeps the fish of a school from moving in unison.
        float outOfStep = Random::Range(0.f, 0.7f);
        fish->SetColor(GameConfig::Contents::FishColorInWater);
        fish->ChangeAnimation(FishBody::SwimClip, /*reset=*/true, outOfStep);
    }
};

class WildFishStateDisappear final : public FishStateLeaving {
public:
    explicit WildFishStateDisappear(bool dueToLifetime)
        : FishStateLeaving(E_WILD_FISH_STATE::DISAPPEAR, dueToLifetime) {}

private:
    void OnGone() override {
        auto place = As<WildFishObject>(fish)->place;
        fish->SetActive(false);
        // The other fish are only deactivated here. They are removed together with the school,
        // once the leader is gone.
        if (place.leader) WildFishManager::Instance().Despawn(place.flock->ID());
    }
};
}

void WildFishObject::EnterFirstState() {
    GOHelper::DisableAlpha(Model());
    ChangeState(New<WildFishStateAppear>());
    // Puts the fish at its place in the school at once, without waiting for the first update.
    FollowSchool();
}

void WildFishObject::Disappear(bool dueToLifetime) {
    if (IsLoaded()) ChangeState(New<WildFishStateDisappear>(dueToLifetime));
}

void WildFishObject::UpdateFish() {
    // A leaving fish no longer follows the path. If it is the leader, the shared iterator stands
    // still from then on.
    if (E_WILD_FISH_STATE(StateID()) == E_WILD_FISH_STATE::DISAPPEAR) return FishBody::UpdateFish();
    auto& path = place.flock->PathIterator;
    if (path.IsOnceOut()) return Disappear(/*dueToLifetime=*/true);
    // If every fish of a school of four did this, the school would swim four times as fast.
    if (place.leader) path.Iterate(walkSpeed * Time::delta);
    FollowSchool();
}

void WildFishObject::FollowSchool() {
    constexpr float height = -1.5f;
    auto& path = place.flock->PathIterator;
    // Only x and z come from the path and the offset. The height is fixed, whatever the path's own
    // height is.
    Vec3 at = path.GetPosition() + place.positionOffset;
    SetAngle(MathFunctions::GetAngle(path.GetTangent()));
    PlaceAt({at.x, height, at.z});
}

// ---- a fish

WildFishController::WildFishController(int64_t number, Ref<Blueprint::Fish> fishRef, Place place)
    : FishControllerBase({IdentifierType::WildFish, number}), fishRef(fishRef), place(place) {
    ResetPhysics();
}

WildFishController::~WildFishController() = default;

// Runs from the constructor and again whenever a scene is prepared. The object's place must be set
// before it enters its first state, because FollowSchool reads place.flock there.
void WildFishController::ResetPhysics() {
    UpdateVisibility();
    if (!NeedsObject()) return;
    auto fish = CreateObject<WildFishObject>(*fishRef);
    fish->isOutdoor = true;
    fish->runSpeed = 1.5f;
    fish->place = place;
}

// ---- a school

void WildFishFlockController::MakeFlock() {
    constexpr int fewest = 3, most = 5;
    constexpr float spread = 1.2f;
    auto rows = ShuffledFishOf(Habitat);
    if (rows.empty()) return;
    // The upper bound of Random::Range is excluded for integers, hence most + 1. Each fish gets
    // the same row, the first after shuffling, so the school has one species.
    for (int i = 0, count = Random::Range(fewest, most + 1); i < count; ++i) {
        Vec3 offset{Random::Range(-spread, spread), 0, Random::Range(-spread, spread)};
        auto fish = WildFishManager::Instance().Spawn(rows.front(), {this, /*leader=*/i == 0, offset});
        fishes.push_back(fish->ID());
    }
}

void WildFishFlockController::DismissFlock(Vec3 spot) {
    constexpr float earshot = 10;
    // The distance is measured from the school's point on the path, not from each fish, so the
    // whole school is scared or none of it.
    if (Length(PathIterator.GetPosition() - spot) >= earshot) return;
    for (auto id : fishes)
        if (auto fish = WildFishManager::Instance().Ctrls.GetOrNull(id); fish && fish->GetSceneObject())
            fish->GetSceneObject()->Get<WildFishObject>()->Disappear(/*dueToLifetime=*/false);
}

void WildFishFlockController::DestroyFishes() {
    // The list is emptied before the first fish is removed, so a second call finds nothing to do.
    for (auto id : std::exchange(fishes, {})) WildFishManager::Instance().Despawn(id);
}

// ---- manager

WildFishManager::WildFishManager() {
    constexpr float secondsBetweenSchools = 15;
    WorldEventManager::Instance().OnScenePrepareAsObservable().Subscribe(this, [this](auto) {
        for (auto& [id, fish] : Ctrls) fish->ResetPhysics();
    });
    Interval(secondsBetweenSchools).Subscribe(this, [this](int) { GenerateFlocks(); });
}

void WildFishManager::GenerateFlocks() {
    auto town = DataManager::Instance().Town;
    if (!GameManager->IsTownActive() || !town || !town->IsMainArea()) return;
    TryGenerateFishFlock(Blueprint::FishHabitat::River);
    TryGenerateFishFlock(Blueprint::FishHabitat::Sea);
}

void WildFishManager::TryGenerateFishFlock(Blueprint::FishHabitat habitat) {
    auto isInTheWay = [=](auto& flock) {
        // A school at exactly 0.5 no longer counts, and schools in the river don't hold up those
        // in the sea.
        return flock->Habitat == habitat && flock->PathIterator.GetOffsetPercent() < 0.5f;
    };
    if (std::ranges::none_of(flocks, isInTheWay)) SpawnFlock(habitat);
}

// Returns a random path of the ground for a school. Paths with an odd index are followed backwards.
static std::optional<SplineIterator> RandomSchoolPath(Blueprint::FishHabitat habitat) {
    auto ground = GameManager->Scene->GetGround();
    if (!ground) return std::nullopt;
    auto& paths = habitat == Blueprint::FishHabitat::Sea ? ground->seaPath : ground->riverPath;
    if (paths.empty()) return std::nullopt;
    // The range must not be empty, hence the check above. A single path has index 0 and is always
    // followed forwards.
    auto index = size_t(Random::Range(0, int(paths.size())));
    auto path = index % 2 == 0 ? paths[index]->Spline->GetIterator() : paths[index]->Spline->GetReverseIterator();
    path.m_transform = paths[index]->object;
    return path;
}

Ref<WildFishFlockController> WildFishManager::SpawnFlock(Blueprint::FishHabitat habitat) {
    auto path = RandomSchoolPath(habitat);
    if (!path) return nullptr;
    auto flock = New<WildFishFlockController>(GenerateWildFishID(), habitat, *path);
    flock->MakeFlock();
    flocks.push_back(flock);
    return flock;
}

Ref<WildFishController> WildFishManager::Spawn(Ref<Blueprint::Fish> fishRef, WildFishController::Place place) {
    auto fish = New<WildFishController>(GenerateWildFishID(), fishRef, place);
    Ctrls.Add(fish->ID(), fish);
    return fish;
}

// Looks for a fish first, then for a school; an unknown id does nothing. For a school,
// DestroyFishes calls this method again for each fish. Those calls leave `flocks` alone, so the
// iterator found here is still valid for erase.
void WildFishManager::Despawn(InstanceID id) {
    if (auto fish = Ctrls.GetOrNull(id)) {
        fish->Despawn();
        Ctrls.Remove(id);
    } else if (auto flock = std::ranges::find(flocks, id, &WildFishFlockController::ID); flock != flocks.end()) {
        (*flock)->DestroyFishes();
        flocks.erase(flock);
    }
}

void WildFishManager::Dismiss(Vec3 spot) {
    // DismissFlock must only start the fish's departure: removing a school at once would change
    // `flocks` during this loop.
    for (auto& flock : flocks) flock->DismissFlock(spot);
}

void WildFishManager::UnloadTown(bool) {
    // The fish go before the schools that their places point to. fishID isn't reset, so the next
    // town's fish get new numbers.
    for (auto& [id, fish] : Ctrls) fish->Despawn();
    Ctrls.Clear();
    flocks.clear();
}
