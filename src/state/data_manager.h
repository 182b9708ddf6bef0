#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "engine/rx/value.h"
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include "state/models.h"
#include <map>

// The objects in all areas of the town, keyed by number. They are dropped when the player leaves the town. An object
// whose table row is missing isn't added.
struct TownModels {
    template<class Model> using ByNumber = OrderedMap<int64_t, Ref<Model>>;

    Ref<TownData> Town;
    Ref<ResidentData> Resident; // the town's owner
    Ref<HouseData> MyHouse;     // null in another player's town
    OrderedMap<InstanceID, Ref<BuildingData>> Buildings;
    OrderedMap<int32_t, Ref<SiteData>> Sites; // keyed by slot
    ByNumber<FarmData> Farms;
    ByNumber<RanchData> Ranches;
    // Use this only to iterate. To add, remove or find an animal, call the livestock functions, which know the keys.
    ByNumber<LivestockData> Livestocks;
    ByNumber<FactoryData> Factories;
    ByNumber<FactoryProductData> FactoryProducts;           // keyed by factory number
    OrderedMap<int32_t, Ref<FactorySkinData>> FactorySkins; // keyed by row ID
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
    ByNumber<TreasureBoxData> TreasureBoxes;        // keyed by row ID
    OrderedMap<int32_t, Ref<BoatData>> Boats;       // keyed by row ID
    OrderedMap<int32_t, Ptr<FieldSlot>> FieldSlots; // the scene's markers, keyed by slotIndex
    OrderedMap<int32_t, Ptr<AnimalSlot>> AnimalSlots;
};

// The client's copy of the player's data and of the current town. Jobs fill and change it, and any code can read it.
class DataManager final : public ManagerBase<DataManager>, public TownModels {
public:
    DataManager();
    ~DataManager() override;

    // ---- kept until the program ends
    bool PushEnabled = false;
    const Ref<PlayerLocalData> Local; // saved on this device
    const Ref<IAPData> IAP;
    const Ref<PropManageData> PropInfo;
    const Ref<GlobalChatData> GlobalChat;
    const Ref<TempChatData> TempChat;
    Value<DateTime> BoatUpdatedAt;
    bool TownLoadFinished = false; // the server knows that the player has arrived; false again when they leave

    // ---- kept until another avatar logs in
    Ref<FriendListData> FacebookFriend;
    Ref<FollowerListData> Follower;
    Ref<HelperListData> Helper;
    Ref<HelpSupplyNeederListData> HelpSupplyNeeder;
    Ref<HelpHandNeederListData> HelpHandNeeder;
    Ref<VisitListData> Visit;
    Ref<RankingListData> Ranking;
    Ref<GlobalEventData> GlobalEvent;
    List<int64_t> BlockedAvatars; // never null

    // ---- kept until the game is unloaded
    Ref<GameSessionData> GameSession;
    Ref<FriendListData> Friend;
    Ref<RoadShopAdvertData> RoadShopAdvert;
    Ref<BehaviorTree::Blackboard> Blackboard; // the values of references in text, such as {$0} and {$MyAvatar.Name}
    int64_t MyAvatarID = 0;
    Ref<MyAvatarData> MyAvatar;
    ByNumber<AvatarData> Avatars;
    ByNumber<SocialData> SocialInfos;
    // Where the other players in the town are, keyed by host ID. Cleared before each town is loaded.
    std::map<int, Ref<PeerLocation>> PeerLocations;

    // ---- cleared when the player leaves the town
    // Unlike the TownModels, these aren't simply dropped: see ClearTownData.
    Ref<WorldSceneData> SceneInfo; // where the player is
    const Ref<TownChatData> TownChat;
    const Ref<GuildChatData> GuildChat;
    Value<Ref<RaftData>> Raft;
    Ref<TownFlowerData> TownFlower; // null until the player enters a town with a flower garden

