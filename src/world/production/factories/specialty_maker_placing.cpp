// How specialty makers are placed from storage, moved and stored.
#include "core/resources/resource_helper.h"
#include "protocol/lookup.h"
#include "protocol/specialty.h"
#include "requests/production/specialty_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/production/factories/specialty_maker_manager.h"

namespace {
// Connects specialty makers to the placement mode. They come from the player's storage and go back
// there, so the stored count limits placing, and a maker that is in use can't be stored.
class SpecialtyMakerPlacing final : public PlaceableThing<SpecialtyMakerManager> {
public:
    SpecialtyMakerPlacing() : PlaceableThing({.type = IdentifierType::SpecialtyMaker}) {}

    int32_t StoredCount(int32_t refId) const override {
        return DataManager::Instance().MyAvatar->Specialty->GetCount(refId);
    }
    CatalogueCategory Category(int32_t /*refId*/) const override { return CatalogueCategory::Specialty; }

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Specialty>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetSpecialtyTextureById(row->ID);
        card.storedLevel = row->Level;
        card.isNew = false;
    }

    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        // Without a stored maker, no request is sent and the result is null instead of a message
        // context.
        if (StoredCount(refId) < 1) return nullptr;
        return NetworkHelper::SendSpecialtyMakerAdd(refId, spot.pos, spot.dir);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendSpecialtyMakerMove(int(no), spot.pos, spot.dir);
    }
    // The flag is inverted: entering edit mode (on = true) hides the bubbles, and leaving it shows
    // them again.
    void OnEditMode(bool on) const override { SpecialtyMakerManager::Instance().ShowCompleteWidget(!on); }

    // Accepts every maker. The obstacles are left to WhyNotStore, which can name the reason.
    bool CanStore(int64_t /*no*/) const override { return true; }
    // Returns the key of a message, or an empty string if nothing prevents storing. `no` must
    // belong to an existing maker, because the result of the lookup is used without a test.
    std::string WhyNotStore(int64_t no) const override {
        auto maker = At(DataManager::Instance().SpecialtyMakers, no);
        // The helper is tested first, so a maker with both a helper and a product reports the
        // helper. An offer that isn't accepted yet also counts.
        if (maker->HanderId() != 0) return "Specialty_Alert_Cannot_Store";
        return maker->HasProduct() ? "Specialty_Alert_Collect_First" : "";
    }
    void SendStore(int64_t no) const override { NetworkHelper::SendSpecialtyMakerRemove(int(no)); }

private:
    Ref<SpecialtyMakerData> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto maker = New<SpecialtyMakerData>();
        // The preview gets the number 0, because it is a fresh data object and not one of the
        // placed makers.
        maker->Set(/*specialtyMakerID=*/0, refId, townRefID);
        return maker;
    }
};
}
PLACEABLE_KIND(SpecialtyMakerPlacing)
