/*
 * Lets the player buy and move fruit trees, from the card in the catalogue to the requests. Trees
 * don't turn, so the requests take the position from the spot and leave out its direction. The
 * preview is built from data made up here, without a number from the server.
 */
#include "core/resources/resource_helper.h"
#include "protocol/farm.h"
#include "requests/production/tree_requests.h"
#include "state/production/tree_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/production/trees/tree_manager.h"

namespace {
class TreePlacing final : public PlaceableThing<TreeManager> {
public:
    TreePlacing()
        : PlaceableThing({.type = IdentifierType::Tree,
              .tab = CatalogueTab::FarmTree,
              .turns = false,
              .hasDropSound = false,
              .canChangeArea = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Tree>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetPropIconTextureByName(row->BundleNumber, row->Name);
        card.SetLevelPrice(row->LevLimit, {.coin = row->Price, .crystal = row->Crystal});
        // A tree that costs crystals isn't marked as new, whatever the card said before.
        if (row->Crystal != 0) card.isNew = false;
    }
    bool IsListed(int32_t refId) const override { return IsRevealed(Row<Blueprint::Tree>(refId)->LevLimit); }
    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return NetworkHelper::SendTreeAdd(refId, spot.pos);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendTreeMove(int(no), spot.pos);
    }

private:
    Ref<TreeData> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto tree = New<TreeData>();
        tree->Set(/*treeNo=*/0, refId, townRefID);
        // The latest possible time keeps the fruit from being due, so the preview shows a tree
        // without fruit.
        tree->FruitAt = DateTime{DateTime::LastTick};
        return tree;
    }
};
}
PLACEABLE_KIND(TreePlacing)
