// Shaking, cutting, replacing and watering fruit trees.
#pragma once
#include "ui/states/working/sequential_work_state.h"

class TreeController;

// Base of the states in which the player works on several trees. One request covers all of them. Each tree shows its
// change once the player has worked on it, or when the state is left.
class TreeWorkState : public SequentialWorkState {
public:
    using SequentialWorkState::SequentialWorkState;
    void Leave() override;

protected:
    using TreeChanges = List<Ref<Orvo::TreeChangeBase>>;
    // Returns the handler for the response. It starts the walk from tree to tree or, if the state has been left,
    // applies the changes at once.
    template<class Ack> Action<Ref<Ack>> WalkOnResponse();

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

// Cuts dead trees.
class UIStateTreeCut final : public TreeWorkState {
public:
    explicit UIStateTreeCut(Ptr<SceneObject> firstTarget) : TreeWorkState(UIState::TreeCut, firstTarget) {}

private:
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    void BeginWork() override;
    void TryToNextTarget(TargetSelection target) override;
};

// Cuts a dead tree and buys a new one in its place.
class UIStateTreePlant final : public UIStateBase {
public:
    explicit UIStateTreePlant(Ref<TreeController> tree);
    ~UIStateTreePlant() override;
    void Enter() override;

private:
    const Ref<TreeController> treeCtrl;
};

// Waters another player's tree.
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
