// Digging up shellfish and flowers.
#pragma once
#include "ui/states/working/sequential_work_state.h"

struct AssetArgs;

// Base of the states in which the player digs up one object after another. Sends a request for each object when the
// player starts walking there, because only the server checks whether the barn has room.
class PickState : public SequentialWorkState {
public:
    explicit PickState(Ptr<SceneObject> firstTarget) : SequentialWorkState(UIState::WildGather, firstTarget) {}

protected:
    // Called by the job that applies a successful response. Makes the gained items fly from the object, and continues
    // with the next target.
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

// The player digs up flowers, but only one in a tutorial.
class UIStateFlowerPick final : public PickState {
public:
    using PickState::PickState;

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override;
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    void SendCollect(int32_t no, OnCollected onCollected) override;
};
