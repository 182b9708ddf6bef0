// How the town's buildings are bought and moved.
#include "core/resources/resource_helper.h"
#include "protocol/craft.h"
#include "protocol/fish.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/town/aquarium_requests.h"
#include "requests/town/building_requests.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "ui/states/placement/placeable_building.h"

namespace {
// The caller chooses the icon's name, because the house uses its Name column and the other
// buildings use Exterior. The row is dereferenced, so it must not be null.
template<class R> void SetNameAndPicture(CatalogueCard& card, Ref<R> row, const std::string& icon) {
    card.name = L10N(row)->ExtName;
    card.picture = ResourceHelper::GetBuildingExteriorIconTextureByName(row->BundleNumber, icon);
}

// The house can't be bought. It is in the catalogue only while it is being moved from another area.
class HousePlacing final : public PlaceableBuilding {
public:
    HousePlacing() : PlaceableBuilding({.type = IdentifierType::House, .hasDropSound = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::House>(card.refId);
        SetNameAndPicture(card, row, row->Name);
    }
    // Depends only on the player's permit level, so the building's number is ignored.
    bool CanPickUp(int64_t) const override {
        return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::HouseEnter);
    }
    // The request carries no building number, unlike those for shops and stores, which have to say
    // which one is moved.
    Ref<NetMessageContext> SendMove(int64_t, PlaceSpot spot) const override {
        return NetworkHelper::SendHouseMove(spot.pos, spot.dir);
    }

private:
    // The number 0 is the one that BuildingManager uses for its placeholder, so the preview can't
    // be mistaken for a building that has been placed. The other placings pass 0 for the same
    // reason.
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        return New<HouseData>()->Set(/*buildingId=*/0, refId, townRefID, spot.pos, spot.dir);
    }
};

// The barn and the silo can't be bought. They are in the catalogue only while they are being moved from another area.
class WareHousePlacing final : public PlaceableBuilding {
public:
    WareHousePlacing() : PlaceableBuilding({.type = IdentifierType::WareHouse, .hasDropSound = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::WareHouse>(card.refId);
        SetNameAndPicture(card, row, row->Exterior);
    }
    // The barn and the silo share this type, so the number has to be sent. It is narrowed from 64
    // bits to int and must fit.
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendWareHouseMove(int(no), spot.pos, spot.dir);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        return New<WareHouseData>()->Set(/*buildingId=*/0, refId, townRefID, spot.pos, spot.dir);
    }
};

// Every town has its shops from the start. They can't be moved to another area.
class ShopPlacing final : public PlaceableBuilding {
public:
    // With canChangeArea false, there is no move between areas to offer, in contrast to the house
    // and the stores.
    ShopPlacing() : PlaceableBuilding({.type = IdentifierType::Shop, .canChangeArea = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Shop>(card.refId);
        SetNameAndPicture(card, row, row->Exterior);
    }
    bool CanPickUp(int64_t no) const override {
        // The number alone isn't unique across kinds, so the ID is built with this kind's type. An
        // unknown number gives null, and the shop can't be picked up.
        auto shop = As<ShopData>(At(DataManager::Instance().Buildings, InstanceID{traits.type, no}));
        // A shop whose row is marked as Dummy stays where it is.
        return shop && !shop->ShopRef->Dummy;
    }
    // A town has several shops, so the number goes along, narrowed to int.
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendShopMove(int(no), spot.pos, spot.dir);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        return New<ShopData>()->Set(/*shopNo=*/0, refId, townRefID, spot.pos, spot.dir);
    }
};

// Like the shops, the beauty shop can't be moved to another area.
class BeautyShopPlacing final : public PlaceableBuilding {
public:
    BeautyShopPlacing() : PlaceableBuilding({.type = IdentifierType::BeautyShop, .canChangeArea = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::BeautyShop>(card.refId);
        SetNameAndPicture(card, row, row->Exterior);
    }
    bool CanPickUp(int64_t) const override {
        // Looked up by its data class instead of a number, so the parameter isn't needed. Null
        // means that there is no beauty shop to pick up.
        auto shop = DataManager::Instance().GetBuilding<BeautyShopData>();
        return shop && !shop->BeautyShopRef->Dummy;
    }
    Ref<NetMessageContext> SendMove(int64_t, PlaceSpot spot) const override {
        return NetworkHelper::SendBeautyShopMove(spot.pos, spot.dir);
    }

private:
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        auto shop = New<BeautyShopData>()->Set(/*buildingGroupRef=*/0, refId, townRefID, spot.pos, spot.dir);
        // Set takes no state, so the preview gets one here: Normal, with a default time because
        // nothing is in progress.
        shop->SetBuildingState(DateTime(), Orvo::BeautyShopState::Normal);
        return shop;
    }
};

