#pragma once
#include "core/game/manager_base.h"
#include "protocol/names.h"
#include "state/instance_id.h"
#include <map>
#include <set>

namespace BehaviorTree {
class Blackboard;
}
struct BuildingData;
class FarmData;
struct HouseData;
struct MyAvatarData;
class PlayerLocalData;
struct PropManageData;
struct ResidentData;
struct TownData;
struct WorldSceneData;

// The client's copy of the player and of the town on screen.
class DataManager final : public ManagerBase<DataManager> { // TODO the other kinds of town objects, clearing by town
public:
    DataManager();
    Ref<PlayerLocalData> Local;               // kept on this device
    Ref<BehaviorTree::Blackboard> Blackboard; // for the references in texts: {$0}, {$World.Town}
    Ref<MyAvatarData> MyAvatar;
    Ref<PropManageData> PropInfo;
    Ref<TownData> Town;
    Ref<ResidentData> Resident;             // who owns the town
    Ref<HouseData> MyHouse, House;          // the player's own; the one of the town, or none
    std::map<int64_t, Ref<FarmData>> Farms; // of all towns of the resident
    std::map<InstanceID, Ref<BuildingData>> Buildings;
    Ref<WorldSceneData> SceneInfo;
    std::set<int64_t> BlockedAvatars;

    Ref<WorldSceneData> GetWorldScene() const { return SceneInfo; }
    bool IsBlockUser(int64_t avatarID) const { return BlockedAvatars.contains(avatarID); }
    void SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
        InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID);
    void SetSceneDataToBlackboard() {} // TODO the world, the NPCs and the player's avatar
    bool IsInMyTown() const;
    bool IsOutdoor() const;
    int GetFarmHelpedCount(int64_t avatarID) const; // plots of this town that the avatar has watered
};
