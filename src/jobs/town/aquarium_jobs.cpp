/*
 * Applies the server's aquarium changes in two passes: first to the data of the building and its
 * interior, then to the scene, which is drawn from that data. In the scene a change can concern
 * the building outside, the room inside, or both, and the room is updated only while its
 * controller exists. The fish reward and the feed arrive separately and are stored whole.
 */
#include "jobs/town/aquarium_jobs.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/buildings/aquarium_controller.h"
#include "world/buildings/building_manager.h"
#include "world/interiors/aquarium_interior_controller.h"
#include "world/interiors/interior_manager.h"

namespace Jobs {
static Ref<AquariumData> TheAquarium() { return DataManager::Instance().GetBuilding<AquariumData>(); }

Routine ApplyAquariumChange(List<Ref<Orvo::AquariumChangeBase>> changes) {
    UpdateAquariumData(changes);
    ApplyAquarium(changes);
    co_return;
}
CHANGE_JOB(AquariumChangeBase, ApplyAquariumChange)
TOWN_NOTICE(AquariumChangeNoti, AquariumChangeList)

// ---- the aquarium's data

static void UpdateAquariumState(AquariumData& aquarium, const Orvo::AquariumChangeState& change) {
    // Checked before anything is set, so an unknown row leaves the aquarium as it was. The
    // exception also ends the pass: later changes in the list are not applied.
    if (!Row<Blueprint::Aquarium>(change.AquariumRef)) throw std::runtime_error("the aquarium has no table row");
    aquarium.SetAquariumRefID(change.AquariumRef);
    aquarium.SetBuildingState(change.BuildAt, change.State);
    // Reads AquariumRef, so it has to come after SetAquariumRefID. In any other state the interior
    // keeps its present grade, so an enlargement reaches the room only when it is finished.
    if (change.State == Orvo::AquariumState::Normal)
        aquarium.InteriorData->Set(aquarium.AquariumRef->GroupID, aquarium.AquariumRef->ID);
}

static void UpdateTank(AquariumInteriorData& room, const Orvo::AquariumChangeFishTankState& change) {
    // The reference binds to the room's own field, so the assignment below fills the room and not
    // a local copy. Any habitat other than River uses the sea tank.
    auto& tank = change.Habitat == Blueprint::FishHabitat::River ? room.RiverFishTank : room.SeaFishTank;
    tank = OrNew(tank);
    tank->Habitat = change.Habitat;
    tank->HelperInfo = change.Helper;
}

void UpdateAquariumData(List<Ref<Orvo::AquariumChangeBase>> changes) {
    for (auto& change : changes) {
        // An add is handled before the lookup and outside the chain below, so that the aquarium it
        // brings is found at once.
        if (auto add = change->AquariumChangeAdd) SetAquariumData(add->NewAquarium);
        auto aquarium = TheAquarium();
        // Skips just this change instead of ending the loop, because a later add in the list may
        // still bring the aquarium.
        if (!aquarium) continue;
        auto room = aquarium->InteriorData;
        // One change takes at most one of these branches. A fish add without a fish fails its test
        // and falls through to the next ones.
        if (auto state = change->AquariumChangeState)
            UpdateAquariumState(*aquarium, *state);
        else if (auto added = change->AquariumChangeFishAdd; added && added->NewFish)
            room->FishList.push_back(added->NewFish);
        else if (auto removed = change->AquariumChangeFishRemove)
            erase_if(room->FishList, [&](auto& fish) { return fish->FishNo == removed->FishNo; });
        else if (auto move = change->AquariumChangeMove)
            MoveModel(aquarium, *move);
        else if (auto tank = change->AquariumChangeFishTankState)
            UpdateTank(*room, *tank);
    }
}

// ---- on screen

static void ShowMarksOfAquarium() {
    if (auto ctrl = BuildingManager::Instance().FindAquarium()) ctrl->SpawnWidget();
}

static void ChangeAquariumBuilding(Ref<AquariumData> aquarium, const Orvo::AquariumChangeBase& change) {
    auto& buildings = BuildingManager::Instance();
    if (change.AquariumChangeAdd)
        buildings.ShowConstructionStart(aquarium);
    else if (auto state = change.AquariumChangeState) {
        // The result of Rebuild tells whether the building is on screen. The tutorial starts only
        // if it is, and only once the aquarium is finished.
        bool isOnScreen = bool(buildings.Rebuild(aquarium));
        if (isOnScreen && state->State == Orvo::AquariumState::Normal)
            CutsceneManager::Instance().StartTriggerTutorial("Aquarium", aquarium->AquariumRef->ID);
    } else if (change.AquariumChangeMove)
        buildings.Move(aquarium);
    else if (change.AquariumChangeFishTankState)
        ShowMarksOfAquarium();
}

static void ChangeAquariumRoom(AquariumInteriorController& room, const Orvo::AquariumChangeBase& change) {
    // Follows the same tests as the data pass, so a fish add without a fish spawns nothing here
    // either.
    if (auto added = change.AquariumChangeFishAdd; added && added->NewFish)
        room.SpawnFish(added->NewFish);
    else if (auto removed = change.AquariumChangeFishRemove)
        room.DespawnFish(removed->FishNo);
    else if (auto tank = change.AquariumChangeFishTankState)
        room.SpawnHelper(tank->Habitat);
}

void ApplyAquarium(List<Ref<Orvo::AquariumChangeBase>> changes) {
    // One lookup is enough here, since UpdateAquariumData has already handled every add. If this
    // ran first, a new aquarium would not be found and nothing would be shown.
    auto aquarium = TheAquarium();
    if (!aquarium) return;
    for (auto& change : changes) {
        // The room is optional and the building is updated either way. A tank change concerns
        // both: the helper appears in the room, and the marks are shown on the building.
        if (auto room = InteriorManager::Instance().Find<AquariumInteriorController>())
            ChangeAquariumRoom(*room, *change);
        ChangeAquariumBuilding(aquarium, *change);
    }
}

// ---- the till and the feed

Routine ApplyAquariumChangeFishReward(Ref<Orvo::AquariumFishRewardInfo> info) {
    auto aquarium = TheAquarium();
    // This co_return also makes the function a coroutine, so the end of the body needs none.
    if (!info || !aquarium) co_return;
    // Stored before the marks are shown, so that they can reflect the new reward.
    aquarium->InteriorData->SetRewardInfo(info);
    ShowMarksOfAquarium();
}

Routine ApplyAquariumFishFeedChange(Ref<Orvo::AquariumFishFeedInfo> info) {
    // The feed is kept with the player's avatar and not with the aquarium, so it is stored even if
    // there is no aquarium.
    if (info) DataManager::Instance().MyAvatar->AquariumFeed = info;
    co_return;
}
}
