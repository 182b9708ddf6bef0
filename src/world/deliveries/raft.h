#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include <memory>

class BezierSplineComponent;
class ClipPlayer;
class RaftData;
class SplineIterator;
enum class RaftState : int32_t; // defined in state/orders/raft_data.h

// One raft of a fleet. It arrives on one path, moors at the end of it, and leaves on another. A tap on the moored raft
// counts as a tap on the dock.
class Raft final : public Component {
public:
    Raft();
    ~Raft() override;

    Ptr<BezierSplineComponent> enterPath, leavePath;
    std::vector<Ptr<SceneObject>> fullBoxes, emptyBoxes; // one for each of the raft's three lines of boxes
    Ptr<ClipPlayer> bodyAnim, oarAnim;                   // oarAnim can be null
    Ptr<SceneObject> sailorPos;                          // the sailor's seat; null for all but one raft of a fleet

    ::RaftState GetState() const { return state; }
    void SetState(::RaftState newState); // also resumes a paused raft
    void SetBoxState(int line, bool full);
    void Pause() { paused = true; }
    void Resume() { paused = false; }

    void Update() override;

private:
    bool IsMoving() const;
    void StartOnPath(Ptr<BezierSplineComponent> path);
    void TurnTo(Vec3 course);
    void Moor();
    void SetRaftActive();
    void SeatSailor(bool isRowing);
    void AdvanceRaftState() const;

    ::RaftState state{};
    bool paused = false;
    std::unique_ptr<SplineIterator> iterator; // the raft's position on its latest path
};

// Shows where the town's raft is, and which of its lines of boxes are full. In the player's own town, it also asks the
// server to close the raft, or to open the next one, as soon as that is due.
class RaftFleet final : public Component {
public:
    std::vector<Ptr<Raft>> rafts; // the first one shows the boxes

    static Ptr<RaftFleet> OfTown(); // null if the town has no dock
    Ptr<Raft> Head() const { return rafts.empty() ? nullptr : rafts.front(); }
    bool IsPartOfHead(const SceneObject& part) const; // true if the part is a direct child of the first raft
    void Pause();                                     // stops all rafts while a bridge can't be opened
    void Resume();

    void OnEnable() override;

private:
    Routine CheckShipping();
    void UpdateFromRaftData();
    void RunRaftState(Ref<RaftData> raft); // null: there is no raft
    void ApplyBoxState(Ref<RaftData> raft);
    void RequestDueChange(Ref<RaftData> raft);

    Ptr<Running> watching;
    ::RaftState shown{};
    DateTime lastBoxUpdatedAt;
    DateTime retryAt; // server time of the next attempt after a request was refused
};
