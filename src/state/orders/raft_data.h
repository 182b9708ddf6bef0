#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

class MyAvatarData;

// What is seen of the raft. It goes round: None, Arriving, Anchored, Departing.
NAMED_ENUM(RaftState, None, NoneTimeOut, Anchored, AnchoredTimeOut, Arriving, Departing)

// The raft that docks at the town, waits for its boxes to be filled, and sails away.
class RaftData final : public LockableBase {
public:
    static constexpr int Lines = 3, NumbersPerLine = 10; // the boxes of line 2 are 21, 22 ...
    static int LineOf(const Orvo::RaftBox& box);

    RaftData() = default;
    explicit RaftData(Ref<Orvo::Raft> raft) { CopyFrom(raft); }
    void CopyFrom(Ref<Orvo::Raft> raft); // shares its lists, unlocks, and stamps
    void SetDirty();                     // stamps ChangedAt

    Orvo::RaftState State = {}; // as the server knows it
    DateTime WillOpenAt, WillCloseAt;
    List<Ref<Orvo::RaftBox>> Boxes = New<List<Ref<Orvo::RaftBox>>>();
    List<Ref<Orvo::RaftColumn>> Columns = New<List<Ref<Orvo::RaftColumn>>>();
    int32_t RaftOrderRefID = 0;
    int32_t RaftPoint = 0;
    Value<DateTime> ChangedAt;
    ::RaftState RaftState = ::RaftState::None;

    void SetInitialRaftState();                   // when a town is entered, nothing is on its way
    void SetNextRaftState(::RaftState prevState); // the state that follows prevState
    bool CanShippable() const;                    // a box has been filled

    bool IsInPlay() const; // and its time isn't over
    int32_t CountBoxes(int line, Orvo::RaftBoxState state) const;
    bool IsLineFull(int line) const; // 1 to 3; also one without boxes
    int32_t FullLines() const;

    static int OpenLevel(); // from which on a player has rafts, and may help with those of others

    // These are about the raft in play; between two rafts all are false.
    bool CanFillBox(const MyAvatarData& owner) const;               // he has what one of the open boxes asks for
    bool HasHelp() const;                                           // its owner has yet to accept some help
    bool WantsHelpOf(const MyAvatarData& guest) const;              // with a box that nobody has filled yet
    Ref<Orvo::RaftColumn> ColumnOf(const Orvo::RaftBox& box) const; // the column says what the box asks for
    static bool IsTownOwnerSlot(int32_t slotNo) { return slotNo == 1 || slotNo == 5 || slotNo == 9; }
};
