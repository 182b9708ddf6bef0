/*
 * Applies the server's changes to the dwellers, their work, their missions and their orders, all
 * of which live in the shared town data. Each job first works through its whole list and then
 * updates one common timestamp, which tells the watching screens to look again. Changes to the
 * dwellers' work also reach the NPC agents in the scene, but only after the data is complete.
 */
#include "jobs/town/dweller_jobs.h"
#include "characters/agents/nt_agent_helper.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "jobs/changes/town_notice.h"
#include "platform/eventlog/order_events.h"
#include "protocol/achievement.h"
#include "protocol/dweller.h"
#include "protocol/list_search.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include "ui/framework/hud_changes.h"

namespace Jobs {
using namespace Orvo;

static TownData& Town() { return *DataManager::Instance().Town; }

// Called once per job, after the loop over the changes, so that watchers are not woken while a
// list is half applied.
static void MarkDwellersUpdated() { Town().DwellerUpdatedAt.SetAndNotify(LocalClock::Now()); }

// ---- where they are

static void UpdateDwellerAgent(const DwellerData& dweller, const std::string& stateAtWork) {
    // A dweller without an NPC row has no agent to change. The state passed in is used only for a
    // dweller at work; the others get the indoor state whatever the caller asks for.
    if (dweller.NpcRef)
        NTAgentHelper::ChangeState(InstanceID{IdentifierType::Npc, dweller.NpcRef->ID},
            dweller.IsAtWork() ? stateAtWork : "IndoorDweller_Active");
}

Routine SpawnActiveDwellers() {
    // Dwellers already at work go straight to the active state. ApplyDwellerActionChanges passes
    // the StartActive state instead, for those whose work has just changed.
    for (auto& dweller : Town().Dwellers) UpdateDwellerAgent(*dweller, "OutdoorDweller_Active");
    co_return;
}

Routine ApplyDwellerActionChanges(List<Ref<DwellerActionChangeBase>> changes) {
    constexpr int areaOfDwellers = 1;
    // Holds the dwellers whose state differed, so that a repeated state leaves the agent alone.
    // One that changes twice in a list is entered twice, but both entries show its final state, as
    // the agents are updated after the loop.
    std::vector<Ref<DwellerData>> changed;
    for (auto& change : changes)
        if (auto capacity = change->DwellerActionChangeCapacity) {
            Town().DwellerActionCapacity = capacity->DwellerActionCapacity;
        } else if (auto state = change->DwellerActionChangeState) {
            auto dweller = Town().FindDweller(state->DwellerGroupRef);
            if (!dweller) continue;
            // The comparison has to come before the assignment below, or no difference would ever
            // be found.
            if (dweller->ActionState != state->ActionState) changed.push_back(dweller);
            dweller->ActionState = state->ActionState;
            // Asked after the new state is stored, so it is the new state that counts. The time is
            // the server's, and 0 stands for a dweller who is not at work.
            dweller->ActionTimeTick = dweller->IsAtWork() ? ServerClock->Now().ticks : 0;
        }
    MarkDwellersUpdated();
    // The data above is updated in any area, but the agents are changed only in the dwellers'
    // area.
    if (Town().TownRefID == areaOfDwellers)
        for (auto& dweller : changed) UpdateDwellerAgent(*dweller, "OutdoorDweller_StartActive");
    co_return;
}
CHANGE_JOB(DwellerActionChangeBase, ApplyDwellerActionChanges)
TOWN_NOTICE(DwellerActionChangeNoti, DwellerActionChangeList)

// ---- who they are

Routine ApplyDwellerChanges(List<Ref<DwellerChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->DwellerChangeAdd) {
            Town().Dwellers.push_back(New<DwellerData>(add->NewDweller));
        } else if (auto upgrade = change->DwellerChangeUpgrade) {
            auto dweller = Town().FindDweller(upgrade->DwellerGroupRef);
            // Also skips the timestamp below, so an upgrade of an unknown dweller does not count
            // as news.
            if (!dweller) continue;
            dweller->SetDweller(upgrade->DwellerRef);
        }
        if (DataManager::Instance().IsInMyTown()) // a change is only news to the town's owner
            DataManager::Instance().Local->Set(PlayerLocalData::Key::Timestamp_NewDweller, ServerClock->Now());
    }
    MarkDwellersUpdated();
    HUDChanges->badges = true;
    co_return;
}
CHANGE_JOB(DwellerChangeBase, ApplyDwellerChanges)
TOWN_NOTICE(DwellerChangeNoti, DwellerChangeList)

