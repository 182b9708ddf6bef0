#include "state/data_manager.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/farm_data.h"
#include "state/my_avatar_data.h"
#include "state/player_local_data.h"
#include "state/prop_manage_data.h"
#include "state/town_data.h"
#include "state/world_scene_data.h"

DataManager::DataManager()
    : Local(New<PlayerLocalData>()), Blackboard(New<BehaviorTree::Blackboard>()), PropInfo(New<PropManageData>()),
      SceneInfo(New<WorldSceneData>()) {}

void DataManager::SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
    InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID) {
    SceneInfo->TownID = townID;
    SceneInfo->TownRefID = townRefID;
    SceneInfo->BuildingID = buildingID;
    SceneInfo->BuildingRefID = buildingRefID;
    SceneInfo->InteriorID = interiorID;
    SceneInfo->InteriorRefID = interiorRefID;
    SceneInfo->InteriorOwnerID = interiorOwnerID;
}

bool DataManager::IsInMyTown() const { return MyAvatar && Town && MyAvatar->HomeTownID == Town->ID; }

bool DataManager::IsOutdoor() const { return SceneInfo->IsOutdoor(); }

int DataManager::GetFarmHelpedCount(int64_t avatarID) const {
    int count = 0;
    for (auto& [no, farm] : Farms) count += farm->TownRefID == Town->TownRefID && farm->HelperId() == avatarID;
    return count;
}
