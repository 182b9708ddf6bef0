// The shops that the player can enter, and their rooms.
#pragma once
#include "state/town/building_data.h"

class ShopInteriorData final : public InteriorData {
public:
    Ref<Blueprint::Shop> BuildingInteriorRef;

    void Set(int32_t buildingGroupId, int32_t buildingRefId);
};

// The clothes shop or the furniture shop.
class ShopData final : public BuildingData {
public:
    Ref<Blueprint::Shop> ShopRef;
    List<Ref<Orvo::ShopItem>> DpItems; // on display; may be null
    DateTime DpExpireAt;               // when the goods on display change
    Ref<ShopInteriorData> InteriorData;

    Ref<ShopData> Set(
        int32_t shopNo, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
    void SetShopRefID(int32_t buildingRefID); // also sets BGM if the row exists
    void SetInteriorData(Ref<ShopInteriorData> interior) { InteriorData = std::move(interior); }
    Ref<::InteriorData> Interior() const override { return InteriorData; }

    // In the player's own town, this marks the shop as changed if the goods are new to the player or have expired.
    void SetShopDpItems(List<Ref<Orvo::ShopItem>> items, DateTime dpExpireAt);
    void SetShopDpItemState(int32_t slotNo, Orvo::ShopItemState state, Ref<Orvo::AvatarBaseInfo> buyerInfo);

    bool ShopChanged() const { return isShopChanged; }
    void SetShopChanged(bool changed); // false: the player has seen the goods, which is saved on the device
    void SaveExpireTime() const;       // does nothing outside the player's own town

private:
    bool isShopChanged = false;
};

class BeautyShopInteriorData final : public InteriorData {
public:
    Ref<Blueprint::BeautyShop> BuildingInteriorRef;

    void Set(int32_t buildingGroupId, int32_t buildingRefId);
};

class BeautyShopData final : public ConstructedBuildingData<Orvo::BeautyShopState> {
public:
    Ref<Blueprint::BeautyShop> BeautyShopRef;
    Ref<BeautyShopInteriorData> InteriorData;

    Ref<BeautyShopData> Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetBeautyShopRefID(int32_t buildingRefID); // also sets BGM if the row exists
    void SetInteriorData(Ref<BeautyShopInteriorData> interior) { InteriorData = std::move(interior); }
    Ref<::InteriorData> Interior() const override { return InteriorData; }
};

class CraftShopInteriorData final : public InteriorData {
public:
    Ref<Blueprint::CraftShop> BuildingInteriorRef;

    void Set(int32_t buildingGroupId, int32_t buildingRefId);
};

class CraftShopData final : public ConstructedBuildingData<Orvo::CraftShopState> {
public:
    Ref<Blueprint::CraftShop> CraftShopRef;
    Ref<CraftShopInteriorData> InteriorData;

    Ref<CraftShopData> Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetCraftShopRefID(int32_t buildingRefID); // also sets BGM if the row exists
    void SetInteriorData(Ref<CraftShopInteriorData> interior) { InteriorData = std::move(interior); }
    Ref<::InteriorData> Interior() const override { return InteriorData; }
};
