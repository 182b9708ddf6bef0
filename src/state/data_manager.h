#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "engine/rx/value.h"
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include "state/models.h"
#include <map>

// What is dropped when the town is left: the things of all its areas, by their number. The tables have a row for each.
struct TownModels {
    template<class Model> using ByNumber = OrderedMap<int64_t, Ref<Model>>;

    Ref<TownData> Town;
    Ref<ResidentData> Resident; // who owns the town
    Ref<HouseData> MyHouse;     // null in another's town
    OrderedMap<InstanceID, Ref<BuildingData>> Buildings;
    OrderedMap<int32_t, Ref<SiteData>> Sites; // by their slot
    ByNumber<FarmData> Farms;
    ByNumber<RanchData> Ranches;
    ByNumber<LivestockData> Livestocks; // to be walked; AddLivestock and its neighbours know the keys
    ByNumber<FactoryData> Factories;
    ByNumber<FactoryProductData> FactoryProducts;           // by their factory
    OrderedMap<int32_t, Ref<FactorySkinData>> FactorySkins; // by their row
    ByNumber<FacilityData> Facilities;
    ByNumber<TreeData> Trees;
    ByNumber<ShellfishData> Shellfishes;
    ByNumber<AnimalData> Animals;
    ByNumber<ArtifactData> FieldDecos;
    ByNumber<NamePlateData> NamePlates;
    ByNumber<ArtifactMixerData> ArtifactMixers;
    ByNumber<SpecialtyMakerData> SpecialtyMakers;
    ByNumber<FriendGiftData> FriendGifts;
    ByNumber<LetterData> Letters;
    ByNumber<PackageData> Packages;
    ByNumber<PosyData> Posies;
    ByNumber<TreasureBoxData> TreasureBoxes;        // by their row
    OrderedMap<int32_t, Ref<BoatData>> Boats;       // by their row
    OrderedMap<int32_t, Ptr<FieldSlot>> FieldSlots; // the scene's markers, by slotIndex
    OrderedMap<int32_t, Ptr<AnimalSlot>> AnimalSlots;
};

// The client's copy of the player and of the town on screen. Jobs fill and change it; everybody reads it.
class DataManager final : public ManagerBase<DataManager>, public TownModels {
public:
    DataManager();
    ~DataManager() override;

    // ---- for as long as the program runs
    bool PushEnabled = false;
    const Ref<PlayerLocalData> Local; // kept on this device
    const Ref<IAPData> IAP;
    const Ref<PropManageData> PropInfo;
    const Ref<GlobalChatData> GlobalChat;
    const Ref<TempChatData> TempChat;
    Value<DateTime> BoatUpdatedAt;
    bool TownLoadFinished = false; // the server knows that the player is there

    // ---- until another avatar logs in
    Ref<FriendListData> Friend, FacebookFriend;
    Ref<FollowerListData> Follower;
    Ref<HelperListData> Helper;
    Ref<HelpSupplyNeederListData> HelpSupplyNeeder;
    Ref<HelpHandNeederListData> HelpHandNeeder;
    Ref<VisitListData> Visit;
    Ref<RankingListData> Ranking;
    Ref<RoadShopAdvertData> RoadShopAdvert;
    Ref<GlobalEventData> GlobalEvent;
    List<int64_t> BlockedAvatars; // never absent

    // ---- until the game is unloaded
    Ref<GameSessionData> GameSession;
    Ref<BehaviorTree::Blackboard> Blackboard; // for the references in texts: {$0}, {$World.Town}
    int64_t MyAvatarID = 0;
    Ref<MyAvatarData> MyAvatar;
    ByNumber<AvatarData> Avatars;
    ByNumber<SocialData> SocialInfos;
    std::map<int, Ref<PeerLocation>> PeerLocations; // of the other players in the town, by host

    // ---- these end with the town as the TownModels do, but aren't simply dropped: ClearTownData
    Ref<WorldSceneData> SceneInfo; // where the player is
    const Ref<TownChatData> TownChat;
    const Ref<GuildChatData> GuildChat;
    Value<Ref<RaftData>> Raft;
    Ref<TownFlowerData> TownFlower; // emptied then, not dropped; null before the first town with a garden