// ---- missions

static Ref<DwellerMission> FindMission(int32_t missionNo) {
    // The result is null for an unknown number, and each caller then ignores the change.
    return FindBy(Town().DwellerMissions, &DwellerMission::MissionNo, missionNo);
}

static void SetState(const DwellerMissionChangeState& change) {
    auto mission = FindMission(change.MissionNo);
    if (!mission) return;
    mission->State = change.State;
    // Closing is the only state reported to the analytics.
    if (mission->State == MissionState::Closed)
        Analytics::OnDwellerMissionBoxCompleted(mission->DwellerRef, mission->MissionNo);
}

static void SetBox(const DwellerMissionChangeBoxState& change) {
    auto mission = FindMission(change.MissionNo);
    // Found in two steps, first the mission and then the box in its list. If either is missing,
    // box is null and the change is dropped.
    auto box = mission ? FindBy(mission->MissionBoxList, &DwellerMissionBox::BoxNo, change.BoxNo) : nullptr;
    if (!box) return;
    box->BoxState = change.BoxState;
    box->RemainCount = change.RemainCount;
}

static void Reopen(const DwellerMission& anew) {
    // Overwrites the fields of the existing mission instead of putting the new object in its
    // place, so a Ref held elsewhere sees the reopened mission. The number stays, as it is the
    // key.
    auto mission = FindMission(anew.MissionNo);
    if (!mission) return;
    mission->DwellerRef = anew.DwellerRef;
    mission->MissionRef = anew.MissionRef;
    mission->State = anew.State;
    mission->MissionBoxList = anew.MissionBoxList;
}

Routine ApplyDwellerMissionChanges(List<Ref<DwellerMissionChangeBase>> changes) {
    // An add can carry several missions at once, or no list at all, which OrEmpty turns into an
    // empty loop.
    for (auto& change : changes)
        if (auto add = change->DwellerMissionChangeAdd)
            for (auto& mission : OrEmpty(add->DwellerMissionList)) Town().DwellerMissions.push_back(mission);
        else if (auto state = change->DwellerMissionChangeState)
            SetState(*state);
        else if (auto box = change->DwellerMissionChangeBoxState)
            SetBox(*box);
        else if (auto reopen = change->DwellerMissionChangeReOpen)
            Reopen(*reopen->DwellerMission);
    MarkDwellersUpdated();
    co_return;
}
CHANGE_JOB(DwellerMissionChangeBase, ApplyDwellerMissionChanges)

// ---- orders

static void RemoveOrder(int32_t groupID) { // each dweller group has at most one
    erase_if(Town().DwellerOrders, [=](auto& order) { return order->DwellerGroupRef == groupID; });
}

Routine ApplyDwellerOrderChanges(List<Ref<DwellerOrderChangeBase>> changes) {
    for (auto& change : changes)
        if (auto add = change->DwellerOrderChangeAdd) {
            // Removing first keeps to one order per group: if group 7 already has an order, the
            // new one replaces it.
            RemoveOrder(add->NewDwellerOrder->DwellerGroupRef);
            Town().DwellerOrders.push_back(add->NewDwellerOrder);
        } else if (auto remove = change->DwellerOrderChangeRemove) {
            RemoveOrder(remove->DwellerGroupRef);
        } else if (auto time = change->DwellerOrderChangeTime) {
            auto order = FindBy(Town().DwellerOrders, &DwellerOrder::DwellerGroupRef, time->DwellerGroupRef);
            // Only the reward time changes, and the rest of the order stays as it is.
            if (order) order->RewardAt = time->RewardAt;
        }
    MarkDwellersUpdated();
    co_return;
}
CHANGE_JOB(DwellerOrderChangeBase, ApplyDwellerOrderChanges)
}
