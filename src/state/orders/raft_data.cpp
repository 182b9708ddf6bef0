/*
 * Tracks the town's raft in two states: State comes from the server, and RaftState is the phase
 * that the player sees. CopyFrom takes over a server record, releases the lock and notifies
 * through ChangedAt, but leaves RaftState to SetInitialRaftState and SetNextRaftState. The
 * questions about filling and help go through HasOpenBox, which says no unless the raft is open.
 */
#include "state/orders/raft_data.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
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

void RaftData::SetDirty() { ChangedAt.SetAndNotify(LocalClock::Now()); }

void RaftData::SetInitialRaftState() {
    RaftState = State == Orvo::RaftState::Playing ? ::RaftState::Anchored : ::RaftState::None;
}

void RaftData::SetNextRaftState(::RaftState prevState) {
    using enum ::RaftState;
    // A phase that timed out continues like the normal one. State matters only after Departing:
    // Playing then brings the next raft, and anything else ends in None.
    switch (prevState) {
    case None:
    case NoneTimeOut: RaftState = Arriving; break;
    case Arriving: RaftState = Anchored; break;
    case Anchored:
    case AnchoredTimeOut: RaftState = Departing; break;
    case Departing: RaftState = State == Orvo::RaftState::Playing ? Arriving : None; break; // the next raft arrives
    }
}

bool RaftData::CanShippable() const {
    return bool(FindBy(Boxes, &Orvo::RaftBox::BoxState, Orvo::RaftBoxState::Closed));
}

Ref<Orvo::RaftColumn> RaftData::ColumnOf(const Orvo::RaftBox& box) const {
    return FindBy(Columns, &Orvo::RaftColumn::ColumnNo, box.BoxNo % NumbersPerLine);
}

bool RaftData::IsOpen() const { return State == Orvo::RaftState::Playing && ServerClock->Now() < WillCloseAt; }

int32_t RaftData::CountBoxes(int line, Orvo::RaftBoxState state) const {
    return int32_t(
        std::ranges::count_if(Boxes, [=](auto& box) { return LineOf(*box) == line && box->BoxState == state; }));
}

bool RaftData::IsLineFull(int line) const { return CountBoxes(line, Orvo::RaftBoxState::Opened) == 0; }

int32_t RaftData::CountFullLines() const {
    int32_t full = 0;
    for (int line = 1; line <= Lines; ++line) full += IsLineFull(line);
    return full;
}

int RaftData::RequiredLevel() {
    auto dock = FindRow<Blueprint::SlotBuilding>(
        [](auto& building) { return building.Type == Blueprint::SlotBuildingType::Dock; });
    // Without a Dock row the level is 0, so the check in WantsHelpOf passes for levels from 0 up.
    return dock ? dock->LevLimit : 0;
}

static bool IsHelped(const Orvo::RaftBox& box) { return box.HelperId() != 0; }

template<class F> static bool HasOpenBox(const RaftData& raft, F isWanted) {
    return raft.IsOpen() && std::ranges::any_of(raft.Boxes, [&](auto& box) {
        return box->BoxState == Orvo::RaftBoxState::Opened && isWanted(*box);
    });
}

bool RaftData::CanFillBox(const MyAvatarData& owner) const {
    return HasOpenBox(*this, [&](auto& box) {
        // A helped box can still be Opened, so it is excluded here. A box without a column can't
        // be filled either.
        auto goods = IsHelped(box) ? nullptr : ColumnOf(box);
        return goods && DataHelper::IsEnoughOrder(owner.Seed, owner.Stuff, goods->ItemRef, goods->ItemCount);
    });
}

bool RaftData::HasUnacceptedHelp() const { return HasOpenBox(*this, IsHelped); }

bool RaftData::WantsHelpOf(const MyAvatarData& guest) const {
    return guest.Level >= RequiredLevel() && HasOpenBox(*this, [](auto& box) {
        return box.HelpState == Orvo::RaftBoxHelpState::NeedHelp && !IsHelped(box);
    });
}
