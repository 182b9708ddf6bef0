/*
 * Creates, replaces and clears the models that make up the client's copy of the game. Data is
 * grouped by lifetime, and each group has its own function: ClearTownData, ClearGameData and
 * ClearSocialData. Many decisions rest on IsInMyTown, which compares MyAvatar with Town, so its
 * answer changes as soon as either is set or dropped. That makes the order of steps matter, both
 * when a town is filled and when it is unloaded.
 */
#include "state/data_manager.h"
#include "characters/dialogs/variables/script_variables.h"
#include "core/game/world_scene_data.h"
#include "core/resources/dialog_storage.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/list_search.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/avatar/my_avatar_data.h"
#include "state/events/global_event_data.h"
#include "state/orders/raft_data.h"
#include "state/production/ranch_data.h"
#include "state/screen_calls.h"
#include "state/session/game_session_data.h"
#include "state/session/iap_data.h"
#include "state/session/player_local_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/social/chat_data.h"
#include "state/social/chats.h"
#include "state/social/friend_lists.h"
#include "state/social/ranking_list_data.h"
#include "state/social/social_data.h"
#include "state/social/visit_list_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/resident_data.h"
#include "state/town/shop_data.h"
#include "state/town/town_data.h"
#include "state/town/town_flower_data.h"
#include <algorithm>

// The const members can only be created here, so clearing them later means emptying the same
// object. The Blackboard has no bindings until Awake.
DataManager::DataManager()
    : Local(New<PlayerLocalData>()), IAP(New<IAPData>()), PropInfo(New<PropManageData>()),
      GlobalChat(New<GlobalChatData>()), TempChat(New<TempChatData>()), GameSession(New<GameSessionData>()),
      Friend(New<FriendListData>()), RoadShopAdvert(New<RoadShopAdvertData>()),
      Blackboard(New<BehaviorTree::Blackboard>()), SceneInfo(New<WorldSceneData>()), TownChat(New<TownChatData>()),
      GuildChat(New<GuildChatData>()) {
    // Creates the social lists, so they exist even before the first login.
    ClearSocialData();
}

DataManager::~DataManager() = default;

// Binds the current Blackboard only, so call it again whenever that object is replaced, as
// ClearGameData does.
void DataManager::InitializeBlackboard() { ScriptVariables::BindForTexts(*Blackboard); }

void DataManager::SetSceneDataToBlackboard() { ScriptVariables::BindSceneForTexts(*Blackboard); }

