// Something that the player can do with a tapped object. Every action is a class under actions/, and its number decides
// the order in which the actions are checked. Its button needs a row in the TargetAction table:
//   class HouseActionEnter final : public TargetActionBaseWithNew<HouseActionEnter> {
//   public:
//       HouseActionEnter() : TargetActionBaseWithNew(ActionButtonID::BuildingEnter) {}
//       void Run() override { Enter(Context()->target()); }
//   protected:
//       void Decide(const InputTarget& tap) override {
//           if (tap.idType() == IdentifierType::House) SetActionActiveFromLevel(5);
//       }
//   };
//   TARGET_ACTION(HouseActionEnter, 17)
#pragma once
#include "core/game/instance_id.h"
#include "engine/math/ray.h"
#include "engine/object/date_time.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include "ui/states/target_actions/action_button_id.h"

struct Identity;
struct ITargetActionDraggable; // drag_drop_to_town.h

// How an action applies to a tap: not at all, by running without a menu, with a button, or with a locked button.
NAMED_ENUM(ActionState, Unavailable, RunAsDefault, Active, Inactive)
NAMED_ENUM(ActionInactiveReason, None, NotEnoughLevel, ComingSoon, NotYet)

// A tap, as the actions see it. Ray and position are zero if the object was selected without a touch.
struct InputTarget {
    static InputTarget Of(Ptr<SceneObject> thing); // for an object selected without a touch

    Ray inputRay;
    Vec3 inputScreenPos;
    Ptr<SceneObject> target;
    Ptr<Identity> identity; // may be null

    InstanceID ID() const; // InvalidID if the object has no Identity
    IdentifierType idType() const { return ID().Type; }
    bool IsOfKindInOwnTown(IdentifierType kind) const;
};

class UIContextBase : public Obj {};

// What an action remembers about the tap that it applies to.
class UIContextActionButton : public UIContextBase {
public:
    explicit UIContextActionButton(InputTarget tap) : inputTarget(tap) {}
    Ptr<SceneObject> target() const { return inputTarget.target; }
    Ptr<Identity> identity() const { return inputTarget.identity; }

    const InputTarget inputTarget;
};

// For an action whose button shows an item to drag, such as feed.
class UIContextItemChooseButton final : public UIContextActionButton {
public:
    using UIContextActionButton::UIContextActionButton;
    void UpdateItemQty(); // recounts how many the player has

    int32_t iconRefID = 0, itemRefID = 0;
    int32_t mineQty = 0, reqQty = 0; // how many the player has, and how many one use takes
    Blueprint::StuffType stuffType = {};
};

class ITargetAction : public Obj {
public:
    virtual ActionButtonID ButtonID() const = 0;
    virtual ActionState State() const = 0;
    virtual ActionInactiveReason InactiveReason() const = 0;
    virtual Ref<UIContextActionButton> Context() const = 0;       // for the last tap that the action applied to
    virtual int32_t LevLimit() const = 0;                         // the required level, for NotEnoughLevel
    virtual DateTime ExpireTime() const = 0;                      // the end of the countdown, for NotYet
    virtual std::string InactiveReasonText() const { return ""; } // shown if the locked button is tapped; may be empty

    virtual Ref<ITargetAction> NewInstance() const { return nullptr; }
    virtual ITargetActionDraggable* GetDraggable() { return nullptr; } // the action itself if its button is draggable
    virtual std::string GetBackground() const { return ""; } // the sprite for the button's frame; empty: the usual one
    // May replace the tapped object with another, for this action and all later ones.
    virtual void FilterTarget(Ptr<SceneObject>& /*target*/, Ptr<Identity>& /*identity*/) {}
    virtual ActionState UpdateTarget(InputTarget tap) = 0;
    virtual void UpdateState() {} // called every frame while a button shows the action
    virtual void Run() {}
};

class TargetActionBase : public ITargetAction {
public:
    explicit TargetActionBase(ActionButtonID buttonID) : buttonID(buttonID) {}

    ActionButtonID ButtonID() const final { return buttonID; }
    ActionState State() const final { return state; }
    ActionInactiveReason InactiveReason() const final { return inactiveReason; }
    Ref<UIContextActionButton> Context() const final { return context; }
    int32_t LevLimit() const final { return levLimit; }
    DateTime ExpireTime() const final { return expireTime; }
    std::string InactiveReasonText() const final;

    ActionState UpdateTarget(InputTarget tap) final; // sets the state to Unavailable, and then calls Decide

    void SetActionUnavailable() { Set(ActionState::Unavailable); }
    void SetActionRunAsDefault() { Set(ActionState::RunAsDefault); }
    void SetActionActive() { Set(ActionState::Active); }
    void SetActionInactive(ActionInactiveReason reason) { Set(ActionState::Inactive, reason); }
    void SetActionInactive(const std::string& textID) { // the text says why
        Set(ActionState::Inactive, ActionInactiveReason::None, textID);
    }
    // Locks the button until the player reaches that level, and shows the level on it.
    void SetActionActiveFromLevel(int32_t level);
    // Locks the button until that time by the server's clock, and counts down on it.
    void SetActionActiveFrom(DateTime time);

protected:
    virtual void Decide(const InputTarget& /*tap*/) {} // calls one of the setters if the action applies
    virtual Ref<UIContextActionButton> NewContext(const InputTarget& tap) { return New<UIContextActionButton>(tap); }

    int32_t levLimit = 0;
    DateTime expireTime;

private:
    void Set(
        ActionState newState, ActionInactiveReason reason = ActionInactiveReason::None, const std::string& textID = "");

    const ActionButtonID buttonID;
    ActionState state = ActionState::Unavailable;
    ActionInactiveReason inactiveReason = ActionInactiveReason::None;
    std::string inactiveTextID; // the ID of the text that says why the button is locked; can be empty
    Ref<UIContextActionButton> context;
};

// Base of the actions in a TargetActionController. When an action applies to a tap, it moves to AvailableActions. The
// controller keeps a new instance for the next tap.
template<class T> class TargetActionBaseWithNew : public TargetActionBase {
public:
    using TargetActionBase::TargetActionBase;
    Ref<ITargetAction> NewInstance() const final { return New<T>(); }
};

// ---- the actions of normal play

// Returns a new instance of each action, in the order of their `place`. The first one that is RunAsDefault runs, unless
// an earlier action has a button.
std::vector<Ref<ITargetAction>> GetDefaultTargetActions();

struct RegisteredTargetAction {
    using Maker = Ref<ITargetAction> (*)();
    RegisteredTargetAction(int place, Maker make); // GetDefaultTargetActions logs an error if two have the same place
};

#define TARGET_ACTION(Class, place)                                                                                    \
    static const RegisteredTargetAction registered##Class(place, [] { return Ref<ITargetAction>(New<Class>()); });
