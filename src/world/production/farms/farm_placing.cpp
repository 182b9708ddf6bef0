/*
 * Connects farm plots to the placement mode: it fills their catalogue cards, sends the requests to
 * add, move or remove them, and supplies the data for a preview. The placement code calls these
 * methods through the registered kind, so nothing here changes the placed plots directly.
 */
#include "core/resources/resource_helper.h"
#include "protocol/farm.h"
#include "requests/production/farm_requests.h"
#include "state/production/farm_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/production/farms/farm_manager.h"

namespace {
class FarmPlacing final : public PlaceableThing<FarmManager> {
public:
    // Since plots don't turn, the requests below send only spot.pos and leave out spot.dir.
    FarmPlacing()
        : PlaceableThing({.type = IdentifierType::Farm,
              .tab = CatalogueTab::FarmTree,
              .turns = false,
              .comesInSeries = true,
              .hasDropSound = false,
              .canChangeArea = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Farm>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetPropIconTextureByName(/*bundleNumber=*/-1, row->Exterior);
        card.SetLevelPrice(/*levelLimit=*/1, {.coin = row->Price});
    }
    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return NetworkHelper::SendFarmAdd(refId, spot.pos);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendFarmMove(int(no), spot.pos);
    }
    std::string RemovalTextPrefix() const override { return "RemoveProp_Farm"; }
    // The second argument isn't needed, because the plot's number is enough to identify it.
    void SendRemove(int64_t no, int32_t) const override { NetworkHelper::SendFarmRemove(int(no)); }

private:
    Ref<FarmData> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto plot = New<FarmData>();
        // The preview is a new FarmData with the number 0, apart from the plots in the registry.
        plot->Set(/*farmID=*/0, refId, townRefID);
        return plot;
    }
};
}
PLACEABLE_KIND(FarmPlacing)
