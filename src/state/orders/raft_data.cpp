#include "state/orders/raft_data.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "protocol/boat.h"
#include "protocol/list_search.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include <algorithm>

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

int RaftData::LineOf(const Orvo::RaftBox& box) { return box.BoxNo / NumbersPerLine; }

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
    case Departing: RaftState = State == Orvo::RaftState::Playing ? Arriving : None; break; // it was called meanwhile
    }
}

bool RaftData::CanShippable() const {
    return bool(FindBy(Boxes, &Orvo::RaftBox::BoxState, Orvo::RaftBoxState::Closed));
}

Ref<Orvo::RaftColumn> RaftData::ColumnOf(const Orvo::RaftBox& box) const {
    return FindBy(Columns, &Orvo::RaftColumn::ColumnNo, box.BoxNo % NumbersPerLine);
}

bool RaftData::IsInPlay() const { return State == Orvo::RaftState::Playing && ServerClock->Now() < WillCloseAt; }

int32_t RaftData::CountBoxes(int line, Orvo::RaftBoxState state) const {
    return int32_t(
        std::ranges::count_if(Boxes, [=](auto& box) { return LineOf(*box) == line && box->BoxState == state; }));
}

bool RaftData::IsLineFull(int line) const { return CountBoxes(line, Orvo::RaftBoxState::Opened) == 0; }

int32_t RaftData::FullLines() const {
    int32_t full = 0;
    for (int line = 1; line <= Lines; ++line) full += IsLineFull(line);
    return full;
}

bool RaftData::CanFillBox(const MyAvatarData& owner) const {
    return State == Orvo::RaftState::Playing && std::ranges::any_of(Boxes, [&](auto& box) {
        auto goods = box->BoxState == Orvo::RaftBoxState::Opened ? ColumnOf(*box) : nullptr;
        return goods && DataHelper::IsEnoughOrder(owner.Seed, owner.Stuff, goods->ItemRef, goods->ItemCount);
    });
}

bool RaftData::WantsHelp() const {
    return IsInPlay() && std::ranges::any_of(Boxes, [](auto& box) {
        return box->BoxState == Orvo::RaftBoxState::Opened && box->HelpState == Orvo::RaftBoxHelpState::NeedHelp &&
               box->HelperId() == 0;
    });
}
