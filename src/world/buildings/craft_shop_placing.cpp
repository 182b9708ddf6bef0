// How the craft shop is bought and moved.
#include "core/resources/resource_helper.h"
#include "protocol/craft.h"
#include "protocol/lookup.h"
#include "requests/shops/craft_shop_requests.h"
#include "state/town/shop_data.h"
#include "ui/states/placement/placeable_building.h"

namespace {
// Supplies the craft shop's catalogue card, its preview and its server requests. It has no state
// of its own: each call works from the card, ref ID or spot passed in.
class CraftShopPlacing final : public PlaceableBuilding {
public:
    CraftShopPlacing() : PlaceableBuilding({.type = IdentifierType::CraftShop, .tab = CatalogueTab::Building}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::CraftShop>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetBuildingExteriorIconTextureByName(row->BundleNumber, row->Exterior);
        card.SetLevelPrice(row->LevLimit, {.heart = row->PriceHeart});
        card.SetFPLimit(row->FieldPointLimit);
    }
    // Sends only the blueprint's ID and the chosen spot. The preview model isn't part of the
    // request.
    bool SendAdd(int32_t refId, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendCraftShopAdd(refId, spot.pos, spot.dir, next);
        return true;
    }
    // The first parameter, the building's number, is unused: the request for a move carries just
    // the new position and direction.
    void SendMove(int64_t, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendCraftShopMove(spot.pos, spot.dir, next);
    }

private:
    // The group ref is 0 because this model stands for no building in the town. The Normal state
    // has no end time, so it gets a default DateTime.
    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        auto shop = New<CraftShopData>()->Set(/*buildingGroupRef=*/0, refId, townRefID, spot.pos, spot.dir);
        shop->SetBuildingState(DateTime(), Orvo::CraftShopState::Normal);
        return shop;
    }
};
}
PLACEABLE_KIND(CraftShopPlacing)
