/*
 * Turns a town bag into the state of the current town and answers questions about its areas,
 * dwellers and orders. The constructor opens the areas first, then picks the current one among
 * them, then adds the dwellers. The later checks combine those dwellers with the order list, the
 * server's clock and the player's storage. They rely on null lists having been replaced by empty
 * ones on arrival.
 */
#include "state/town/town_data.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "foundation/flags.h"
#include "protocol/dweller.h"
#include "protocol/list_search.h"
#include "protocol/login.h"
#include "protocol/road_shop.h"
#include "protocol/town.h"
#include "state/avatar/storage_data.h"
#include "state/games/lemur_game_data.h"
#include "state/games/pond_fishing_data.h"
#include "state/tables/expected_row.h"
#include "state/town/dweller_data.h"
#include <algorithm>

TownData::TownData() : PondFishing(New<PondFishingData>(nullptr)), LemurGame(New<LemurGameData>()) {}

TownData::TownData(int64_t townID, const Orvo::TownBag& townBag, int32_t activeTownRefID)
    : ID(townID), Name(townBag.TownName), FieldPoint(townBag.FieldPoint), OpenedSiteIDs(OrEmpty(townBag.SiteList)),
      TownCreatedAt(townBag.TownCreatedAt), TownDayNightState(townBag.DayNightState),
      ChatGroupState(townBag.ChatGroupState), AvatarRelation(townBag.AvatarRelation),
      FacebookRelation(townBag.FacebookRelation), DwellerMissions(OrEmpty(townBag.DwellerMissionList)),
      DwellerOrders(OrEmpty(townBag.DwellerOrderList)), RoadShop(townBag.RoadShop),
      RoadShopUpdatedAt(LocalClock::Now()), NpcRoadShopItems(OrEmpty(townBag.NpcTownRoadShopItemList)),
      PondFishing(New<PondFishingData>(townBag.PondFishingContest)), LemurGame(New<LemurGameData>()) {
    // This has to come before SetTownRefID, which searches the areas opened here.
    OpenAreas(townBag.TownRefList);
    SetTownRefID(activeTownRefID);
    if (townBag.DwellerInfo) AddDwellers(*townBag.DwellerInfo);
    // The road shop object is shared with the bag, not copied, so this replaces the list in the
    // bag's shop too.
    if (RoadShop) RoadShop->RoadShopItemList = OrEmpty(RoadShop->RoadShopItemList);
}

void TownData::OpenAreas(List<int32_t> townRefs) {
    for (int32_t id : OrEmpty(townRefs))
        if (auto area = ExpectedRow<Blueprint::Town>(id, "TownRef is null: ")) OpenedTownRefs.Add(area);
    auto firstArea = Row<Blueprint::Town>(GameConfig::Contents::TownRefID_Default);
    // The default area is opened if the bag names none, or if none of those it names has a row.
    if (OpenedTownRefs.size() == 0 && firstArea) OpenedTownRefs.Add(firstArea);
}

void TownData::AddDwellers(const Orvo::DwellerInfo& info) {
    DwellerActionCapacity = info.DwellerActionCapacity;
    for (auto& dweller : OrEmpty(info.DwellerList))
        if (ExpectedRow<Blueprint::Dweller>(dweller->DwellerRef, "DwellerRef is null: "))
            Dwellers.push_back(New<DwellerData>(dweller));
}

bool TownData::IsNpcTown() const { return ID == GameConfig::Contents::NpcTownID; }

bool TownData::IsMainArea() const { return TownRefID == GameConfig::Contents::TownRefID_Default; }

void TownData::SetTownRefID(int32_t activeTownRefID) {
    auto area = std::ranges::find(OpenedTownRefs, activeTownRefID, [](auto& row) { return row->ID; });
    // With areas open at level limits 1 and 20, an ID that isn't open selects the one with limit
    // 1. If no area is open at all, the search returns the end and the default ID is used.
    if (area == OpenedTownRefs.end())
        area = std::ranges::min_element(OpenedTownRefs, {}, [](auto& row) { return row->LevLimit; });
    TownRefID = area == OpenedTownRefs.end() ? GameConfig::Contents::TownRefID_Default : (*area)->ID;
}

void TownData::ChangeSocialRelation(bool addAction, int32_t favorRef, int32_t favorPoint) {
    AvatarRelation = WithFlag(AvatarRelation, Orvo::AvatarRelation::Friend, addAction);
    if (!addAction) return;
    FavorRef = favorRef;
    FavorPoint = favorPoint;
}

Ref<DwellerData> TownData::FindDweller(int32_t groupID) const {
    for (auto& dweller : Dwellers)
        if (dweller->GroupID == groupID) return dweller;
    return nullptr;
}

bool TownData::HasNewDwellerOrderReward() const {
    return std::ranges::any_of(DwellerOrders, [](auto& order) { return order->RewardAt < ServerClock->Now(); });
}

// A dweller is busy while an action is running or while the reward of its group's order still lies
// in the future. Once that time has passed, the order no longer holds the dweller back, and
// HasNewDwellerOrderReward reports it instead.
bool TownData::IsBusy(const DwellerData& dweller) const {
    if (dweller.ActionState == Orvo::DwellerActionState::Running) return true;
    auto order = FindBy(DwellerOrders, &Orvo::DwellerOrder::DwellerGroupRef, dweller.GroupID);
    return order && order->RewardAt > ServerClock->Now();
}

bool TownData::IsNewDwellerOrderSign(Ref<StorageStuffData> stuffStorage) const {
    for (auto& dweller : Dwellers) {
        if (IsBusy(*dweller)) continue;
        // A wanted item counts only if it also has a row in the order table. One piece in storage
        // is enough.
        for (int32_t stuffID : OrEmpty(dweller->DwellerRef->DwellerOrderStuff))
            if (Row<Blueprint::DwellerOrder>(stuffID) && stuffStorage->HasItem(stuffID, 1)) return true;
    }
    return false;
}

bool TownData::HasEnoughTicketToAddDweller(Ref<StorageTicketData> ticketData) const {
    for (auto [id, row] : Table<Blueprint::Dweller>()) {
        auto dweller = FindDweller(row->GroupID);
        // If nobody of the group lives here, a row of any grade will do. Otherwise only the next
        // grade counts: for a dweller of grade 2, that is the group's row of grade 3. Holding
        // exactly the required number of tickets is enough.
        bool isWithinReach = !dweller || int(row->Grade) == int(dweller->DwellerRef->Grade) + 1;
        if (isWithinReach && row->TicketAmount <= ticketData->GetCount(row->TicketID)) return true;
    }
    return false;
}
