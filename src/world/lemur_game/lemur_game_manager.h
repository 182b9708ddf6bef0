#pragma once
#include "core/game/manager_base.h"
#include "foundation/math/grid_pos.h"
#include "world/pickups/spawn_queue.h"

class CloverController;
class LemurGemController;
class LemurGemData;
class LemurPlayController;

// What the lemur game puts on the meadow: the clover, the lemur and the gems. The game's phases say when.
// Taking away what is not there does nothing.
class LemurGameManager final : public ManagerBase<LemurGameManager> {
public:
    LemurGameManager();
    ~LemurGameManager() override;

    Ref<CloverController> Clover; // these two may be none
    Ref<LemurPlayController> LemurPlay;
    std::map<InstanceID, Ref<LemurGemController>> Gems; // whose time has come

    void SpawnClover(GridPos cell); // unless there is one
    void DespawnClover();
    void SpawnLemur();
    void DespawnLemur();

    void AddGem(Ref<LemurGemData> data);   // it appears when it is due
    void SpawnGem(Ref<LemurGemData> data); // now, unless its time is as good as over
    void DespawnGem(InstanceID id);
    void RemoveAllGems(); // also those that are still to come

    void UnloadTown(bool switchTown) override;

private:
    void ResetPhysics();

    SpawnQueue<LemurGemData> gemSpawner;
};
