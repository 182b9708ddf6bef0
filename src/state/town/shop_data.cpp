/*
 * Links each shop building and its room to their IDs, table row and music, and tracks whether a
 * shop's goods are new to the player. Each building's Set gives the base class its IDs and
 * position, then calls a setter that fills in the row. For the goods, the expiry time acts as the
 * version: the one last seen is saved on the device under the shop row's ID and compared with the
 * one that arrives. The row must therefore be set before goods are handed over in the player's own
 * town.
 */
#include "state/town/shop_data.h"
#include "core/game/server_clock.h"
#include "protocol/craft.h"
#include "protocol/list_search.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

void ShopInteriorData::Set(int32_t buildingGroupId, int32_t buildingRefId) {
    InteriorData::Set({IdentifierType::Shop, buildingGroupId}, {IdentifierType::ShopInterior, buildingRefId});
    BuildingInteriorRef = Row<Blueprint::Shop>(buildingRefId);
}

Ref<ShopData> ShopData::Set(
    int32_t shopNo, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set(
        {IdentifierType::Shop, shopNo}, {IdentifierType::ShopInterior, buildingRefID}, townRefID, pos, direction);
    SetShopRefID(buildingRefID);
    return this;
}

// Can also be called without Set, to move the building to another row: the interior ID, row and
// music change together. If the row is missing, ShopRef becomes null and the previous music stays.
void ShopData::SetShopRefID(int32_t buildingRefID) {
    SetInteriorId(buildingRefID);
    ShopRef = Row<Blueprint::Shop>(buildingRefID);
    if (ShopRef) BGM = ShopRef->BGM;
}

// Integer division drops the fraction, so 10.2 s and 10.9 s both give 10 and count as the same
// time.
static int64_t WholeSeconds(DateTime time) { return time.ticks / Seconds(1).ticks; }

void ShopData::SetShopDpItems(List<Ref<Orvo::ShopItem>> items, DateTime dpExpireAt) {
    DpItems = items;
    DpExpireAt = dpExpireAt;
    auto& data = DataManager::Instance();
    // A default time means that no expiry is known, so there is nothing to compare and the mark
    // stays as it was.
    if (!data.IsInMyTown() || dpExpireAt == DateTime()) return;
    DateTime seen = data.Local->GetShopUpdateTime(std::to_string(ShopRef->ID));
    // This only ever raises the mark; SetShopChanged(false) is what clears it. If 10:00:00 is
    // saved and the goods expire at 10:00:00.4, they are not new at 09:00, but from 10:00:00.4 on
    // they count as expired and raise it.
    if (WholeSeconds(seen) != WholeSeconds(dpExpireAt) || dpExpireAt <= ServerClock->Now()) isShopChanged = true;
}

void ShopData::SetShopDpItemState(int32_t slotNo, Orvo::ShopItemState state, Ref<Orvo::AvatarBaseInfo> buyerInfo) {
    // A null list is treated as empty. The loop doesn't stop at the first match, so every item
    // with this slot number is updated.
    for (auto& item : OrEmpty(DpItems)) {
        if (item->SlotNo != slotNo) continue;
        item->State = state;
        item->BuyerInfo = buyerInfo;
    }
}

void ShopData::SetShopChanged(bool changed) {
    isShopChanged = changed;
    // Saving the expiry time keeps the same goods from raising the mark again before they expire.
    if (!changed) SaveExpireTime();
}

void ShopData::SaveExpireTime() const {
    auto& data = DataManager::Instance();
    if (data.IsInMyTown()) data.Local->SetShopUpdateTime(std::to_string(ShopRef->ID), DpExpireAt);
}

void BeautyShopInteriorData::Set(int32_t buildingGroupId, int32_t buildingRefId) {
    InteriorData::Set(
        {IdentifierType::BeautyShop, buildingGroupId}, {IdentifierType::BeautyShopInterior, buildingRefId});
    BuildingInteriorRef = Row<Blueprint::BeautyShop>(buildingRefId);
}

Ref<BeautyShopData> BeautyShopData::Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID,
    Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set({IdentifierType::BeautyShop, buildingGroupRef},
        {IdentifierType::BeautyShopInterior, buildingRefID}, townRefID, pos, direction);
    SetBeautyShopRefID(buildingRefID);
    return this;
}

void BeautyShopData::SetBeautyShopRefID(int32_t buildingRefID) {
    SetInteriorId(buildingRefID);
    BeautyShopRef = Row<Blueprint::BeautyShop>(buildingRefID);
    if (BeautyShopRef) BGM = BeautyShopRef->BGM;
}

void CraftShopInteriorData::Set(int32_t buildingGroupId, int32_t buildingRefId) {
    InteriorData::Set({IdentifierType::CraftShop, buildingGroupId}, {IdentifierType::CraftShopInterior, buildingRefId});
    BuildingInteriorRef = Row<Blueprint::CraftShop>(buildingRefId);
}

Ref<CraftShopData> CraftShopData::Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID,
    Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set({IdentifierType::CraftShop, buildingGroupRef}, {IdentifierType::CraftShopInterior, buildingRefID},
        townRefID, pos, direction);
    SetCraftShopRefID(buildingRefID);
    return this;
}

void CraftShopData::SetCraftShopRefID(int32_t buildingRefID) {
    SetInteriorId(buildingRefID);
    CraftShopRef = Row<Blueprint::CraftShop>(buildingRefID);
    if (CraftShopRef) BGM = CraftShopRef->BGM;
}
