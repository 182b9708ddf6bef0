#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

class MyAvatarData;

// The raft's state as the player sees it: None, Arriving, Anchored, Departing, and then None or Arriving again.
NAMED_ENUM(RaftState, None, NoneTimeOut, Anchored, AnchoredTimeOut, Arriving, Departing)

// The raft that docks at the town, waits for its boxes to be filled, and sails away.
class RaftData final : public LockableBase {
public:
    static constexpr int Lines = 3, NumbersPerLine = 10; // the boxes in line 2 have the numbers 21, 22 ...
    static int LineOf(const Orvo::RaftBox& box);

    RaftData() = default;
    explicit RaftData(Ref<Orvo::Raft> raft) { CopyFrom(raft); }
    void CopyFrom(Ref<Orvo::Raft> raft); // shares the raft's lists, unlocks this model, and updates ChangedAt
    void SetDirty();                     // updates ChangedAt

    Orvo::RaftState State = {}; // as reported by the server
    DateTime WillOpenAt, WillCloseAt;
    List<Ref<Orvo::RaftBox>> Boxes = New<List<Ref<Orvo::RaftBox>>>();
    List<Ref<Orvo::RaftColumn>> Columns = New<List<Ref<Orvo::RaftColumn>>>();
    int32_t RaftOrderRefID = 0;
    int32_t RaftPoint = 0;
    Value<DateTime> ChangedAt;
    ::RaftState RaftState = ::RaftState::None;

    void SetInitialRaftState();                   // call this when the player enters a town; no raft is moving then
    void SetNextRaftState(::RaftState prevState); // changes to the state that follows prevState
    bool CanShippable() const;                    // a box has been filled

    bool IsOpen() const; // the raft is there, and its time isn't up yet
    int32_t CountBoxes(int line, Orvo::RaftBoxState state) const;
    bool IsLineFull(int line) const; // `line`: 1 to 3; also true for a line without boxes
    int32_t CountFullLines() const;

    // The level at which players get rafts, and can help other players with theirs.
    static int RequiredLevel();

    // The next three are false unless the raft IsOpen.
    bool CanFillBox(const MyAvatarData& owner) const;  // the owner has the goods for one of the open boxes
    bool HasUnacceptedHelp() const;                    // a guest has filled a box, and the owner hasn't accepted it yet
    bool WantsHelpOf(const MyAvatarData& guest) const; // a box asks for help, and the guest's level is high enough
    Ref<Orvo::RaftColumn> ColumnOf(const Orvo::RaftBox& box) const; // the column says what the box asks for
    static bool IsTownOwnerSlot(int32_t slotNo) { return slotNo == 1 || slotNo == 5 || slotNo == 9; }
};
