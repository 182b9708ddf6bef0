/*
 * Applies changes to the town's facilities and to the storage where unplaced ones are kept. For
 * the facilities, the whole list goes into the data first and is then shown in the scene, along
 * with the steps for quests and the HUD. The storage has no scene part: its job writes the new
 * counts and then notifies those who watch it.
 */
#include "jobs/town/facility_jobs.h"
#include "engine/time/local_clock.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/quests/quest_manager.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/change_list.h"
#include "protocol/facility.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "ui/framework/hud_changes.h"
#include "world/buildings/facility_manager.h"

namespace Jobs {
void ApplyFacility() { FacilityManager::Instance().ShowAll(DataManager::Instance().Facilities); }

static Ref<FacilityData> FacilityNumbered(int32_t no) { return At(DataManager::Instance().Facilities, no); }

static Ref<Orvo::Facility> AddedFacility(const Orvo::FacilityChangeBase& change) { // bought, or taken out of storage
    // Both kinds of add carry a full record, so the rest of the code treats them alike. Null means
    // that the change is of some other kind.
    if (change.FacilityChangeAdd) return change.FacilityChangeAdd->NewFacility;
    return change.FacilityChangeAddFromInven ? change.FacilityChangeAddFromInven->NewFacility : nullptr;
}

// ---- the facilities' data

static void AddFacilityModel(Ref<Orvo::Facility> record) {
    // A facility that is already known is left alone, so a repeated add cannot put it back to the
    // start of its construction.
    if (FacilityNumbered(record->FacilityNo)) return;
    SetFacilityData({record});
    // Looked up again because SetFacilityData creates the model from the record, and only the
    // model has a BuildState.
    if (auto facility = FacilityNumbered(record->FacilityNo)) facility->BuildState = FacilityBuildState::CONSTRUCTSTART;
}

static void SetFacilityState(const Orvo::FacilityChangeState& change) {
    auto facility = FacilityNumbered(change.FacilityNo);
    if (!facility) return;
    facility->SetState(change.State, change.BuildAt);
    facility->SetMaterialQty(change.MaterialCount1, change.MaterialCount2, change.MaterialCount3);
    // Only a finished facility gets a new BuildState here. For other states this function leaves
    // the field alone.
    if (change.State == Orvo::FacilityState::Normal) facility->BuildState = FacilityBuildState::COMPLETECLICKED;
}

static void UpdateFacilityData(const Orvo::FacilityChangeBase& change) {
    if (auto record = AddedFacility(change))
        AddFacilityModel(record);
    else if (auto move = change.FacilityChangeMove)
        MoveModel(FacilityNumbered(move->FacilityNo), *move);
    else if (auto remove = change.FacilityChangeRemove)
        DataManager::Instance().Facilities.erase(remove->FacilityNo);
    else if (auto state = change.FacilityChangeState)
        SetFacilityState(*state);
}

// ---- the scene

static void ShowFacilityState(int32_t no) {
    // Without a controller the reload does nothing, but the quest steps below still run, as they
    // depend only on the data.
    ReloadConstruction(FacilityManager::Instance().Ctrls.GetOrNull(no));
    auto facility = FacilityNumbered(no);
    // The state comes from the data, which already holds the result of the whole list, and not
    // from the single change.
    if (!facility || facility->FacilityState != Orvo::FacilityState::Normal) return;
    QuestManager::Instance().OnFacilityBuilt();
    QuestManager::Instance().AddFacilityAttraction();
}

static void ShowFacilityChange(const Orvo::FacilityChangeBase& change) {
    auto& manager = FacilityManager::Instance();
    if (auto record = AddedFacility(change)) {
        // The scene needs the stored model, not the server's record, hence the lookup by number.
        // The model can be missing if a later change in the same list removed it.
        ShowNewConstruction(manager, FacilityNumbered(record->FacilityNo));
        QuestManager::Instance().AddFacilityAttraction();
    } else if (auto move = change.FacilityChangeMove)
        ShowMovedConstruction(manager, FacilityNumbered(move->FacilityNo));
    else if (auto remove = change.FacilityChangeRemove)
        manager.Despawn(remove->FacilityNo);
    else if (auto state = change.FacilityChangeState)
        ShowFacilityState(state->FacilityNo);
}

Routine ApplyFacilityChange(List<Ref<Orvo::FacilityChangeBase>> changes) {
    // Two loops, so that the scene is drawn from finished data. For a removal the model is gone by
    // the second loop, which is why Despawn is given the number alone.
    for (auto& change : changes) UpdateFacilityData(*change);
    for (auto& change : changes) ShowFacilityChange(*change);
    // Once for the whole list, after the data and the scene agree.
    MainHUDWidget::SetDirtyView();
    co_return;
}
CHANGE_JOB(FacilityChangeBase, ApplyFacilityChange)
TOWN_NOTICE(FacilityChangeNoti, FacilityChangeList)

// ---- the storage

Routine ApplyFacilityInvenChange(List<Ref<Orvo::FacilityInvenChangeBase>> changes) {
    auto& data = DataManager::Instance();
    auto storage = data.MyAvatar->Facility;
    for (auto& change : ChangesOfKind(changes, &Orvo::FacilityInvenChangeBase::FacilityInvenChangeCount)) {
        // The brackets create an empty entry for a facility not stored before. As item is a
        // reference, the object made below lands in the map itself.
        auto& item = storage->Items[change->FacilityRef];
        if (!item) item = New<StorageFacilityItemData>();
        item->RefID = change->FacilityRef;
        // The row is looked up here so that the entry has its table data at hand along with the
        // plain number.
        item->FacilityRef = Row<Blueprint::Facility>(change->FacilityRef);
        item->Count = change->Count; // even if it is 0: a facility that was ever stored stays in the list
    }
    // Notifies once, when all counts are written. The counts are totals that replace the old ones:
    // after 3, a change to 5 leaves 5 and not 8.
    storage->ChangedAt.SetAndNotify(LocalClock::Now());
    HUDChanges->badges = true;
    co_return;
}
CHANGE_JOB(FacilityInvenChangeBase, ApplyFacilityInvenChange)

Routine ApplyFacilityStorageChange(List<Ref<Orvo::FacilityStorageChangeBase>> changes) {
    // The capacity is a total as well, so if a list holds several, the last one stays.
    for (auto& change : ChangesOfKind(changes, &Orvo::FacilityStorageChangeBase::FacilityStorageChangeCapacity))
        DataManager::Instance().MyAvatar->Facility->Capacity = change->Capacity;
    co_return;
}
CHANGE_JOB(FacilityStorageChangeBase, ApplyFacilityStorageChange)
}
