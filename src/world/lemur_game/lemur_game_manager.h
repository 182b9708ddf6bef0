#pragma once
#include "core/game/manager_base.h"
#include "foundation/math/grid_pos.h"
#include "world/pickups/spawn_queue.h"

class CloverController;
class LemurGemController;
class LemurGemData;
class LemurPlayController;

// Creates and removes the objects of the lemur game on the meadow: the clover, the lemur and the gems. Most of its
// functions are called when the game's phase changes. Removing an object that isn't there does nothing.
class LemurGameManager final : public ManagerBase<LemurGameManager> {
public:
    LemurGameManager();
    ~LemurGameManager() override;

    Ref<CloverController> Clover; // Clover and LemurPlay can be null
    Ref<LemurPlayController> LemurPlay;
    std::map<InstanceID, Ref<LemurGemController>> Gems; // only the gems that have appeared

    void SpawnClover(GridPos cell); // does nothing if there already is a clover
    void DespawnClover();
    void SpawnLemur();
    void DespawnLemur();

    void AddGem(Ref<LemurGemData> data);   // the gem appears when it is due
    void SpawnGem(Ref<LemurGemData> data); // shows the gem immediately, unless its time is nearly over
    void DespawnGem(InstanceID id);
    void RemoveAllGems(); // also removes gems that aren't due yet

    void UnloadTown(bool switchTown) override;

private:
    void ResetPhysics();

    SpawnQueue<LemurGemData> gemSpawner;
};