// Base of the buildings that the player can buy. Each of them can only be bought once.
template<class Data, class Row, auto sendAdd, auto sendMove> class BoughtBuildingPlacing : public PlaceableBuilding {
public:
    // The two requests are template arguments, so a derived class only names its functions and
    // writes just Describe itself. Both functions must take the position and direction last, and
    // sendAdd the row's ID before them.
    explicit BoughtBuildingPlacing(IdentifierType type)
        : PlaceableBuilding({.type = type, .tab = CatalogueTab::Building}) {}

    // The new building has no number yet, so the request names the table row instead.
    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return sendAdd(refId, spot.pos, spot.dir);
    }
    // The number is ignored, because the player can own only one building of this kind.
    Ref<NetMessageContext> SendMove(int64_t, PlaceSpot spot) const override { return sendMove(spot.pos, spot.dir); }

protected:
    // Takes the price as a parameter because its currency differs: the aquarium and the laboratory
    // cost coins, the craft shop hearts. The level and field point limits have the same columns in
    // all three tables.
    static void DescribeForSale(CatalogueCard& card, Ref<Row> row, PlacePrice price) {
        SetNameAndPicture(card, row, row->Exterior);
        // With a count of 1, the card keeps only its name and picture. With 0, it also gets the
        // price and both limits.
        if (card.inFieldCount > 0) return; // the player can't buy a second one
        card.SetLevelPrice(row->LevLimit, price);
        card.SetFPLimit(row->FieldPointLimit);
    }

private:
    // Builds the preview for all three kinds. Data must therefore offer Set with these five
    // arguments, SetBuildingState and a BuildingState field.
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        auto workshop = New<Data>()->Set(/*buildingGroupRef=*/0, refId, townRefID, spot.pos, spot.dir);
        // Each data class may have its own state enum, so the type is taken from the field. Each
        // of these enums needs a value called Normal.
        workshop->SetBuildingState(DateTime(), decltype(workshop->BuildingState)::Normal);
        return workshop;
    }
};

// The catalogue identifies the aquarium by its group, which is the id of its first grade.
class AquariumPlacing final : public BoughtBuildingPlacing<AquariumData, Blueprint::Aquarium,
                                  NetworkHelper::SendAquariumAdd, NetworkHelper::SendAquariumMove> {
public:
    AquariumPlacing() : BoughtBuildingPlacing(IdentifierType::Aquarium) {}

    // The card's refId is used directly as a row ID. This works because the group's number is also
    // the ID of the first grade, so the card shows that grade's price and limits.
    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Aquarium>(card.refId);
        DescribeForSale(card, row, {.coin = row->Price});
    }
};

class LaboratoryPlacing final : public BoughtBuildingPlacing<LaboratoryData, Blueprint::Laboratory,
                                    NetworkHelper::SendLaboratoryAdd, NetworkHelper::SendLaboratoryMove> {
public:
    LaboratoryPlacing() : BoughtBuildingPlacing(IdentifierType::Laboratory) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Laboratory>(card.refId);
        // Only coin is named, so the other fields of PlacePrice keep their defaults.
        DescribeForSale(card, row, {.coin = row->Price});
    }
};

class CraftShopPlacing final : public BoughtBuildingPlacing<CraftShopData, Blueprint::CraftShop,
                                   NetworkHelper::SendCraftShopAdd, NetworkHelper::SendCraftShopMove> {
public:
    CraftShopPlacing() : BoughtBuildingPlacing(IdentifierType::CraftShop) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::CraftShop>(card.refId);
        // The price comes from PriceHeart and goes into the heart field. Putting it into coin
        // would show the wrong currency.
        DescribeForSale(card, row, {.heart = row->PriceHeart});
    }
};
}
// These lines have to stay in this file, because the classes are in an unnamed namespace and can't
// be named from another one. A new kind of building needs its own line here as well as its class.
PLACEABLE_KIND(HousePlacing)
PLACEABLE_KIND(WareHousePlacing)
PLACEABLE_KIND(ShopPlacing)
PLACEABLE_KIND(BeautyShopPlacing)
PLACEABLE_KIND(AquariumPlacing)
PLACEABLE_KIND(LaboratoryPlacing)
PLACEABLE_KIND(CraftShopPlacing)
