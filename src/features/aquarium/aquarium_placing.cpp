/*
 * Lets the player buy, preview and move an aquarium through the placement UI. Catalogue ids may
 * name a group instead of a row, so methods that take a `refId` resolve it with RowOf before they
 * read prices and limits or send a request. The preview is a local model, and only SendAdd and
 * SendMove contact the server.
 */
#include "core/resources/resource_helper.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "requests/town/aquarium_requests.h"
#include "state/town/aquarium_data.h"
#include "ui/states/placement/placeable_building.h"

// The catalogue knows it by its group, and sells the first grade.
class PlaceableAquarium final : public PlaceableBuilding {
public:
    PlaceableAquarium() : PlaceableBuilding({.type = IdentifierType::Aquarium, .tab = CatalogueTab::Building}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = RowOf(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetBuildingExteriorIconTextureByName(row->BundleNumber, row->Exterior);
        card.SetLevelPrice(row->LevLimit, {.coin = row->Price});
        card.SetFPLimit(row->FieldPointLimit);
    }
    bool IsListed(int32_t refId) const override { return IsInSight(RowOf(refId)->LevLimit); }

    bool SendAdd(int32_t refId, PlaceSpot spot, Next next) const override {
        // Sends the ID of the resolved row, because `refId` may be a group.
        NetworkHelper::SendAquariumAdd(RowOf(refId)->ID, spot.pos, spot.dir, next);
        return true;
    }
    // The building's number is ignored, since the request identifies the aquarium without one.
    void SendMove(int64_t, PlaceSpot spot, Next next) const override {
        NetworkHelper::SendAquariumMove(spot.pos, spot.dir, next);
    }

private:
    // A row ID takes precedence; the search by group runs only if no row has that ID.
    static Ref<Blueprint::Aquarium> RowOf(int32_t refId) { // a row, or a group
        auto row = Row<Blueprint::Aquarium>(refId);
        return row ? row : FindRow<Blueprint::Aquarium>([=](auto& grade) { return grade.GroupID == refId; });
    }

    Ref<BuildingData> NewPreviewModel(int32_t refId, int32_t townRefID, PlaceSpot spot) const override {
        auto model = New<AquariumData>()->Set(/*buildingGroupRef=*/0, RowOf(refId)->ID, townRefID, spot.pos, spot.dir);
        model->BuildingState = Orvo::AquariumState::Normal;
        return model;
    }
};
PLACEABLE_KIND(PlaceableAquarium)
