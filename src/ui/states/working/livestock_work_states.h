// Base of the states that feed the animals below the dragged feed, or gather the products of those below the dragged
// basket. The player can begin with any animal, and one request covers them all.
#pragma once
#include "ui/states/working/work_state_base.h"

class LivestockWorkState : public WorkStateBase {
protected:
    using WorkStateBase::WorkStateBase;
    List<Ref<Orvo::RanchLiveStock>> TargetAnimals() const;

private:
    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const final;
};

class UIStateLivestockFeed final : public LivestockWorkState {
public:
    explicit UIStateLivestockFeed(int32_t stuffRefID)
        : LivestockWorkState(UIState::LivestockFeed), stuffRefID(stuffRefID) {}

private:
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    bool OnCheckStuff(Ptr<SceneObject> thing) override;
    void OnAddTarget(Ptr<SceneObject> thing) override;
    void BeginWork() override;

    const int32_t stuffRefID; // the feed
};

class UIStateLivestockGather final : public LivestockWorkState {
public:
    UIStateLivestockGather() : LivestockWorkState(UIState::LivestockGather) {}

private:
    bool OnCheckTarget(Ptr<SceneObject> thing) const override;
    Yield OnCheckStorage(Ptr<SceneObject> thing) const override;
    void OnAddTarget(Ptr<SceneObject> thing) override;
    void BeginWork() override;
};
