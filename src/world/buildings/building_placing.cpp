// How the house, the stores, the shops and the laboratory are bought and moved.
#include "core/resources/resource_helper.h"
#include "protocol/craft.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/town/building_requests.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "ui/states/placement/placeable_building.h"

namespace {
template<class R> void NameAndPictureOfBuilding(CatalogueCard& card, Ref<R> row, const std::string& icon) {
    card.name = L10N(row)->ExtName;
    card.picture = ResourceHelper::GetBuildingExteriorIconTextureByName(row->BundleNumber, icon);
}

// Nobody buys one: it is in the catalogue only on its way from another area.
class HousePlacing final : public PlaceableBuilding {
public:
    HousePlacing() : PlaceableBuilding({.type = IdentifierType::House}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::House>(card.refId);
        NameAndPictureOfBuilding(card, row, row->Name);
    }
    bool CanPickUp(int64_t) const override {
        return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::HouseEnter);
    }
    void SendMove(int64_t, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendHouseMove(spot.pos, spot.dir, next);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        return New<HouseData>()->Set(/*buildingId=*/0, refId, townRefID, spot.pos, spot.dir);
    }
};

// Likewise.
class WareHousePlacing final : public PlaceableBuilding {
public:
    WareHousePlacing() : PlaceableBuilding({.type = IdentifierType::WareHouse}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::WareHouse>(card.refId);
        NameAndPictureOfBuilding(card, row, row->Exterior);
    }
    void SendMove(int64_t no, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendWareHouseMove(int(no), spot.pos, spot.dir, next);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        return New<WareHouseData>()->Set(/*buildingId=*/0, refId, townRefID, spot.pos, spot.dir);
    }
};

// Every town has its shops from the start, and they stay in their area.
class ShopPlacing final : public PlaceableBuilding {
public:
    ShopPlacing() : PlaceableBuilding({.type = IdentifierType::Shop, .travels = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Shop>(card.refId);
        NameAndPictureOfBuilding(card, row, row->Exterior);
    }
    bool CanPickUp(int64_t no) const override {
        auto shop = As<ShopData>(At(DataManager::Instance().Buildings, InstanceID{traits.type, no}));
        return shop && !shop->ShopRef->Dummy;
    }
    void SendMove(int64_t no, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendShopMove(int(no), spot.pos, spot.dir, next);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        return New<ShopData>()->Set(/*shopNo=*/0, refId, townRefID, spot.pos, spot.dir);
    }
};

// Likewise.
class BeautyShopPlacing final : public PlaceableBuilding {
public:
    BeautyShopPlacing() : PlaceableBuilding({.type = IdentifierType::BeautyShop, .travels = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::BeautyShop>(card.refId);
        NameAndPictureOfBuilding(card, row, row->Exterior);
    }
    bool CanPickUp(int64_t) const override {
        auto shop = DataManager::Instance().GetBuilding<BeautyShopData>();
        return shop && !shop->BeautyShopRef->Dummy;
    }
    void SendMove(int64_t, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendBeautyShopMove(spot.pos, spot.dir, next);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        auto shop = New<BeautyShopData>()->Set(/*buildingGroupRef=*/0, refId, townRefID, spot.pos, spot.dir);
        shop->SetBuildingState(DateTime(), Orvo::BeautyShopState::Normal);
        return shop;
    }
};

class LaboratoryPlacing final : public PlaceableBuilding {
public:
    LaboratoryPlacing() : PlaceableBuilding({.type = IdentifierType::Laboratory, .tab = CatalogueTab::Building}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Laboratory>(card.refId);
        NameAndPictureOfBuilding(card, row, row->Exterior);
        card.SetLevelPrice(row->LevLimit, {.coin = row->Price});
        card.SetFPLimit(row->FieldPointLimit);
    }
    bool SendAdd(int32_t refId, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendLaboratoryAdd(refId, spot.pos, spot.dir, next);
        return true;
    }
    void SendMove(int64_t, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendLaboratoryMove(spot.pos, spot.dir, next);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        auto laboratory = New<LaboratoryData>()->Set(/*buildingGroupId=*/0, refId, townRefID, spot.pos, spot.dir);
        laboratory->SetBuildingState(DateTime(), Orvo::LaboratoryState::Normal);
        return laboratory;
    }
};
}
PLACEABLE_KIND(HousePlacing)
PLACEABLE_KIND(WareHousePlacing)
PLACEABLE_KIND(ShopPlacing)
PLACEABLE_KIND(BeautyShopPlacing)
PLACEABLE_KIND(LaboratoryPlacing)
