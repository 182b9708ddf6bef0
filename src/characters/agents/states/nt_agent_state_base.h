#pragma once
#include "characters/agents/agent_data.h"
#include "core/events/event_types.h"
#include "protocol/names.h"
#include <optional>

// The base of the agents' states. A subclass defines its `StateID`, is listed in agent_states.cpp, and overrides the
// functions for the events that it handles. It must not do anything after it has changed the state. The first state of
// a level is entered again when the level above it is popped.
class NTAgentStateBase : public INTAgentState {
public:
    void Bind(std::string id, Ptr<AgentData> agent);
    std::string ID() const final { return stateID; }
    EventBits WaitEventMask() const override { return EventBits::CharacterAction; }
    void OnCatch(Ref<EventBase> eventData) final;

protected:
    virtual void OnSpawned() {} // called when the agent's NPC has appeared, and can take orders
    virtual void OnEvent(E_WORLD_EVENT /*type*/) {}

    Ref<AgentData> Agent() const;
    Ref<Blueprint::Npc> NpcRow() const;
    Ptr<CharacterBase> Character() const { return agentData->character; } // null while the NPC isn't shown
    void ChangeState(const std::string& nextID);

    // Spawns the character at the waypoint of the group "fixed" that has the NPC's ID.
    void SpawnAtOwnPlace(bool immediatePartsLoading);
    void StandAtOwnPlace();      // also calls FaceDefaultLookAtPos
    bool FaceDefaultLookAtPos(); // false: the row has no DefaultLookAtPos
    Vec2 IndoorPosOfRow() const;
    void WalkTo(Vec2 place, bool lookAtPlayer);

    // ---- strolling
    // The average time between two strolls in seconds, and the width of the area where the NPC strolls.
    static constexpr float AverageRestSeconds = 3.3f, StrollAreaWidth = 10;
    enum class Cell { Walkable, Free };
    // Stops the NPC when the player selects it, because its menu would otherwise move along with it. Call this every
    // frame, before MayStroll.
    void StopIfSelected();
    // Returns true if the NPC is standing and nobody is about to talk to it: it isn't selected, the player isn't walking
    // up to anyone, and no tutorial is playing.
    bool MayStroll() const;
    // Returns a random point, up to half of `spread` away on each axis. Returns nullopt if its cell isn't of the wanted
    // kind, or if another character is in the way.
    std::optional<Vec2> RandomPointAround(Vec2 place, float spread, Cell wanted) const;
    // Chooses a point near the NPC's current position. Over time, this can take the NPC far away.
    std::optional<Vec2> RandomWanderPoint(float spread, Cell wanted) const;
    static bool IsRandomlyDue(float seconds); // if called every frame, returns true about once per `seconds`

private:
    std::string stateID;
    Ptr<AgentData> agentData;
    bool isSelected = false;
};

// The base of the states in which an agent does nothing and receives no events.
class NTAgentStateAtRest : public NTAgentStateBase {
public:
    EventBits WaitEventMask() const final { return EventBits::None; }
};
