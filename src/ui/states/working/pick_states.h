// Digging up shellfish and flowers.
#pragma once
#include "ui/states/working/sequential_work_state.h"

struct AssetArgs;

// Each thing has a request of its own, which is sent as the player sets out for it. Only the server knows whether the
// barn has room.
class PickState : public SequentialWorkState {
public:
    explicit PickState(Ptr<SceneObject> firstTarget) : SequentialWorkState(UIState::WildGather, firstTarget) {}

protected:
    // For the change job of a success: the gains fly from the thing, and the next one follows.
    using OnCollected = Action<Ref<AssetArgs>>;
    virtual void SendCollect(int32_t no, OnCollected onCollected) = 0;

private:
    void TryToNextTarget(TargetSelection target) final;
};

class UIStateShellfishPick final : public PickState {
public:
    using PickState::PickState;

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    void SendCollect(int32_t no, OnCollected onCollected) override;
};

// In a tutorial it takes only one.
class UIStateFlowerPick final : public PickState {
public:
    using PickState::PickState;

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    void SendCollect(int32_t no, OnCollected onCollected) override;
};
