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

bool DataManager::IsInMyTown() const { return MyAvatar && Town && MyAvatar->HomeTownID == Town->ID; }

int DataManager::GetFarmHelpedCount(int64_t avatarID) const {
    int count = 0;
    for (auto& [no, farm] : Farms) count += farm->TownRefID == Town->TownRefID && farm->HelperId() == avatarID;
    return count;
}
