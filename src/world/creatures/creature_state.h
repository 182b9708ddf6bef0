// The states of a creature. A state runs a routine of the creature's owner and pauses it while the creature is hidden.
#pragma once
#include "engine/object/enum_type.h"
#include "foundation/states/state_manager.h"

class CreatureObject;

NAMED_ENUM(E_CREATURE_STATE, NONE, UNNAMED)

class CreatureState : public StateBaseEx {
public:
    explicit CreatureState(E_CREATURE_STATE id) : StateBaseEx(int(id)) {}
    void Setup(Ptr<CreatureObject> owner) { creature = owner; }

protected:
    Ptr<CreatureObject> creature;
};

class CreatureStateUnnamed final : public CreatureState {
public:
    CreatureStateUnnamed(Routine routine, int tag)
        : CreatureState(E_CREATURE_STATE::UNNAMED), routine(std::move(routine)), tag(tag) {}
    int GetTag() override { return tag; }
    Routine Run() override { return routine; }

private:
    Routine routine;
    int tag;
};

class CreatureStateManager final : public StateManager {
public:
    explicit CreatureStateManager(Ptr<CreatureObject> owner) : creature(owner) {}

private:
    void OnSetupState(Ref<StateBase> state, bool /*reset*/) override {
        if (auto ofCreature = As<CreatureState>(state)) ofCreature->Setup(creature);
    }
    Ptr<CreatureObject> creature;
};
