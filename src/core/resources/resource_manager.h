#pragma once
#include "core/game/manager_base.h"
#include "engine/assets/asset_bundle.h"
#include "engine/object/scene_object.h"

class PhysicalObject;
class TraitVisibility;

// Something whose model can be loaded later.
struct IResourceLoadable {
    virtual ~IResourceLoadable() = default;
    virtual void OnLoadScheduledResource(Ref<Obj> userData) = 0;
};

enum class SchedulePolicy { Default, None }; // None: loaded immediately

// Spreads the loading of models over several frames. Waiting models are loaded when the camera comes near them or sees
// them: one per frame while the camera moves, and more while it doesn't. Assets loaded in the background are passed
// to their handlers one by one, in the order of the requests.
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
    void Flush(); // loads all waiting models
    void Clear(); // drops all waiting models, and all assets being loaded

    // Calls the handler when the asset has been loaded, but never if it is missing or damaged. Returns an ID for
    // cancelling; 0: the manager is inactive.
    int64_t AddAsyncOperation(Ref<AssetRequest> asyncOp, Action<int64_t, Ref<Obj>> loadHandler);
    void CancelAsyncOperation(const int64_t& id);
    void CancelAsyncOperation(int64_t& id); // also sets the ID to 0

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
    bool ProcessAsyncWaitList(); // passes the next asset to its handler; false: there is none, or it isn't ready yet
    void LoadNextModels();
    // These two load waiting models near what the camera looks at, or visible ones. They return false if none is due.
    bool CullByDistance(size_t most, float distance);
    bool CullByVisiblity(size_t most);
    template<class F> bool LoadSome(size_t most, F isDue); // loads models that are due, in order; false: none is due

    std::vector<ScheduledData> schedWaits;
    std::vector<AsyncInfo> asyncWaitList;
    int64_t asyncOpID = 1; // the next ID
    bool active = false, paused = false;
    float cullingDistance = MinCullingDistance;
    // After a search that found nothing, these are the seconds until the next one.
    float distanceCullIdleTime = 0, visibilityCullIdleTime = 0;
    double culledFarDistByCameraAt = 0;
};
