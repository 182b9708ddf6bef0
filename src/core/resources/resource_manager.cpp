/*
 * Keeps two waiting lists and works them off in Update, where assets go first: while an asset
 * request is waiting, no scheduled model is loaded. LoadSome picks the models, and its callers
 * pass in what makes an entry due, such as nearness or visibility. Callbacks may add or remove
 * entries, so an entry is taken out of its list before its callback runs. Requests are ignored
 * before Activate and after UnloadGame.
 */
#include "core/resources/resource_manager.h"
#include "core/game/game_manager.h"
#include "foundation/log/log_channels.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/physical_object.h"
#include "world/traits/trait_visibility.h"
#include <algorithm>

// ---- waiting models

void ResourceManager::AddToScheduler(Ptr<IResourceLoadable> resourceLoadable, Ptr<SceneObject> target,
    Ptr<TraitVisibility> traitVisible, Ref<Obj> userData, SchedulePolicy schedPolicy) {
    if (!active) return;
    // Only a scheduled model needs a target, whose PhysicalObject is looked up now and kept with
    // the entry.
    if (schedPolicy == SchedulePolicy::None)
        resourceLoadable->OnLoadScheduledResource(userData);
    else
        schedWaits.push_back({resourceLoadable, target, traitVisible, target->Get<PhysicalObject>(), userData});
}

void ResourceManager::RemoveFromScheduler(Ptr<IResourceLoadable> resourceLoadable) {
    std::erase_if(schedWaits, [&](auto& entry) { return entry.loadable == resourceLoadable; });
}

template<class F> bool ResourceManager::LoadSome(size_t most, F isDue) {
    std::erase_if(schedWaits, [](auto& entry) { return !entry.target; });
    // Fixing the number here ends the loop even if a callback schedules its model again: with 3
    // entries, at most 3 are loaded, and the rest wait for a later call.
    most = std::min(most, schedWaits.size());
    for (size_t loaded = 0; loaded < most; ++loaded) { // searches the list again each time: loading can change it
        // Loading one model can destroy the target of another, so the target is tested again
        // before isDue uses it.
        auto next = std::ranges::find_if(schedWaits, [&](auto& entry) { return entry.target && isDue(entry); });
        if (next == schedWaits.end()) return loaded > 0;
        auto entry = std::move(*next);
        schedWaits.erase(next);
        entry.loadable->OnLoadScheduledResource(entry.userData);
    }
    return most > 0;
}

void ResourceManager::LoadImmediately(Ptr<IResourceLoadable> resourceLoadable) {
    LoadSome(schedWaits.size(), [&](auto& entry) { return entry.loadable == resourceLoadable; });
}

void ResourceManager::Flush() {
    LoadSome(schedWaits.size(), [](auto&) { return true; });
}

void ResourceManager::Clear() {
    schedWaits.clear();
    asyncWaitList.clear();
}

bool ResourceManager::CullByDistance(size_t most, float distance) {
    auto camera = GameManager->Scene->CameraController;
    bool outdoor = DataManager::Instance().IsOutdoor();
    return LoadSome(most, [&](auto& entry) {
        if (!entry.target->Active()) return false;
        if (entry.physicalObject && entry.physicalObject->isOutdoor != outdoor) return false;
        // Without a camera there is no distance to measure, so the range doesn't matter.
        return !camera || Length(entry.target->WorldPosition() - camera->GetLookAtPos()) <= distance;
    });
}

bool ResourceManager::CullByVisiblity(size_t most) {
    return LoadSome(most, [](auto& entry) {
        // The trait's answer takes precedence. An entry with neither trait nor physical object is
        // never due here and has to wait for a search by distance.
        if (entry.traitVisible) return entry.traitVisible->isVisible;
        return entry.physicalObject && entry.physicalObject->IsVisible();
    });
}

// Loads some of the waiting models. Searches at most once per frame: first for nearby models, then for visible ones,
// then for distant ones.
void ResourceManager::LoadNextModels() {
    constexpr float restTime = 1, farInterval = 0.2f;
    auto camera = GameManager->Scene->CameraController;
    size_t resourceCountPerFrame = camera && camera->isIdle ? MaxResourceCountPerFrame : MinResourceCountPerFrame;
    distanceCullIdleTime -= Time::unscaledDelta;
    visibilityCullIdleTime -= Time::unscaledDelta;
    if (distanceCullIdleTime <= 0) {
        // A successful search leaves the timer expired, so the next frame looks for nearby models
        // again, and the other searches wait until none is found.
        if (CullByDistance(resourceCountPerFrame, cullingDistance)) return;
        distanceCullIdleTime = restTime;
        // The first failure widens the range from 5 to 10, where it stays until Update finds the
        // list empty.
        cullingDistance = std::min(cullingDistance + MinCullingDistance, MaxCullingDistance);
    } else if (visibilityCullIdleTime <= 0) {
        if (!CullByVisiblity(resourceCountPerFrame)) visibilityCullIdleTime = restTime;
    } else if (Time::unscaled > culledFarDistByCameraAt + farInterval) {
        CullByDistance(resourceCountPerFrame, FarCullingDistance);
        culledFarDistByCameraAt = Time::unscaled;
    }
}

// ---- assets being loaded

int64_t ResourceManager::AddAsyncOperation(Ref<AssetRequest> asyncOp, Action<int64_t, Ref<Obj>> loadHandler) {
    if (!active) return 0;
    // A null request still uses up an ID, but its handler is never called.
    if (asyncOp) asyncWaitList.push_back({asyncOpID, asyncOp, loadHandler});
    return asyncOpID++;
}

void ResourceManager::CancelAsyncOperation(const int64_t& id) {
    std::erase_if(asyncWaitList, [&](auto& entry) { return entry.id == id; });
}

// std::exchange returns a temporary, which can bind only to the const overload, so this is no
// recursion.
void ResourceManager::CancelAsyncOperation(int64_t& id) { CancelAsyncOperation(std::exchange(id, 0)); }

bool ResourceManager::ProcessAsyncWaitList() {
    // Only the oldest request is looked at, so a slow one holds back later ones that are done.
    if (asyncWaitList.empty() || !asyncWaitList.front().asyncOp->Done()) return false;
    auto next = std::move(asyncWaitList.front());
    asyncWaitList.erase(asyncWaitList.begin());
    if (next.asyncOp->asset)
        next.loadHandler(next.id, next.asyncOp->asset);
    else
        DCon::LogWarning("AsyncOp asset is null. ID={0}", next.id);
    return true;
}

// ---- updates

void ResourceManager::Update() {
    auto phase = GameManager->TownScenePhase.Get();
    if (phase == TownScenePhase::Unactivated || phase == TownScenePhase::Unactivating || !active || paused) return;
    if (ProcessAsyncWaitList() || !asyncWaitList.empty()) return;
    if (schedWaits.empty())
        cullingDistance = MinCullingDistance;
    else
        LoadNextModels();
}

void ResourceManager::UnloadTown(bool) { Clear(); }

void ResourceManager::UnloadGame() {
    Clear();
    active = false;
}
