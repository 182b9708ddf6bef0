#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include <memory>

class BezierSplineComponent;
class ClipPlayer;
class RaftData;
class SplineIterator;
enum class RaftState : int32_t; // state/orders/raft_data.h

// One raft of a fleet: it rows in on one way, moors at its end, and leaves on another. A tap on it, while it is moored, is
// one on the dock.
class Raft final : public Component {
public:
    Raft();
    ~Raft() override;

    Ptr<BezierSplineComponent> enterPath, leavePath;
    std::vector<Ptr<SceneObject>> fullBoxes, emptyBoxes; // of the three lines
    Ptr<ClipPlayer> bodyAnim, oarAnim;                   // the second may be none
    Ptr<SceneObject> sailorPos;                          // his seat; only one raft of a fleet has it

    ::RaftState GetState() const { return state; }
    void SetState(::RaftState newState); // it goes on, if it was paused
    void SetBoxState(int line, bool full);
    void Pause() { paused = true; }
    void Resume() { paused = false; }

    void Update() override;

private:
    bool IsUnderWay() const;
    void BeginWay(Ptr<BezierSplineComponent> path);
    void TurnTo(Vec3 course);
    void Moor();
    void SetRaftActive();
    void SeatSailor(bool rows);
    void TellWhenItHasEnded() const;

    ::RaftState state{};
    bool paused = false;
    std::unique_ptr<SplineIterator> iterator; // on the way that it took last
};

// Shows the town's raft: where it is, and which of its lines are full. In the player's own town it also has the raft come
// and leave when its time is over.
class RaftFleet final : public Component {
public:
    std::vector<Ptr<Raft>> rafts; // the first one shows the boxes

    static Ptr<RaftFleet> OfTown(); // null: its ground has no dock
    Ptr<Raft> Head() const { return rafts.empty() ? nullptr : rafts.front(); }
    bool IsHead(const SceneObject& part) const; // of the collider that opens bridges: right below the first raft
    void Pause();                               // while a bridge can't be opened
    void Resume();

    void OnEnable() override;

private:
    Routine CheckShipping();
    void FollowRaft();
    void RunRaftState(Ref<RaftData> raft); // null: there is none
    void ApplyBoxState(Ref<RaftData> raft);
    void AskForWhatIsDue(Ref<RaftData> raft);

    Ptr<Running> watching;
    ::RaftState shown{};
    DateTime lastBoxUpdatedAt;
    DateTime askAgainAt; // by the server's clock: it may have refused
};
