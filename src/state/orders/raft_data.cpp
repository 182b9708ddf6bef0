#include "state/orders/raft_data.h"
#include "engine/time/local_clock.h"
#include "protocol/boat.h"
#include "protocol/list_search.h"

void RaftData::CopyFrom(Ref<Orvo::Raft> raft) {
    State = raft->RaftState;
    WillOpenAt = raft->WillOpenAt;
    WillCloseAt = raft->WillCloseAt;
    Boxes = OrEmpty(raft->BoxList);
    Columns = OrEmpty(raft->ColumnList);
    RaftOrderRefID = raft->RaftOrderRef;
    RaftPoint = raft->RaftPoint;
    Unlock();
    SetDirty();
}

void RaftData::SetDirty() { ChangedAt.Renew(LocalClock::Now()); }

void RaftData::SetInitialRaftState() {
    RaftState = State == Orvo::RaftState::Playing ? ::RaftState::Anchored : ::RaftState::None;
}

void RaftData::SetNextRaftState(::RaftState prevState) {
    using enum ::RaftState;
    switch (prevState) {
    case None:
    case NoneTimeOut: RaftState = Arriving; break;
    case Arriving: RaftState = Anchored; break;
    case Anchored:
    case AnchoredTimeOut: RaftState = Departing; break;
    case Departing: RaftState = None; break;
    }
}

bool RaftData::CanShippable() const {
    return bool(FindBy(Boxes, &Orvo::RaftBox::BoxState, Orvo::RaftBoxState::Closed));
}