    // ---- its course
    void Awake() override { InitializeBlackboard(); }
    void InitializeBlackboard();
    void SetSceneDataToBlackboard();
    void OnBeforeTownLoad();
    void SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
        InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID);
    void UnloadTown(bool switchTown) override; // switchTown: for another area of the same town, whose data stays
    void UnloadGame() override;

    // ---- New... takes the place of what was there
    Ref<MyAvatarData> NewMyAvatar(int64_t avatarID); // the same as in Avatars, if it is there
    Ref<TownData> NewTown(int64_t townID, int32_t activeTownRefID, const Orvo::TownBag& townBag);
    Ref<ResidentData> NewResident(Ref<Orvo::Resident> resident);
    Ref<RaftData> NewRaft(Ref<Orvo::Raft> raft);
    Ref<TownFlowerData> NewTownflower(Ref<TownFlowerData> townFlower) { return TownFlower = std::move(townFlower); }
    void NewBoats(OrderedMap<int32_t, Ref<BoatData>> boats) { Boats = std::move(boats); }
    void NewBlockedAvatars(List<int64_t> avatarIDs); // absent: nobody

    // ---- the building of that kind and number; a new one is empty, and the caller must Set it
    Ref<HouseData> AddHouse(int64_t no); // in the player's own town it becomes MyHouse
    Ref<ShopData> AddShop(int32_t no);
    Ref<WareHouseData> AddWareHouse(int32_t no);
    Ref<SlotBuildingData> AddSlotBuilding(int32_t no);
    Ref<AquariumData> AddAquarium(int32_t no);
    Ref<LaboratoryData> AddLaboratory(int32_t no);
    Ref<BeautyShopData> AddBeautyShop(int32_t no);
    Ref<CraftShopData> AddCraftShop(int32_t no);

    // ---- livestock. A ranch keeps its animals' numbers itself
    void AddLivestock(Ref<LivestockData> livestock);
    void RemoveLivestock(int64_t ranchNo, int16_t animalNo);
    Ref<LivestockData> GetLivestock(int64_t ranchNo, int16_t animalNo) const; // null: none

    // ---- the player and others
    Ref<AvatarData> GetMyAvatar() const;
    Ref<WorldSceneData> GetWorldScene() const { return SceneInfo; }
    bool IsInMyTown() const;
    bool IsInAnotherPlayersTown() const; // not the NPC's
    bool IsOutdoor() const;
    bool IsInHome() const; // in the house of the town's owner
    bool IsBlockUser(int64_t avatarID) const;
    // The avatar has become the player's friend, or is no longer: tells its profile, and its town when that is shown.
    void UpdateSocialRelation(int64_t avatarId, bool addAction, int32_t favorRef, int32_t favorPoint);

    // ---- buildings; null when there is none. data_manager_queries.cpp has all that follows
    template<class T> Ref<T> GetBuilding() const { // of the kinds of which a town has one
        for (auto& [id, building] : Buildings)
            if (auto found = As<T>(building)) return found;
        return nullptr;
    }
    template<class T> Ref<T> GetInterior(InstanceID interiorID) const { return As<T>(FindInterior(interiorID)); }
    Ref<HouseData> GetHouse() const;
    bool ExistShop(Blueprint::ShopType shopType) const;
    bool ExistAquarium(int32_t groupId) const;
    bool ExistLaboratory(int32_t id) const;
    bool ExistCraftShop(int32_t id) const;

    // ---- how many the town has
    int GetFarmCount(int32_t farmRefID) const;
    int GetFarmHelpedCount(int64_t helperId) const; // plots that the avatar has watered
    int GetRanchCount(int32_t ranchRefID) const;
    int GetRanchCount(int32_t ranchRefID, Orvo::RanchState state) const;
    int GetFactoryCount(int32_t factoryRefID) const;
    int GetFactoryCount(int32_t factoryRefID, Orvo::FactoryState state) const;
    int GetFacilityCount(int32_t facilityRefID) const;
    int GetFacilityCount(int32_t facilityRefID, Orvo::FacilityState state) const;
    int GetLivestockCount(int32_t livestockRefID) const;
    int GetLivestockCount(Blueprint::RanchType type) const;
    int GetLivestockLimitCount(Blueprint::RanchType type) const; // the room in the ranches that are built
    int GetTreeCount(int32_t treeRefID) const;                   // without the dead ones
    std::vector<int64_t> GetFactoryIDFromRefID(int32_t refID) const;

    // ---- when the last timer of a kind runs out; the first of all times when there is none
    DateTime GetLastTreeFruitAt() const;
    DateTime GetLastCropGrowAt() const;
    DateTime GetLastFactoryProductAt() const;
    DateTime GetLastDwellerOrderAt() const;
    DateTime GetLastShellfishCreateAt() const;
    DateTime GetLastSpecialtyMakerAt() const;
    DateTime GetClothShopItemsExpireAt() const;
    DateTime GetFurnitureShopItemsExpireAt() const;
    DateTime GetLastLivestockProductAt(Blueprint::RanchType ranchType) const;
    DateTime GetLastWildAnimalAt(int32_t animalRef) const;
    DateTime GetLastTownFlowerAt() const;
    DateTime GetLastArtifactMixerAt() const;

private:
    void ClearTownData();
    void ClearGameData();
    void ClearSocialData();
    template<class T> Ref<T> AddBuilding(IdentifierType kind, int64_t no);
    Ref<InteriorData> FindInterior(InstanceID interiorID) const;
    DateTime GetShopItemsExpireAt(Blueprint::ShopType shopType) const;

    int64_t socialDataOwnerID = 0; // the avatar who logged in last
};

inline bool IsMe(int64_t avatarID) { return avatarID == DataManager::Instance().MyAvatarID; }
