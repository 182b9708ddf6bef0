// How factories are bought, placed, moved and removed.
#include "core/resources/resource_helper.h"
#include "protocol/factory.h"
#include "requests/production/factory_requests.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/production/factories/factory_manager.h"

namespace {
// Supplies what the shared placing code needs to know about factories. A new factory is requested
// by its kind, refId, while moving and removing name one existing factory by its number.
class FactoryPlacing final : public PlaceableThing<FactoryManager> {
public:
    FactoryPlacing() : PlaceableThing({.type = IdentifierType::Factory, .tab = CatalogueTab::Factory}) {}

    bool IsListed(int32_t refId) const override { return IsRevealed(Row<Blueprint::Factory>(refId)->LevLimit1); }

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Factory>(card.refId);
        card.name = L10N(row)->ExtName;
        // A kind without a skin leaves the card's picture unset.
        if (auto skin = FactoryData::SkinOfKind(card.refId))
            card.picture = ResourceHelper::GetFactoryIconTextureByName(skin->BundleNumber, skin->Name);
        // Has to come before the checks below, which ask the card for its level lock and its
        // price.
        card.SetLevelPriceOPenType(BlueprintStorage::GetFactoryOpenValue(card.refId));
        std::array pointLimits{row->FieldPointLimit1, row->FieldPointLimit2, row->FieldPointLimit3};
        // The limit depends on how many of this kind are already placed: with one in the field,
        // index 1 selects FieldPointLimit2. From the third one on, no limit is set.
        if (!card.IsLockedByLevel() && card.inFieldCount < std::ssize(pointLimits))
            card.SetFPLimit(pointLimits[size_t(card.inFieldCount)]);
        if (card.Price().crystal > 0) card.isNew = false; // no "new" badge for another factory that costs crystals
    }

    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return NetworkHelper::SendFactoryAdd(refId, spot.pos, spot.dir);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendFactoryMove(no, spot.pos, spot.dir);
    }
    void OnEditMode(bool on) const override { FactoryManager::Instance().ShowCompleteWidget(!on); }

    std::string RemovalTextPrefix() const override { return "RemoveProp_Factory"; }
    void SendRemove(int64_t no, int32_t refId) const override { NetworkHelper::SendFactoryRemove(no, refId); }

private:
    // Builds data for a preview, with 0 as its factory ID. The skin is looked up after Set has
    // stored the kind, and it must be there before a FactoryController is made from the data,
    // because the constructor reads ActiveSkinRef.
    Ref<FactoryData> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto factory = New<FactoryData>();
        factory->Set(/*factoryID=*/0, refId, townRefID);
        factory->SetState(Orvo::FactoryState::Normal, DateTime());
        factory->FindActiveSkin();
        return factory;
    }
};
}
PLACEABLE_KIND(FactoryPlacing)
