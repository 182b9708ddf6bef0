#pragma once
#include "characters/agents/agent_data.h"
#include "core/events/event_types.h"
#include "protocol/names.h"
#include <optional>

// What the states of agents share. A kind states its `StateID`, is listed in agent_states.cpp, and overrides what it
// reacts to. An object serves one visit; after a change of state it must do nothing more.
class NTAgentStateBase : public INTAgentState {
public:
    void Bind(std::string id, Ptr<AgentData> agent);
    std::string ID() const final { return stateID; }
    EventBits WaitEventMask() const override { return EventBits::CharacterAction; }
    void OnCatch(Ref<EventBase> eventData) final;

protected:
    virtual void OnSpawned() {} // its own NPC has appeared, and can take orders
    virtual void OnEvent(E_WORLD_EVENT /*type*/) {}

    Ref<AgentData> Agent() const;
    Ref<Blueprint::Npc> NpcRow() const;
    Ptr<CharacterBase> Character() const { return agentData->character; } // null while it is not shown
    void ChangeState(const std::string& nextID);

    void SpawnAtOwnPlace(bool immediatePartsLoading); // at the waypoint of the group "fixed" that has the NPC's id
    void StandAtOwnPlace();                           // and looks as FaceAsRowSays
    bool FaceAsRowSays();                             // false: the row has no DefaultLookAtPos
    Vec2 IndoorPosOfRow() const;
    void WalkTo(Vec2 place, bool lookAtPlayer);

    // ---- strolling
    static constexpr float UsualRest = 3.3f, UsualSpread = 10; // seconds between two strolls, and their room
    enum class Cell { Walkable, Free };
    void StandWhileSelected(); // else its menu would walk off with it; asked in every frame, before MayStroll
    bool MayStroll() const;    // it stands, and the player is not on his way to somebody
    // Up to half the spread away on each axis. Nothing when the cell that was drawn is not of the wanted kind.
    std::optional<Vec2> DrawPointAround(Vec2 place, float spread, Cell wanted) const;
    std::optional<Vec2> DrawWanderPoint(float spread, Cell wanted) const; // around where it stands: it goes far in time
    static bool OnceIn(float seconds); // asked in every frame, it is true about so often

private:
    std::string stateID;
    Ptr<AgentData> agentData;
    bool isSelected = false;
};

// Hears nothing, and does nothing.
class NTAgentStateAtRest : public NTAgentStateBase {
public:
    EventBits WaitEventMask() const final { return EventBits::None; }
};
