// A pass of work on several things of one kind. An action starts it (work_drag.h); the UIManager offers it each thing
// below the dragged tool, and has it begin when that is let go. A kind says only what differs:
//   class UIStateCropHarvest final : public WorkStateBase {
//       Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override { return FarmOf(thing); }
//       bool OnCheckTarget(Ptr<SceneObject> thing) const override { return IsRipe(FarmOf(thing)); }
//       void BeginWork() override { SendFarmCropCollect(GetAssetBasket(), TargetNumbers(), ...)->Then(EndOnAnswer()); }
//   };
// What joins is highlighted and locked, until it is removed from the pass or the state is left; and when a request is out
// then, until that has been answered.
#pragma once
#include "core/game/instance_id.h"
#include "protocol/names.h"
#include "ui/states/manager/ui_state_base.h"

class AssetBasketData;
class ObjectController;

class WorkStateBase : public UIStateBase {
public:
    struct TargetSelection {
        Ptr<SceneObject> gameObject; // may go while the pass runs
        Ref<ObjectController> controller;
    };

    // With a first target, nothing else joins before that has.
    explicit WorkStateBase(UIState id, Ptr<SceneObject> firstTarget = nullptr);
    ~WorkStateBase() override;

    void Enter() override;
    void Leave() override;

    bool IsGathering() const { return !Invalid && !hasBegun && !isSelectLock; } // more things may join
    bool IsOfItsKind(Ptr<SceneObject> thing) const;
    void Pass(Ptr<SceneObject> thing); // the finger is over one of its kind
    // A thing is added when all three hold, asked in this order.
    bool CanMultiTargetCandidate(Ptr<SceneObject> target) const;
    bool MultiTargetEnoughStuff(Ptr<SceneObject> target) { return OnCheckStuff(target); }
    // The first thing for whose yield there is no room begins the work on the others; then the store says that it is full.
    bool MultiTargetEnoughStorage(Ptr<SceneObject> target);
    bool TryToUpdateMultiTargetSelection(Ptr<SceneObject> target); // adds it, unasked. False: it or the town is gone

    void TryAllTargets(); // begins the work on those that are still there, once; without any the state ends

    // Watering takes its plots from taps. None: the finger has left the thing.
    virtual void TryToUpdateMultiFarmWaterSelection(Ptr<SceneObject> /*target*/) {}

    Ref<AssetBasketData> GetAssetBasket() const { return assetBasket; } // what the targets so far will give and cost

protected:
    struct Yield {
        Blueprint::StuffType storageType = {}; // Undefined: its room is not checked
        int32_t count = 0;
    };

    // ---- what each kind says. All but the first are asked only about things that have a controller.
    virtual Ref<ObjectController> FindController(Ptr<SceneObject> thing) const = 0; // null: it is of another kind
    virtual bool OnCheckTarget(Ptr<SceneObject> /*thing*/) const { return true; }
    virtual bool OnCheckStuff(Ptr<SceneObject> /*thing*/) { return true; }
    virtual Yield OnCheckStorage(Ptr<SceneObject> /*thing*/) const { return {}; }
    virtual void OnAddTarget(Ptr<SceneObject> /*thing*/) {} // shows what it gives or costs, and notes it in the basket
    virtual void BeginWork() = 0;                           // there is at least one target
    virtual void OnRelease(Ref<ObjectController> /*target*/) {} // also of one that has gone: shows what became of it

    // ---- for the kinds
    static InstanceID IdOfThing(Ptr<SceneObject> thing);                         // the invalid one without an identity
    const std::vector<TargetSelection>& Targets() const { return multiTargets; } // in the order in which they joined
    List<int32_t> TargetNumbers() const;
    bool RemoveFromMultiTargetSelection(Ref<ObjectController> controller); // false: it isn't in the pass any more

    // For OnCheckStuff of work that uses up one of the goods for each target: true while one is left. When there is none
    // even for the first, `ask` offers it for crystals, and the work begins on that thing alone if the player agrees.
    using PaymentQuestion = Action<Action<> /*onOkay*/, Action<> /*onCancel*/>;
    bool HasStuffFor(Ptr<SceneObject> thing, int32_t stuffRefID, PaymentQuestion ask);

    Action<> End();         // returns to the basic state, unless this one has been left by then
    Action<> EndOnAnswer(); // returns after the answer to the whole pass, for which the player doesn't wait endlessly

private:
    bool Fits(Yield yield) const;
    void ReleaseAfterAnswers(std::vector<TargetSelection> targets);
    void Release(const TargetSelection& target);

    Ptr<SceneObject> firstTarget;
    std::vector<TargetSelection> multiTargets;
    const Ref<AssetBasketData> assetBasket;
    bool isSelectLock = false; // the player is being asked to pay
    bool hasBegun = false;
    bool hasPassedFirst = false, hasPassedOthers = false;
};
