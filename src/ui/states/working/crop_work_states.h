// Sowing, harvesting and watering farm plots.
#pragma once
#include "ui/states/working/sequential_work_state.h"

class FarmController;

// Sows one kind of seed on every empty plot that the dragged seed passes over. If the player has no seeds, the first
// plot can be sown for crystals.
class UIStateCropSeed final : public WorkStateBase {
public:
    UIStateCropSeed(Ptr<SceneObject> firstTarget, int32_t stuffRefID)
        : WorkStateBase(UIState::CropSeed, firstTarget), stuffRefID(stuffRefID) {}

    void Leave() override;

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    bool OnCheckStuff(Ptr<SceneObject> thing) override;
    void OnAddTarget(Ptr<SceneObject> thing) override;
    void OnRelease(Ref<ObjectController> target) override;
    void BeginWork() override;

    const int32_t stuffRefID; // the ID of the seed, and also of its crop
    bool useDia = false;      // the player pays for the seed with crystals
};

// Harvests every ripe plot that the dragged tool passes over. The player can begin with any of them.
class UIStateCropHarvest final : public WorkStateBase {
public:
    UIStateCropHarvest() : WorkStateBase(UIState::CropHarvest) {}

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    Yield OnCheckStorage(Ptr<SceneObject> thing) const override;
    void OnAddTarget(Ptr<SceneObject> thing) override;
    void OnRelease(Ref<ObjectController> target) override;
    void BeginWork() override;
};

// Waters another player's plot, and then a few others that are tapped in the meantime. Each plot has its own request.
class UIStateFarmWater final : public SequentialWorkState {
public:
    explicit UIStateFarmWater(Ptr<SceneObject> plot) : SequentialWorkState(UIState::FarmWater), firstPlot(plot) {}

    void Enter() override;
    bool HasDraggedTool() const override { return false; }
    void TryToUpdateMultiFarmWaterSelection(Ptr<SceneObject> target) override;

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    void TryToNextTarget(TargetSelection target) override;
    void OnRelease(Ref<ObjectController> target) override;
    void Water(Ref<FarmController> farm);
    void SendWatering(Ref<FarmController> farm, Vec3 place);

    Ptr<SceneObject> firstPlot;
    int plotsLeft = 0; // how many plots can still be added
};
