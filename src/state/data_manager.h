#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "engine/rx/value.h"
#include "protocol/names.h"
#include <map>
#include <set>

namespace BehaviorTree {
class Blackboard;
}
class AvatarData;
class FarmData;
class FieldSlot;
class FriendGiftData;
class IAPData;
class LetterData;
class MyAvatarData;
class PackageData;
class PlayerLocalData;
class PosyData;
class SpecialtyMakerData;
class TreasureBoxData;
struct BoatData;
struct BuildingData;
struct GameSessionData;
struct HouseData;
struct PeerLocation;
struct PropManageData;
struct ResidentData;
struct RoadShopAdvertData;
struct TownData;
struct WorldSceneData;

// The client's copy of the player and of the town on screen.
class DataManager final : public ManagerBase<DataManager> { // TODO the other kinds of town objects, lists and chats
public:
    DataManager();
    ~DataManager() override;

    bool PushEnabled = false;
    const Ref<PlayerLocalData> Local; // kept on this device
    const Ref<IAPData> IAP;
    Ref<GameSessionData> GameSession;
    Ref<WorldSceneData> SceneInfo;            // where the player is
    Ref<BehaviorTree::Blackboard> Blackboard; // for the references in texts: {$0}, {$World.Town}
    bool TownLoadFinished = false;            // the server knows that the player is there

    int64_t MyAvatarID = 0;
    Ref<MyAvatarData> MyAvatar;
    std::map<int64_t, Ref<AvatarData>> Avatars;
    std::map<int, Ref<PeerLocation>> PeerLocations; // of the other players in the town, by host
    std::set<int64_t> BlockedAvatars;
    Ref<PropManageData> PropInfo;
    const Ref<RoadShopAdvertData> RoadShopAdvert;

    // The town on screen, the player's own or another's.
    Ref<TownData> Town;
    Ref<ResidentData> Resident;    // who owns the town
    Ref<HouseData> MyHouse, House; // the player's own; the one of the town, or none
    std::map<InstanceID, Ref<BuildingData>> Buildings;
    std::map<int64_t, Ref<FarmData>> Farms; // of all towns of the resident
    std::map<int64_t, Ref<FriendGiftData>> FriendGifts;
    std::map<int64_t, Ref<LetterData>> Letters;
    std::map<int64_t, Ref<PackageData>> Packages;
    std::map<int64_t, Ref<PosyData>> Posies;
    std::map<int64_t, Ref<SpecialtyMakerData>> SpecialtyMakers;
    std::map<int64_t, Ref<TreasureBoxData>> TreasureBoxes; // by their row in the game's data, as the boats
    std::map<int32_t, Ref<BoatData>> Boats;
    Value<DateTime> BoatUpdatedAt;
    std::map<int32_t, Ptr<FieldSlot>> FieldSlots; // by slotIndex

    void UnloadTown(bool switchTown) override;
    void UnloadGame() override;
    void OnBeforeTownLoad();

    Ref<MyAvatarData> NewMyAvatar(int64_t avatarID);
    void NewTown(int64_t townID, int32_t activeTownRefID, const Orvo::TownBag& townBag);
    Ref<WorldSceneData> GetWorldScene() const { return SceneInfo; }
    bool IsBlockUser(int64_t avatarID) const { return BlockedAvatars.contains(avatarID); }
    void SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
        InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID);
    void SetSceneDataToBlackboard() {} // TODO the world, the NPCs and the player's avatar
    bool IsInMyTown() const;
    bool IsOutdoor() const;
    int GetFarmHelpedCount(int64_t avatarID) const; // plots of this town that the avatar has watered

private:
    void ClearTownData();
    void ClearGameData();
};
