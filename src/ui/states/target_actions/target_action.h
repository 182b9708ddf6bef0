// One thing that the player can do with what was tapped. Each kind is a class below actions/, which says where it stands
// in the order of asking; its button needs a row in the table TargetAction:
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

// How an action stands towards a tap: it doesn't apply, runs without a menu, has a button, or has a locked one.
NAMED_ENUM(ActionState, Unavailable, RunAsDefault, Active, Inactive)
NAMED_ENUM(ActionInactiveReason, None, NotEnoughLevel, ComingSoon, NotYet)

// A tap, as the actions see it. Ray and position are zero when the thing was chosen without a touch.
struct InputTarget {
    static InputTarget Of(Ptr<SceneObject> thing); // without a touch

    Ray inputRay;
    Vec3 inputScreenPos;
    Ptr<SceneObject> target;
    Ptr<Identity> identity; // may be none

    InstanceID ID() const; // the invalid one without an identity
    IdentifierType idType() const { return ID().Type; }
    bool IsOwn(IdentifierType kind) const; // a thing of that kind, in the player's own town
};

class UIContextBase : public Obj {};

// What an action keeps of the tap to which it applies.
class UIContextActionButton : public UIContextBase {
public:
    explicit UIContextActionButton(InputTarget tap) : inputTarget(tap) {}
    Ptr<SceneObject> target() const { return inputTarget.target; }
    Ptr<Identity> identity() const { return inputTarget.identity; }

    const InputTarget inputTarget;
};

// Of an action that is offered as goods to drag, such as feed.
class UIContextItemChooseButton final : public UIContextActionButton {
public:
    using UIContextActionButton::UIContextActionButton;
    void UpdateItemQty(); // counts mineQty

    int32_t iconRefID = 0, itemRefID = 0;
    int32_t mineQty = 0, reqQty = 0; // what the player holds, and what one use takes
    Blueprint::StuffType stuffType = {};
};

class ITargetAction : public Obj {
public:
    virtual ActionButtonID ButtonID() const = 0;
    virtual ActionState State() const = 0;
    virtual ActionInactiveReason InactiveReason() const = 0;
    virtual Ref<UIContextActionButton> Context() const = 0; // of the last tap to which it applied
    virtual int32_t LevLimit() const = 0;                   // shown with NotEnoughLevel
    virtual DateTime ExpireTime() const = 0;                // counted down with NotYet
    virtual std::string Hindrance() const { return ""; }    // told to who taps the locked button; may be empty

    virtual Ref<ITargetAction> NewInstance() const { return nullptr; }
    virtual ITargetActionDraggable* GetDraggable() { return nullptr; } // itself, when its button is dragged onto things
    virtual std::string GetBackground() const { return ""; }           // a sprite, in place of the button's own
    // May put another thing in the place of the tapped one, for itself and all later actions.
    virtual void FilterTarget(Ptr<SceneObject>& /*target*/, Ptr<Identity>& /*identity*/) {}
    virtual ActionState UpdateTarget(InputTarget tap) = 0;
    virtual void UpdateState() {} // in every frame while a button shows it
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
    std::string Hindrance() const final;

    ActionState UpdateTarget(InputTarget tap) final; // begins as Unavailable, and lets Decide say otherwise

    void SetActionUnavailable() { Set(ActionState::Unavailable); }
    void SetActionRunAsDefault() { Set(ActionState::RunAsDefault); }
    void SetActionActive() { Set(ActionState::Active); }
    void SetActionInactive(ActionInactiveReason reason) { Set(ActionState::Inactive, reason); }
    void SetActionInactive(const std::string& textID) { // the text tells why
        Set(ActionState::Inactive, ActionInactiveReason::None, textID);
    }
    void SetActionActiveFromLevel(int32_t level); // of the player; below it the button is locked, and shows the level
    void SetActionActiveFrom(DateTime time);      // by the server's clock; until then it is locked, and counts down

protected:
    virtual void Decide(const InputTarget& /*tap*/) {} // calls one of the setters when the action applies
    virtual Ref<UIContextActionButton> NewContext(const InputTarget& tap) { return New<UIContextActionButton>(tap); }

    int32_t levLimit = 0;
    DateTime expireTime;

private:
    void Set(
        ActionState newState, ActionInactiveReason reason = ActionInactiveReason::None, const std::string& textID = "");

    const ActionButtonID buttonID;
    ActionState state = ActionState::Unavailable;
    ActionInactiveReason inactiveReason = ActionInactiveReason::None;
    std::string hindranceID; // of a text; may be empty
    Ref<UIContextActionButton> context;
};

// Base of the actions that a controller asks: one that applies belongs to its tap, and a new one takes its place.
template<class T> class TargetActionBaseWithNew : public TargetActionBase {
public:
    using TargetActionBase::TargetActionBase;
    Ref<ITargetAction> NewInstance() const final { return New<T>(); }
};

// ---- the actions of ordinary play

// A new one of each, by their places. The first that is RunAsDefault runs, unless an earlier one has a button.
std::vector<Ref<ITargetAction>> GetDefaultTargetActions();

struct RegisteredTargetAction {
    using Maker = Ref<ITargetAction> (*)();
    RegisteredTargetAction(int place, Maker make); // two at one place are an error in the log
};

#define TARGET_ACTION(Class, place)                                                                                    \
    static const RegisteredTargetAction registered##Class(place, [] { return Ref<ITargetAction>(New<Class>()); });
