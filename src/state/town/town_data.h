#pragma once
#include "engine/rx/value.h"
#include "engine/rx/value_list.h"
#include "protocol/names.h"
#include <optional>
#include <vector>

class DwellerData;
class LemurGameData;
class PondFishingData;
class StorageStuffData;
class StorageTicketData;

// The current town, without the objects in it, which DataManager holds. Its lists are never null.
class TownData final : public Obj {
public:
    TownData();
    // Takes over the bag's lists. Areas and dwellers without a table row are left out, and an error is logged.
    TownData(int64_t townID, const Orvo::TownBag& townBag, int32_t activeTownRefID);

    int64_t ID = 0;        // also its owner's avatar ID
    int32_t TownRefID = 0; // the current area
    ValueList<Ref<Blueprint::Town>> OpenedTownRefs;
    Value<std::string> Name;
    int16_t MapType = 0;
    int32_t Level = 0; // higher levels give the NPCs more paths to walk on; always 0, because servers don't send it
    int32_t FieldPoint = 0;
    List<int32_t> OpenedSiteIDs = New<List<int32_t>>();
    DateTime TownCreatedAt;
    std::optional<TimeSpan> TimeZone; // nullopt: unknown, because servers don't send it
    Orvo::TownDayNightState TownDayNightState = {};
    Orvo::ChatGroupState ChatGroupState = {};

    // The relation between the player and the town's owner.
    Orvo::AvatarRelation AvatarRelation = {};
    Orvo::FacebookRelation FacebookRelation = {};
    int32_t FavorRef = 0, FavorPoint = 0;

    int32_t DwellerActionCapacity = 0;
    std::vector<Ref<DwellerData>> Dwellers;
    Value<DateTime> DwellerUpdatedAt;
    List<Ref<Orvo::DwellerMission>> DwellerMissions = New<List<Ref<Orvo::DwellerMission>>>();
    List<Ref<Orvo::DwellerOrder>> DwellerOrders = New<List<Ref<Orvo::DwellerOrder>>>();

    Ref<Orvo::RoadShop> RoadShop; // null: the town has none
    Value<DateTime> RoadShopUpdatedAt;
    List<Ref<Orvo::NpcTownRoadShopItem>> NpcRoadShopItems = New<List<Ref<Orvo::NpcTownRoadShopItem>>>();

    Ref<PondFishingData> PondFishing;
    Ref<LemurGameData> LemurGame;

    bool IsNpcTown() const;  // its owner isn't a player
    bool IsMainArea() const; // the current area is the one with the landmarks
    // Changes the current area. If the given area isn't open, chooses the open one with the lowest level requirement.
    void SetTownRefID(int32_t activeTownRefID);
    // Called when the owner has become the player's friend or no longer is. The favour changes only in the first case.
    void ChangeSocialRelation(bool addAction, int32_t favorRef, int32_t favorPoint);

    Ref<DwellerData> FindDweller(int32_t groupID) const; // null: no dweller of this group lives here
    bool HasNewDwellerOrderReward() const;
    bool IsNewDwellerOrderSign(Ref<StorageStuffData> stuffStorage) const; // the storage has what an idle dweller wants
    // Returns true if there are enough tickets to invite a dweller, or to raise the grade of one.
    bool HasEnoughTicketToAddDweller(Ref<StorageTicketData> ticketData) const;

private:
    void OpenAreas(List<int32_t> townRefs);
    void AddDwellers(const Orvo::DwellerInfo& info);
    bool IsBusy(const DwellerData& dweller) const;
};
