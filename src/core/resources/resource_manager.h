#pragma once
#include "core/game/manager_base.h"
#include "engine/assets/asset_bundle.h"
#include "engine/object/scene_object.h"

class PhysicalObject;
class TraitVisibility;

// Something that can wait with the loading of its model.
struct IResourceLoadable {
    virtual ~IResourceLoadable() = default;
    virtual void OnLoadScheduledResource(Ref<Obj> userData) = 0;
};

enum class SchedulePolicy { Default, None }; // None: loaded at once

// Spreads the loading of models over the frames. Those that wait load when the camera comes near or sees them, one in a frame
// while it moves and more while it rests; assets on their way are handed over one by one, in the order of the requests.
class ResourceManager final : public ManagerBase<ResourceManager>, public IUpdatable {
public:
    void Activate() { active = true; }
    void Pause() { paused = true; }
    void Resume() { paused = false; }

    void AddToScheduler(Ptr<IResourceLoadable> resourceLoadable, Ptr<SceneObject> target,
        Ptr<TraitVisibility> traitVisible, Ref<Obj> userData = nullptr,
        SchedulePolicy schedPolicy = SchedulePolicy::Default);
    void RemoveFromScheduler(Ptr<IResourceLoadable> resourceLoadable);
    void LoadImmediately(Ptr<IResourceLoadable> resourceLoadable);
    void Flush(); // loads all that wait
    void Clear(); // forgets them, and all assets on their way

    // Calls the handler with the asset; it never comes when there is none. Returns a number to cancel it with, 0 while this is
    // not active.
    int64_t AddAsyncOperation(Ref<AssetRequest> asyncOp, Action<int64_t, Ref<Obj>> loadHandler);
    void CancelAsyncOperation(const int64_t& id);
    void CancelAsyncOperation(int64_t& id); // and sets it to 0

    void Update() override;
    void UnloadTown(bool switchTown) override;
    void UnloadGame() override;

private:
    static constexpr float MinCullingDistance = 5, MaxCullingDistance = 10, FarCullingDistance = 25;
    static constexpr size_t MinResourceCountPerFrame = 1, MaxResourceCountPerFrame = 20;

    struct ScheduledData {
        Ptr<IResourceLoadable> loadable;
        Ptr<SceneObject> target;
        Ptr<TraitVisibility> traitVisible;
        Ptr<PhysicalObject> physicalObject;
        Ref<Obj> userData;
    };
    struct AsyncInfo {
        int64_t id;
        Ref<AssetRequest> asyncOp;
        Action<int64_t, Ref<Obj>> loadHandler;
    };
    bool ProcessAsyncWaitList(); // false: nothing was handed over
    void LoadNextModels();
    bool CullByDistance(size_t most, float distance); // these two load what they find; false: nothing
    bool CullByVisiblity(size_t most);
    template<class F> bool LoadSome(size_t most, F isDue); // in their order; false: none is due

    std::vector<ScheduledData> schedWaits;
    std::vector<AsyncInfo> asyncWaitList;
    int64_t asyncOpID = 1; // the next one
    bool active = false, paused = false;
    float cullingDistance = MinCullingDistance;
    float distanceCullIdleTime = 0, visibilityCullIdleTime = 0; // seconds that a search rests after it found nothing
    double culledFarDistByCameraAt = 0;
};
