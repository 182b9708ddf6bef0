// NPCs who walk around on their own: the town's dwellers, and the visitors of its aquarium.
#pragma once
#include "characters/agents/states/nt_agent_state_base.h"

// The base of the two states of an active dweller outdoors.
class NTAgentStateOutdoorDweller : public NTAgentStateBase {
protected:
    void OnSpawned() override;
    bool spawned = false;
};

// The dweller steps out of the house.
class NTAgentStateOutdoorDweller_StartActive final : public NTAgentStateOutdoorDweller {
public:
    static constexpr char StateID[] = "OutdoorDweller_StartActive";
    void OnEnter() override;
    void OnUpdate() override;
};

// The dweller strolls through the town and disappears when the state ends.
class NTAgentStateOutdoorDweller_Active final : public NTAgentStateOutdoorDweller {
public:
    static constexpr char StateID[] = "OutdoorDweller_Active";
    void OnEnter() override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    bool moved = false;
};

// The dweller does nothing until it has been placed in a room. There, it takes a few steps now and then.
class NTAgentStateIndoorDweller_Active final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "IndoorDweller_Active";
    void OnUpdate() override;

private:
    void OnSpawned() override { spawned = true; }
    bool spawned = false;
};

// The visitor alternately looks around and strolls. The coin above its head shows that it has coins to give.
class NTAgentStateAquariumVisitor_Default final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "AquariumVisitor_Default";
    EventBits WaitEventMask() const override { return EventBits::WorldAction | EventBits::CharacterAction; }
    void OnEnter() override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    void OnEvent(E_WORLD_EVENT type) override;
    void OnSpawned() override;
    void SpawnInThisRoom();

    bool spawned = false;
    bool playedAnim = false; // the visitor has looked around since its last stroll
};

// The NPC waits to be chosen as a visitor.
class NTAgentStateAquariumVisitor_Inactive final : public NTAgentStateAtRest {
public:
    static constexpr char StateID[] = "AquariumVisitor_Inactive";
    void OnEnter() override;
};
