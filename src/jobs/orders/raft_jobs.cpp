/*
 * Edits the raft data that DataManager holds and marks it dirty for whoever watches it. Two states
 * live side by side in RaftData: `State` comes from the server, while `RaftState`, of the global
 * enum, is the one that SetNextRaftState is given here. State and box changes are dropped as long
 * as there is no raft.
 */
#include "jobs/orders/raft_jobs.h"
#include "jobs/changes/town_notice.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/list_search.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/slot_building_controller.h"

namespace Jobs {
void ApplyRaft() {
    if (auto dock = BuildingManager::Instance().FindByType(Blueprint::SlotBuildingType::Dock)) dock->UpdateActionMark();
}

// The first raft arrives immediately. A later one starts as Departing, so that the previous raft leaves first.
static void AddRaft(Ref<Orvo::Raft> record) {
    auto& data = DataManager::Instance();
    // Must be read before NewRaft, while `Raft` still tells whether there was a previous one.
    const bool isFirst = !data.Raft.Get();
    data.NewRaft(record)->SetNextRaftState(isFirst ? ::RaftState::None : ::RaftState::Anchored);
}

static void ChangeRaftState(RaftData& raft, const Orvo::RaftChangeState& change) {
    raft.State = change.RaftState;
    raft.WillOpenAt = change.WillOpenAt;
    raft.WillCloseAt = change.WillCloseAt;
    // A raft that isn't Playing goes on from its present RaftState. One that is Playing starts
    // again from None, unless it is Departing: then only the server's values are stored.
    if (raft.State != Orvo::RaftState::Playing)
        raft.SetNextRaftState(raft.RaftState);
    else if (raft.RaftState != ::RaftState::Departing) // a new raft waits until the old one is out of sight
        raft.SetNextRaftState(::RaftState::None);
    raft.SetDirty();
}

static void ChangeRaftBox(RaftData& raft, const Orvo::RaftChangeBoxState& change) {
    auto box = FindBy(raft.Boxes, &Orvo::RaftBox::BoxNo, change.BoxNo);
    if (!box) return;
    box->BoxState = change.BoxState;
    box->HelpState = change.HelpState;
    box->HelperInfo = change.HelperInfo;
    raft.SetDirty();
}

Routine ApplyRaftChange(List<Ref<Orvo::RaftChangeBase>> changes) {
    for (auto& change : changes) {
        // Read again for each change, so that changes after an add don't go to the previous raft.
        auto raft = DataManager::Instance().Raft.Get();
        if (auto add = change->RaftChangeAdd; add && add->NewRaft)
            AddRaft(add->NewRaft);
        else if (auto state = change->RaftChangeState; state && raft)
            ChangeRaftState(*raft, *state);
        else if (auto box = change->RaftChangeBoxState; box && raft)
            ChangeRaftBox(*raft, *box);
    }
    co_return;
}
CHANGE_JOB(RaftChangeBase, ApplyRaftChange)
TOWN_NOTICE(RaftChangeNoti, RaftChangeList)
}
