// NPCs who stand in the town, appear for an event's quest, or follow the player.
#pragma once
#include "characters/agents/states/nt_agent_state_base.h"

class NTAgentStateInactive final : public NTAgentStateAtRest {
public:
    static constexpr char StateID[] = "Inactive";
};

// The state of an NPC whose row has a condition that isn't met. The agent never leaves this state on its own.
class NTAgentStateOutdoorFixed_NonExists final : public NTAgentStateAtRest {
public:
    static constexpr char StateID[] = "OutdoorFixed_NonExists";
};

// The NPC stands at its own place and stays there when the state ends.
class NTAgentStateOutdoorFixed_Default final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "OutdoorFixed_Default";
    void OnEnter() override;

private:
    void OnSpawned() override { StandAtOwnPlace(); }
};

// The NPC strolls around its own place while its quest is open.
class NTAgentStateOutdoorFixed_EventQuest final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "OutdoorFixed_EventQuest";
    void OnEnter() override;
    void OnUpdate() override;

private:
    void OnSpawned() override;
    std::optional<Vec2> ownPlace; // nullopt: the NPC hasn't appeared yet
};

// The NPC disappears. Before that, it runs back to the TargetPos where it was spawned or, if it was spawned at another
// kind of target, walks a few steps.
class NTAgentStateOutdoorFixed_RunAndDisappear final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "OutdoorFixed_RunAndDisappear";
    void OnEnter() override;
    void OnUpdate() override;

private:
    void Disappear();
};

// The NPC runs after the player, and is placed beside them if it falls too far behind.
class NTAgentStateOutdoorFollow_Default final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "OutdoorFollow_Default";
    EventBits WaitEventMask() const override { return EventBits::WorldAction | EventBits::CharacterAction; }
    void OnEnter() override;
    void OnUpdate() override;

private:
    void OnSpawned() override;
    void SpawnBesidePlayer();
};
