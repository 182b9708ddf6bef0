#include "state/data_manager.h"
#include "core/game/world_scene_data.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/avatar/my_avatar_data.h"
#include "state/orders/boat_data.h"
#include "state/production/farm_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/session/game_session_data.h"
#include "state/session/iap_data.h"
#include "state/session/player_local_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/building_data.h"
#include "state/town/field_object_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "world/sites/field_slot.h"

DataManager::DataManager()
    : Local(New<PlayerLocalData>()), IAP(New<IAPData>()), GameSession(New<GameSessionData>()),
      SceneInfo(New<WorldSceneData>()), Blackboard(New<BehaviorTree::Blackboard>()), PropInfo(New<PropManageData>()),
      RoadShopAdvert(New<RoadShopAdvertData>()) {}

DataManager::~DataManager() = default;

void DataManager::UnloadTown(bool switchTown) { // TODO the rewards still in flight, the notifications of this device
    if (!switchTown) ClearTownData();
}

void DataManager::UnloadGame() { ClearGameData(); }

void DataManager::ClearTownData() {
    Town = nullptr;
    Resident = nullptr;
    MyHouse = House = nullptr;
    Buildings.clear();
    Farms.clear();
    FriendGifts.clear();
    Letters.clear();
    Packages.clear();
    Posies.clear();
    SpecialtyMakers.clear();
    TreasureBoxes.clear();
    Boats.clear();
    FieldSlots.clear();
    SceneInfo = New<WorldSceneData>();
}

void DataManager::ClearGameData() {
    GameSession = New<GameSessionData>();
    MyAvatarID = 0;
    MyAvatar = nullptr;
    Avatars.clear();
    PeerLocations.clear();
}

void DataManager::OnBeforeTownLoad() {
    TownLoadFinished = false;
    PeerLocations.clear();
}

Ref<MyAvatarData> DataManager::NewMyAvatar(int64_t avatarID) {
    auto& avatar = Avatars[avatarID];
    if (!avatar) avatar = New<MyAvatarData>(avatarID);
    MyAvatarID = avatarID;
    MyAvatar = As<MyAvatarData>(avatar);
    return MyAvatar;
}

void DataManager::NewTown(int64_t townID, int32_t activeTownRefID, const Orvo::TownBag& townBag) {
    Town = New<TownData>(townID, townBag, activeTownRefID);
}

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
