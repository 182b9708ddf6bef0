// Reacts when a character enters or leaves a prop's trigger. An event sends its action, with its target's id, to the
// receivers on the same object, such as TraitPropCollisionEventActionTouch:
//   @BoxCollider isTrigger  @TraitPropCollisionEvents collisionEvents=[Enter,Touch,bell],[Exit,Untouch,bell]
//   @TraitPropCollisionEventActionTouch touches=bell
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class CharacterBase;

class TraitPropCollisionEvents final : public Component {
public:
    NESTED_ENUM(CollisionEvent, Enter, Exit)
    NESTED_ENUM(EventAction, None, Touch, Untouch, ZoneEnter, ZoneExit)
    struct PropCollisionEvent {
        CollisionEvent when = CollisionEvent::Enter;
        EventAction action = EventAction::None;
        std::string targetID, triggerIf;
    };
    std::vector<PropCollisionEvent> collisionEvents;

    void OnCollisionEvent(CollisionEvent when);
    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;
    void OnDisable() override { lastEnter = lastExit = nullptr; }

private:
    Ptr<CharacterBase> lastEnter, lastExit; // stored so that a character with several colliders counts only once
};

// Plays and stops the prop's touch effects. Their conditions can check $PseudoTouch to tell a collision from a tap.
class TraitPropCollisionEventActionTouch final : public Component {
public:
    std::vector<std::string> touches; // the ids that Touch and Untouch react to
    void Touch(std::string id);
    void Untouch(std::string id);
};

// Turns the collider on the same object into a dance floor.
class TraitPropCollisionEventActionZone final : public Component {
public:
    std::vector<std::string> zones; // the ids that ZoneEnter reacts to
    void ZoneEnter(std::string id);
    void ZoneExit(std::string) {} // does nothing, because a character who walks off has already stopped dancing
};

// Once a character has entered, looks for a player who is standing idle on this object's collider, and makes them
// dance.
class TraitPropZone final : public Component {
public:
    int MaxTry = 5; // further attempts after the first, half a second apart

    void Enter();
    bool IdleToAction(); // makes an idle player in the zone dance; false: there is no such player

private:
    Routine TryIdleToAction();
    int tryCount = 0;
    Ptr<Running> trying;
};
