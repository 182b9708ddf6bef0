// Shaking, cutting, planting anew and watering fruit trees.
#pragma once
#include "ui/states/working/sequential_work_state.h"

class TreeController;

// One request settles all trees. Each then shows its change when the player has worked on it, or when the pass ends.
class TreeWorkState : public SequentialWorkState {
public:
    using SequentialWorkState::SequentialWorkState;
    void Leave() override;

protected:
    using TreeChanges = List<Ref<Orvo::TreeChangeBase>>;
    template<class Ack> Action<Ref<Ack>> WalkOnAnswer(); // also applies an answer that comes when the state has ended

    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    template<class Work> void WalkAndWork(TargetSelection target, float stopDistance);

private:
    void ApplyData(int64_t treeNo);

    TreeChanges unshownChanges;
};

class UIStateTreeHarvest final : public TreeWorkState {
public:
    explicit UIStateTreeHarvest(Ptr<SceneObject> firstTarget) : TreeWorkState(UIState::TreeHarvest, firstTarget) {}

private:
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    Yield OnCheckStorage(Ptr<SceneObject> thing) const override;
    void OnAddTarget(Ptr<SceneObject> thing) override;
    void BeginWork() override;
    void TryToNextTarget(TargetSelection target) override;
};

// Of dead trees.
class UIStateTreeCut final : public TreeWorkState {
public:
    explicit UIStateTreeCut(Ptr<SceneObject> firstTarget) : TreeWorkState(UIState::TreeCut, firstTarget) {}

private:
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    void BeginWork() override;
    void TryToNextTarget(TargetSelection target) override;
};

// Cuts a dead tree, and buys a new one in its place.
class UIStateTreePlant final : public UIStateBase {
public:
    explicit UIStateTreePlant(Ref<TreeController> tree);
    ~UIStateTreePlant() override;
    void Enter() override;

private:
    const Ref<TreeController> treeCtrl;
};

// Waters a friend's tree.
class UIStateTreeWater final : public UIStateBase {
public:
    explicit UIStateTreeWater(Ref<TreeController> tree);
    ~UIStateTreeWater() override;
    void Enter() override;
    void Update() override;
    bool HasCameraStateControl() const override { return true; }

private:
    void SendWatering();

    const Ref<TreeController> treeCtrl;
};
