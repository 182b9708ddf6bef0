#pragma once
#include "ui/states/manager/ui_state_base.h"

class AssetBasketData;

// A pass of work on several things of one kind. The UIManager offers it each thing below the dragged tool, and has it
// begin when that is let go.
class WorkStateBase : public UIStateBase { // TODO the list of targets, their locks, and the walk from one to the next
public:
    using UIStateBase::UIStateBase;

    // A thing is added when all three hold, asked in this order.
    virtual bool CanMultiTargetCandidate(Ptr<SceneObject> target) = 0;
    virtual bool MultiTargetEnoughStuff(Ptr<SceneObject> target) = 0;
    virtual bool MultiTargetEnoughStorage(Ptr<SceneObject> target) = 0;
    virtual void TryToUpdateMultiTargetSelection(Ptr<SceneObject> target) = 0;
    virtual void TryAllTargets() = 0;

    // Watering takes its plots from taps. None: the finger has left the thing.
    virtual void TryToUpdateMultiFarmWaterSelection(Ptr<SceneObject> /*target*/) {}

    virtual Ref<AssetBasketData> GetAssetBasket() = 0; // what the targets so far will give and cost
};