    // ---- life cycle
    void Awake() override { InitializeBlackboard(); }
    void InitializeBlackboard();
    void SetSceneDataToBlackboard();
    void OnBeforeTownLoad();
    void SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
        InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID);
    // `switchTown`: the player is going to another area of the same town, whose data is kept.
    void UnloadTown(bool switchTown) override;
    void UnloadGame() override;

    // ---- new models, which replace the existing ones
    Ref<MyAvatarData> NewMyAvatar(int64_t avatarID); // reuses the model in Avatars if there is one
    Ref<TownData> NewTown(int64_t townID, int32_t activeTownRefID, const Orvo::TownBag& townBag);
    Ref<ResidentData> NewResident(Ref<Orvo::Resident> resident);
    Ref<RaftData> NewRaft(Ref<Orvo::Raft> raft);
    Ref<TownFlowerData> NewTownflower(Ref<TownFlowerData> townFlower) { return TownFlower = std::move(townFlower); }
    void NewBoats(OrderedMap<int32_t, Ref<BoatData>> boats) { Boats = std::move(boats); }
    void NewBlockedAvatars(List<int64_t> avatarIDs); // null: nobody is blocked

    // ---- buildings by kind and number
    // A building that doesn't exist yet is created empty. The caller must then call its Set.
    Ref<HouseData> AddHouse(int64_t no); // in the player's own town, it becomes MyHouse
    Ref<ShopData> AddShop(int32_t no);
    Ref<WareHouseData> AddWareHouse(int32_t no);
    Ref<SlotBuildingData> AddSlotBuilding(int32_t no);
    Ref<AquariumData> AddAquarium(int32_t no);
    Ref<LaboratoryData> AddLaboratory(int32_t no);
    Ref<BeautyShopData> AddBeautyShop(int32_t no);
    Ref<CraftShopData> AddCraftShop(int32_t no);

    // ---- livestock
    // Each ranch has its own list of animal numbers, which these functions don't change.
    void AddLivestock(Ref<LivestockData> livestock);
    void RemoveLivestock(int64_t ranchNo, int16_t animalNo);
    Ref<LivestockData> GetLivestock(int64_t ranchNo, int16_t animalNo) const; // null: there is none

    // ---- the player and others
    Ref<AvatarData> GetMyAvatar() const;
    Ref<WorldSceneData> GetWorldScene() const { return SceneInfo; }
    bool IsInMyTown() const;
    bool IsInAnotherPlayersTown() const; // false in the NPC's town
    bool IsOutdoor() const;
    bool IsInHome() const; // true in the house of the town's owner
    bool IsBlockUser(int64_t avatarID) const;
    // Call this when an avatar has become the player's friend, or no longer is. It updates the avatar's profile, and
    // the avatar's town if the player is there.
    void UpdateSocialRelation(int64_t avatarId, bool addAction, int32_t favorRef, int32_t favorPoint);

    // ---- buildings (the queries below are defined in data_manager_queries.cpp)
    // The functions that return a building or its room return null if there is none.
    template<class T> Ref<T> GetBuilding() const { // for buildings that a town has only one of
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

    // ---- counts in the town
    int GetFarmCount(int32_t farmRefID) const;
    int GetFarmHelpedCount(int64_t helperId) const; // plots that this avatar has watered
    int GetRanchCount(int32_t ranchRefID) const;
    int GetRanchCount(int32_t ranchRefID, Orvo::RanchState state) const;
    int GetFactoryCount(int32_t factoryRefID) const;
    int GetFactoryCount(int32_t factoryRefID, Orvo::FactoryState state) const;
    int GetFacilityCount(int32_t facilityRefID) const;
    int GetFacilityCount(int32_t facilityRefID, Orvo::FacilityState state) const;
    int GetLivestockCount(int32_t livestockRefID) const;
    int GetLivestockCount(Blueprint::RanchType type) const;
    int GetLivestockLimitCount(Blueprint::RanchType type) const; // how many animals the finished ranches can hold
    int GetTreeCount(int32_t treeRefID) const;                   // doesn't count dead trees
    std::vector<int64_t> GetFactoryIDFromRefID(int32_t refID) const;

    // ---- when the last timer of a kind ends
    // These return DateTime() if there is no such timer.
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
    template<class T> Ref<T> GetOrAddBuilding(IdentifierType kind, int64_t no);
    Ref<InteriorData> FindInterior(InstanceID interiorID) const;
    DateTime GetShopItemsExpireAt(Blueprint::ShopType shopType) const;

    int64_t socialDataOwnerID = 0; // the avatar that logged in last
};

inline bool IsMe(int64_t avatarID) { return avatarID == DataManager::Instance().MyAvatarID; }
