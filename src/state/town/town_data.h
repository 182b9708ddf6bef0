#pragma once
#include "engine/rx/value.h"
#include "engine/rx/value_list.h"
#include "protocol/names.h"
#include <vector>

class DwellerData;
class LemurGameData;
class PondFishingData;
class StorageStuffData;
class StorageTicketData;

// The town on screen, without the things that stand in it: DataManager has those. Its lists are never absent.
class TownData final : public Obj {
public:
    TownData();
    // Takes over the bag's lists. Areas and dwellers that the tables lack are left out, with an error in the log.
    TownData(int64_t townID, const Orvo::TownBag& townBag, int32_t activeTownRefID);

    int64_t ID = 0;        // of its owner
    int32_t TownRefID = 0; // the area on screen
    ValueList<Ref<Blueprint::Town>> OpenedTownRefs;
    Value<std::string> Name;
    int16_t MapType = 0;
    int32_t Level = 0; // of the NPCs' paths
    int32_t FieldPoint = 0;
    List<int32_t> OpenedSiteIDs = New<List<int32_t>>();
    DateTime TownCreatedAt;
    TimeSpan TimeZone;
    Orvo::TownDayNightState TownDayNightState = {};
    Orvo::ChatGroupState ChatGroupState = {};

    // Between the player and the town's owner.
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

    bool IsNpcTown() const;                     // its owner is no player
    bool IsMainArea() const;                    // the one on screen has the landmarks
    void SetTownRefID(int32_t activeTownRefID); // one that isn't open: the first that a player reaches
    // The owner has become the player's friend, or is no longer. The favour is taken only in the first case.
    void ChangeSocialRelation(bool addAction, int32_t favorRef, int32_t favorPoint);

    Ref<DwellerData> FindDweller(int32_t groupID) const; // null: none of that group lives here
    bool HasNewDwellerOrderReward() const;
    bool IsNewDwellerOrderSign(Ref<StorageStuffData> stuffStorage) const;      // an idle dweller wants what is in store
    bool HasEnoughTicketToAddDweller(Ref<StorageTicketData> ticketData) const; // or to raise one by a grade

private:
    void OpenAreas(List<int32_t> townRefs);
    void SettleDwellers(const Orvo::DwellerInfo& info);
    bool IsBusy(const DwellerData& dweller) const;
};
