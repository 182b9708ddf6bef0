// Base of the states in which the player works on several objects of one kind. An action enters the state
// (work_drag.h). The UIManager offers it every object below the dragged tool and starts the work when the player lets
// go of the tool. Derived classes only add what is special about their kind of work:
//   class UIStateCropHarvest final : public WorkStateBase {
//       Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override { return FarmOf(thing); }
//       bool OnCheckTarget(Ptr<SceneObject> thing) const override { return IsRipe(FarmOf(thing)); }
//       void BeginWork() override { SendFarmCropCollect(GetAssetBasket(), TargetNumbers(), ...)->Then(EndOnResponse()); }
//   };
// Targets are highlighted and locked until they are removed or the state is left. If a request is pending then, they
// stay locked until the response has arrived.
#pragma once
#include "core/game/instance_id.h"
#include "protocol/names.h"
#include "ui/states/manager/ui_state_base.h"

class AssetBasketData;
class ObjectController;

class WorkStateBase : public UIStateBase {
public:
    struct TargetSelection {
        Ptr<SceneObject> gameObject; // may be destroyed while the state lasts
        Ref<ObjectController> controller;
    };

    // If there is a first target, nothing else can be added before it.
    explicit WorkStateBase(UIState id, Ptr<SceneObject> firstTarget = nullptr);
    ~WorkStateBase() override;

    void Enter() override;
    void Leave() override;

    bool CanAddTargets() const { return !Invalid && !hasBegun && !isSelectLock; }
    bool IsRightKind(Ptr<SceneObject> thing) const;
    void OnDraggedOver(Ptr<SceneObject> thing); // called when the finger is over an object of the right kind
    // An object is added if the next three functions return true. They are called in this order.
    bool CanMultiTargetCandidate(Ptr<SceneObject> target) const;
    bool MultiTargetEnoughStuff(Ptr<SceneObject> target) { return OnCheckStuff(target); }
    // If there is no room for the yield of this object, starts the work on the others, and then reports that the
    // storage is full.
    bool MultiTargetEnoughStorage(Ptr<SceneObject> target);
    // Adds the target without the checks above. Returns false if it has been destroyed or is of a different kind, or if
    // the town isn't active.
    bool TryToUpdateMultiTargetSelection(Ptr<SceneObject> target);

    // Starts the work on the targets that still exist, or ends the state if there are none. Does nothing while the
    // player is being asked to pay, or once the work has begun.
    void TryAllTargets();

    virtual bool HasDraggedTool() const { return true; } // false: the player taps the targets
    // Adds a tapped plot, for watering. `target` is null if the finger has left the plot.
    virtual void TryToUpdateMultiFarmWaterSelection(Ptr<SceneObject> /*target*/) {}

    Ref<AssetBasketData> GetAssetBasket() const { return assetBasket; } // what the targets will yield and cost

protected:
    struct Yield {
        Blueprint::StuffType storageType = {}; // Undefined: the free space isn't checked
        int32_t count = 0;
    };

    // ---- what each kind of work overrides
    // All but FindController are called only for objects that have a controller.
    virtual Ref<ObjectController> FindController(Ptr<SceneObject> thing) const = 0; // null: another kind of object
    virtual bool OnCheckTarget(Ptr<SceneObject> /*thing*/) const { return true; }
    virtual bool OnCheckStuff(Ptr<SceneObject> /*thing*/) { return true; }
    virtual Yield OnCheckStorage(Ptr<SceneObject> /*thing*/) const { return {}; }
    virtual void OnAddTarget(Ptr<SceneObject> /*thing*/) {} // shows the yield or the cost, and adds it to the basket
    virtual void BeginWork() = 0;                           // called when there is at least one target
    virtual void OnRelease(Ref<ObjectController> /*target*/) {} // shows the result; also called if the object is gone

    // ---- helpers for the kinds of work
    static InstanceID IdOfThing(Ptr<SceneObject> thing);                         // InvalidID if it has no Identity
    const std::vector<TargetSelection>& Targets() const { return multiTargets; } // in the order they were added
    List<int32_t> TargetNumbers() const;
    bool RemoveFromMultiTargetSelection(Ref<ObjectController> controller); // false: it was no longer a target

    // OnCheckStuff should call this if the work uses up one item per target. Returns true while an item is left. If
    // there is none even for the first target, `ask` offers one for crystals. If the player agrees, the work begins on
    // that target alone.
    using PaymentQuestion = Action<Action<> /*onOkay*/, Action<> /*onCancel*/>;
    bool HasStuffOrAsk(Ptr<SceneObject> thing, int32_t stuffRefID, PaymentQuestion ask);

    // Returns an action that changes to the basic state. The action does nothing once this state has been left.
    Action<> End();
    // Like End, but the state also changes if the action isn't called in time. Pass it to a request for all targets.
    Action<> EndOnResponse();

private:
    bool HasRoomFor(Yield yield) const;
    void ReleaseAfterResponses(std::vector<TargetSelection> targets);
    void Release(const TargetSelection& target);

    Ptr<SceneObject> firstTarget;
    std::vector<TargetSelection> multiTargets;
    const Ref<AssetBasketData> assetBasket;
    bool isSelectLock = false; // the player is being asked to pay
    bool hasBegun = false;
    bool hasPassedFirst = false, hasPassedOthers = false;
};
