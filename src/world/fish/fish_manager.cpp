/*
 * Keeps the controllers of fish attracted by rods in one list, keyed by ID, and creates or frees
 * their scene objects. A flock stores just the IDs of its fish and looks them up again for each
 * request, so a fish that has been removed in the meantime simply yields null. River and sea fish
 * can exist without an object while the player is indoors, and they get one when a scene is
 * prepared outdoors. Flocks and fish draw their numbers from the same counter.
 */
#include "world/fish/fish_manager.h"
#include "core/events/world_event_manager.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "world/fish/fish_object.h"
#include "world/fish/pond_fish_object.h"

// ---- a fish

FishController::FishController(int64_t number, Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject)
    : FishControllerBase({IdentifierType::Fish, number}), fishRef(fishRef), corkObject(corkObject) {
    ResetPhysics();
}

FishController::~FishController() = default;

// Runs in the constructor and again whenever a scene is prepared. An existing object is just shown
// or hidden and keeps its state. A fish spawned indoors gets its object on the first call made
// outdoors.
void FishController::ResetPhysics() {
    UpdateVisibility();
    if (!NeedsObject()) return;
    auto fish = CreateObject<FishObject>(*fishRef);
    fish->isOutdoor = true;
    fish->corkObject = corkObject;
}

// ---- a flock

static Ptr<FishObject> ObjectOfFish(InstanceID id) {
    auto ctrl = FishManager::Instance().FindFish(id);
    return ctrl && ctrl->GetSceneObject() ? ctrl->GetSceneObject()->Get<FishObject>() : nullptr;
}

void FishFlockController::MakeFlock(
    Ptr<SceneObject> corkObject, int32_t targetFishRefID, Blueprint::FishHabitat habitat) {
    constexpr size_t flockSize = 3;
    auto rows = ShuffledFishOf(habitat);
    if (auto target = Row<Blueprint::Fish>(targetFishRefID)) {
        // If the habitat has no species, the list grows to one entry, so that front() is valid and
        // the whole flock consists of the target species.
        rows.resize(std::max<size_t>(rows.size(), 1));
        rows.front() = target;
    }
    // The index wraps round: with two species, the fish get rows 0, 1 and 0. Without any rows, the
    // flock stays empty.
    for (size_t i = 0; i < flockSize && !rows.empty(); ++i)
        fishes.push_back(FishManager::Instance().SpawnFish(rows[i % rows.size()], corkObject)->ID());
}

Ptr<FishObject> FishFlockController::GetTargetFish() const {
    return fishes.empty() ? nullptr : ObjectOfFish(fishes.front());
}

void FishFlockController::DismissFlock(Ptr<FishObject> targetFish) {
    // The change is queued because a fish whose model is still loading would lose a state set now:
    // EnterFirstState would replace it.
    for (auto id : fishes)
        if (auto fish = ObjectOfFish(id); fish && fish != targetFish)
            fish->EnqueueChangeState(New<FishStateDisappear>(/*dueToLifetime=*/false));
}

void FishFlockController::DespawnTargetFish() {
    if (!fishes.empty()) FishManager::Instance().Despawn(fishes.front());
}

// ---- a fish of the pond

PondFishController::PondFishController(
    int64_t number, Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject, Vec3 spawnPoint)
    : FishControllerBase({IdentifierType::PondFish, number}) {
    auto fish = CreateObject<PondFishObject>(*fishRef);
    fish->isOutdoor = true;
    fish->corkObject = corkObject;
    fish->spawnPoint = spawnPoint;
}

Ptr<PondFishObject> PondFishController::Object() const {
    auto holder = GetSceneObject();
    return holder ? holder->Get<PondFishObject>() : nullptr;
}

// ---- manager

FishManager::FishManager() {
    WorldEventManager::Instance().OnScenePrepareAsObservable().Subscribe(this, [this](auto) {
        for (auto& [id, fish] : fishes) fish->ResetPhysics();
    });
}

Ref<FishFlockController> FishManager::SpawnFishFlock(
    Ptr<SceneObject> corkObject, int32_t targetFishRefID, Blueprint::FishHabitat habitat) {
    auto flock = New<FishFlockController>(GenerateFishID());
    flock->MakeFlock(corkObject, targetFishRefID, habitat);
    return flock;
}

Ref<FishController> FishManager::SpawnFish(Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject) {
    auto fish = New<FishController>(GenerateFishID(), fishRef, corkObject);
    fishes.Add(fish->ID(), fish);
    return fish;
}

Ref<PondFishController> FishManager::SpawnPondFish(
    Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject, Vec3 spawnPoint) {
    auto fish = New<PondFishController>(GenerateFishID(), fishRef, corkObject, spawnPoint);
    fishes.Add(fish->ID(), fish);
    return fish;
}

void FishManager::Despawn(InstanceID id) {
    // The object is freed explicitly, because a caller of SpawnFish or SpawnPondFish may still
    // hold a reference that keeps the controller alive.
    if (auto fish = fishes.GetOrNull(id)) fish->Despawn();
    fishes.Remove(id);
}

void FishManager::UnloadTown(bool) {
    for (auto& [id, fish] : fishes) fish->Despawn();
    fishes.Clear();
}