// Also needed when the player only changes areas: UnloadTown then skips ClearTownData, and
// TownLoadFinished would stay true while the next area loads.
void DataManager::OnBeforeTownLoad() {
    TownLoadFinished = false;
    PeerLocations.clear();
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

// The first two steps need the town's data, so they come before ClearTownData. Once Town is null,
// IsInMyTown returns false and SetLocalPush would be skipped.
void DataManager::UnloadTown(bool switchTown) {
    if (Town) ScreenCalls::FlushAssetChanges();
    if (IsInMyTown()) QuillonHubMain::SetLocalPush();
    if (!switchTown) ClearTownData();
}

void DataManager::UnloadGame() { ClearGameData(); }

void DataManager::ClearTownData() {
    TownLoadFinished = false;
    // Assigns only the base part, which drops all the models in TownModels at once. A field added
    // to that struct is cleared here without further changes.
    static_cast<TownModels&>(*this) = {};
    Raft = nullptr;
    if (TownFlower) TownFlower->Clear();
    Chats::DeliverWaitingLines(); // otherwise they would appear in the next town's chat
    TownChat->Clear();
    GuildChat->Clear();
    // An empty scene rather than null, because IsOutdoor and IsInHome use SceneInfo without a
    // check.
    SceneInfo = New<WorldSceneData>();
}

// Leaves the social lists and socialDataOwnerID alone, so they are still there if the same avatar
// logs in again.
void DataManager::ClearGameData() {
    DialogStorage::Instance().Reset();
    GameSession = New<GameSessionData>();
    // The old friend list and newspaper are outdated if a response was lost with the connection.
    Friend = New<FriendListData>();
    RoadShopAdvert = New<RoadShopAdvertData>();
    MyAvatarID = 0;
    MyAvatar = nullptr;
    // Makes the next NewMyAvatar start with a fresh model instead of reusing this one.
    Avatars.clear();
    PeerLocations.clear();
    SocialInfos.clear();
    Blackboard = New<BehaviorTree::Blackboard>(); // never null: text may refer to it even between two scenes
    InitializeBlackboard();
}

void DataManager::ClearSocialData() {
    FacebookFriend = New<FriendListData>();
    Follower = New<FollowerListData>();
    Helper = New<HelperListData>();
    HelpSupplyNeeder = New<HelpSupplyNeederListData>();
    HelpHandNeeder = New<HelpHandNeederListData>();
    Visit = New<VisitListData>();
    Ranking = New<RankingListData>();
    GlobalEvent = New<GlobalEventData>();
    // Null turns into an empty list here, which keeps BlockedAvatars from ever being null.
    NewBlockedAvatars(nullptr);
}

Ref<MyAvatarData> DataManager::NewMyAvatar(int64_t avatarID) {
    // Stores the new owner and compares the previous one in a single step. If avatar 7 logs in
    // twice, the lists are kept; if avatar 9 follows, they are cleared.
    if (std::exchange(socialDataOwnerID, avatarID) != avatarID) ClearSocialData();
    // A reference to the map's entry, so the assignment below also stores the new model in
    // Avatars.
    auto& avatar = Avatars[avatarID];
    if (!avatar) avatar = New<MyAvatarData>(avatarID);
    MyAvatarID = avatarID;
    MyAvatar = As<MyAvatarData>(avatar);
    return MyAvatar;
}

// Call this before AddHouse, which asks IsInMyTown and therefore needs the new Town.
Ref<TownData> DataManager::NewTown(int64_t townID, int32_t activeTownRefID, const Orvo::TownBag& townBag) {
    return Town = New<TownData>(townID, townBag, activeTownRefID);
}

Ref<ResidentData> DataManager::NewResident(Ref<Orvo::Resident> resident) {
    return Resident = New<ResidentData>(resident);
}

Ref<RaftData> DataManager::NewRaft(Ref<Orvo::Raft> raft) {
    Raft = New<RaftData>(raft);
    return Raft;
}

void DataManager::NewBlockedAvatars(List<int64_t> avatarIDs) { BlockedAvatars = OrEmpty(avatarIDs); }

// The key includes the kind, so house 1 and shop 1 are separate entries. An existing building is
// returned as it is, not reset. Use the same T for a kind each time, since the entry is cast to
// it.
template<class T> Ref<T> DataManager::GetOrAddBuilding(IdentifierType kind, int64_t no) {
    auto& building = Buildings[{kind, no}];
    if (!building) building = New<T>();
    return As<T>(building);
}

Ref<HouseData> DataManager::AddHouse(int64_t no) {
    auto house = GetOrAddBuilding<HouseData>(IdentifierType::House, no);
    // Needs both MyAvatar and Town to be set already; otherwise MyHouse stays as it was.
    if (IsInMyTown()) MyHouse = house;
    return house;
}

Ref<ShopData> DataManager::AddShop(int32_t no) { return GetOrAddBuilding<ShopData>(IdentifierType::Shop, no); }

Ref<WareHouseData> DataManager::AddWareHouse(int32_t no) {
    return GetOrAddBuilding<WareHouseData>(IdentifierType::WareHouse, no);
}

Ref<SlotBuildingData> DataManager::AddSlotBuilding(int32_t no) {
    return GetOrAddBuilding<SlotBuildingData>(IdentifierType::SlotBuilding, no);
}

Ref<AquariumData> DataManager::AddAquarium(int32_t no) {
    return GetOrAddBuilding<AquariumData>(IdentifierType::Aquarium, no);
}

Ref<LaboratoryData> DataManager::AddLaboratory(int32_t no) {
    return GetOrAddBuilding<LaboratoryData>(IdentifierType::Laboratory, no);
}

Ref<BeautyShopData> DataManager::AddBeautyShop(int32_t no) {
    return GetOrAddBuilding<BeautyShopData>(IdentifierType::BeautyShop, no);
}

Ref<CraftShopData> DataManager::AddCraftShop(int32_t no) {
    return GetOrAddBuilding<CraftShopData>(IdentifierType::CraftShop, no);
}

// Puts the animal's number in the low 16 bits: ranch 3, animal 5 gives 3 * 65536 + 5 = 196613.
// Without the cast to uint16_t, a negative number would be sign-extended and overwrite the ranch's
// bits.
static int64_t LivestockKey(int64_t ranchNo, int16_t animalNo) { return ranchNo << 16 | uint16_t(animalNo); }

// An animal with the same ranch and number is replaced.
void DataManager::AddLivestock(Ref<LivestockData> livestock) {
    Livestocks[LivestockKey(livestock->RanchNo, livestock->AnimalNo)] = livestock;
}

void DataManager::RemoveLivestock(int64_t ranchNo, int16_t animalNo) {
    Livestocks.erase(LivestockKey(ranchNo, animalNo));
}

Ref<LivestockData> DataManager::GetLivestock(int64_t ranchNo, int16_t animalNo) const {
    return At(Livestocks, LivestockKey(ranchNo, animalNo));
}

Ref<AvatarData> DataManager::GetMyAvatar() const { return MyAvatar; }

// False before login and while no town is loaded.
bool DataManager::IsInMyTown() const { return MyAvatar && Town && MyAvatar->HomeTownID == Town->ID; }

// Town is checked first because IsInMyTown is also false when there is no town.
bool DataManager::IsInAnotherPlayersTown() const { return Town && !IsInMyTown() && !Town->IsNpcTown(); }

bool DataManager::IsOutdoor() const { return SceneInfo->IsOutdoor(); }

// Works in any player's town, because it uses GetHouse and not MyHouse.
bool DataManager::IsInHome() const {
    auto house = GetHouse();
    return house && house->InteriorId == SceneInfo->InteriorID;
}

bool DataManager::IsBlockUser(int64_t avatarID) const { return std::ranges::count(BlockedAvatars, avatarID) > 0; }

void DataManager::UpdateSocialRelation(int64_t avatarId, bool addAction, int32_t favorRef, int32_t favorPoint) {
    // The avatar's profile may not have been loaded, in which case there is nothing to update.
    if (auto profile = At(SocialInfos, avatarId)) profile->ChangeSocialRelation(addAction);
    // Town needs no check of its own as long as it is set whenever Resident is; ClearTownData
    // drops both together.
    if (Resident && Resident->ID == avatarId) Town->ChangeSocialRelation(addAction, favorRef, favorPoint);
}
