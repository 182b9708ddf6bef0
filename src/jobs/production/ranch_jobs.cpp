/*
 * Applies ranch and livestock changes to the data and mirrors them in the scene, where only
 * ranches in the area on screen have a controller. The ranch manager's Ctrls therefore decide
 * whether an animal gets an object, both when the town is set up and when changes arrive. Ranches
 * have to be shown before their animals are spawned. The data is changed first, and the scene
 * objects are then created, moved, refreshed or removed to match.
 */
#include "jobs/production/ranch_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "ui/framework/hud_changes.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"

namespace Jobs {
// ---- ranches

static void SpawnLivestockOf(const RanchData& ranch) {
    for (auto& animal : ranch.FindLivestocks([](auto) { return true; })) LivestockManager::Instance().Spawn(animal);
}

void ApplyRanch() { RanchManager::Instance().ShowAll(DataManager::Instance().Ranches); }

void ApplyLivestock() {
    RanchManager::Instance().EnsureModelLoaded();
    for (auto& [no, ranch] : RanchManager::Instance().Ctrls) SpawnLivestockOf(*ranch->Data);
}

// Copies the fields of the add message into a full record, because SetRanchAndLivestockData takes
// ranch records and not add messages.
static Ref<Orvo::Ranch> NewRanchRecord(const Orvo::RanchChangeAdd& add) {
    auto ranch = New<Orvo::Ranch>();
    ranch->RanchNo = add.RanchNo;
    ranch->RanchRef = add.RanchRef;
    ranch->TownRef = add.TownRef;
    ranch->Pos = add.Pos;
    ranch->Direction = add.Direction;
    ranch->State = add.State;
    ranch->BuildAt = add.BuildAt;
    return ranch;
}

static void AddRanch(const Orvo::RanchChangeAdd& add) {
    auto& ranches = DataManager::Instance().Ranches;
    // A repeated add is dropped, so that a ranch that is already known keeps its state and
    // animals.
    if (ranches.contains(add.RanchNo)) return;
    SetRanchAndLivestockData({NewRanchRecord(add)});
    auto ranch = At(ranches, add.RanchNo);
    if (!ranch) return;
    // Set before Show, so that the ranch is already in this state when its controller is made.
    ranch->BuildState = RanchBuildState::CONSTRUCTSTART;

    auto ctrl = RanchManager::Instance().Show(ranch);
    if (ranch->IsUnfinished()) PlaySiteSound(ctrl);
}

static void MoveRanch(Ref<RanchData> ranch, const Orvo::RanchChangeMove& move) {
    MoveModel(ranch, move);
    // This has to be read before Move, which can add or remove the controller. A ranch that comes
    // into view gets its animals spawned, one that leaves the view has them despawned, and one
    // that stays in view keeps the animals it has.
    const bool wasOnScreen = bool(RanchManager::Instance().Ctrls.GetOrNull(ranch->RanchID));
    auto ctrl = RanchManager::Instance().Move(ranch);
    if (!ctrl) return LivestockManager::Instance().DespawnAnimalsOf(ranch->RanchID);
    if (!wasOnScreen) SpawnLivestockOf(*ranch);
    ctrl->RespawnWorkers();
}

// The animals are removed from the data while the ranch still holds their numbers. The Ref is
// passed by value and keeps the ranch alive after the erase, because its ID is still needed to
// clear the scene.
static void RemoveRanch(Ref<RanchData> ranch) {
    auto& data = DataManager::Instance();
    for (int16_t animalNo : ranch->Livestocks) data.RemoveLivestock(ranch->RanchID, animalNo);
    data.Ranches.erase(ranch->RanchID);

    LivestockManager::Instance().DespawnAnimalsOf(ranch->RanchID);
    RanchManager::Instance().Despawn(ranch->RanchID);
}

static void ChangeRanchState(Ref<RanchData> ranch, const Orvo::RanchChangeState& change) {
    ranch->SetState(change.State, change.BuildAt);
    if (auto ctrl = RanchManager::Instance().Ctrls.GetOrNull(ranch->RanchID)) ctrl->ChangeRanchObject();
}

Routine ApplyRanchChange(List<Ref<Orvo::RanchChangeBase>> changes) {
    auto& ranches = DataManager::Instance().Ranches;
    for (auto& change : changes) {
        if (auto add = change->RanchChangeAdd) {
            AddRanch(*add);
        } else if (auto move = change->RanchChangeMove) {
            if (auto ranch = At(ranches, move->RanchNo)) MoveRanch(ranch, *move);
        } else if (auto remove = change->RanchChangeRemove) {
            if (auto ranch = At(ranches, remove->RanchNo)) RemoveRanch(ranch);
        } else if (auto state = change->RanchChangeState) {
            if (auto ranch = At(ranches, state->RanchNo)) ChangeRanchState(ranch, *state);
        }
    }
    // Set once for the whole batch, even if the changes in it were ignored.
    HUDChanges->badges = true;
    co_return;
}
CHANGE_JOB(RanchChangeBase, ApplyRanchChange)
TOWN_NOTICE(RanchChangeNoti, RanchChangeList)

// ---- livestock

static void AddLivestock(const Orvo::Livestock& record) {
    auto& data = DataManager::Instance();
    auto ranch = At(data.Ranches, record.RanchNo);
    if (!ranch || ranch->HasLivestock(record.LivestockNo)) return;
    AddToRanch(*ranch, record);

    auto animal = data.GetLivestock(record.RanchNo, record.LivestockNo);
    // An animal on a ranch in another area is kept as data only. SpawnLivestockOf shows it when
    // the ranch moves into view.
    if (animal && RanchManager::Instance().Ctrls.GetOrNull(record.RanchNo)) LivestockManager::Instance().Spawn(animal);
}

static void ChangeLivestockState(const Orvo::LivestockChangeState& change) {
    auto animal = DataManager::Instance().GetLivestock(change.RanchNo, change.LivestockNo);
    if (!animal) return;
    animal->SetProduceAt(change.ProduceAt);

    auto ctrl = LivestockManager::Instance().Find(change.RanchNo, change.LivestockNo);
    if (!ctrl) return;
    // The flags are read after the new time has been stored. If both were set, feeding would win.
    // If neither is set, the animal updates its state without forcing it.
    if (animal->JustFed)
        ctrl->Feed();
    else if (animal->JustGathered)
        ctrl->Gather();
    else
        ctrl->UpdateState(/*forced=*/false);
}

static void RemoveLivestock(const Orvo::LivestockChangeRemove& remove) {
    auto& data = DataManager::Instance();
    auto ranch = At(data.Ranches, remove.RanchNo);
    if (!ranch) return;
    // The animal is held in two places, the ranch's own list and the DataManager, and both have to
    // let go of it.
    ranch->RemoveLivestock(remove.LivestockNo);
    data.RemoveLivestock(remove.RanchNo, remove.LivestockNo);

    if (auto ctrl = LivestockManager::Instance().Find(remove.RanchNo, remove.LivestockNo)) ctrl->Sell();
}

Routine ApplyLivestockChanges(List<Ref<Orvo::LivestockChangeBase>> changes) {
    for (auto& change : changes) {
        if (change->LivestockChangeAdd)
            AddLivestock(*change->LivestockChangeAdd->Livestock);
        else if (change->LivestockChangeState)
            ChangeLivestockState(*change->LivestockChangeState);
        else if (change->LivestockChangeRemove)
            RemoveLivestock(*change->LivestockChangeRemove);
    }
    HUDChanges->badges = true;
    co_return;
}
CHANGE_JOB(LivestockChangeBase, ApplyLivestockChanges)
TOWN_NOTICE(LivestockChangeNoti, LivestockChangeList)
}
