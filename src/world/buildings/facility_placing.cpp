// How facilities are sold, placed, moved and stored.
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "features/quests/quest_manager.h"
#include "protocol/facility.h"
#include "requests/town/facility_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/buildings/facility_manager.h"

namespace {
// Handles facilities both from the shop and from the player's storage. Besides placing and moving,
// it decides whether a facility on the map can go back into storage: CanStore() tells whether
// storing is possible at all, and WhyNotStore() gives the obstacle to report.
class FacilityPlacing final : public PlaceableThing<FacilityManager> {
public:
    FacilityPlacing() : PlaceableThing({.type = IdentifierType::Facility, .tab = CatalogueTab::Facility}) {}

    int32_t StoredCount(int32_t refId) const override { return Storage().GetCount(refId); }
    CatalogueCategory Category(int32_t /*refId*/) const override { return CatalogueCategory::Facility; }

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Facility>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetFieldDecoIconTextureByName(row->BundleNumber, row->Exterior);
        card.SetLevelPrice(
            row->LevLimit, {.coin = row->PriceCoin, .crystal = row->PriceCrystal, .heart = row->PriceHeart});
        card.isNew = false;
    }

    // Stored facilities are used up before new ones are bought. With 2 in storage, the first two
    // placements send SendFacilityInvenRemove, provided the count has been updated in between, and
    // the third sends SendFacilityAdd. Both functions take the same arguments, so one call serves
    // for either.
    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        auto send = StoredCount(refId) > 0 ? NetworkHelper::SendFacilityInvenRemove : NetworkHelper::SendFacilityAdd;
        return send(refId, spot.pos, spot.dir);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendFacilityMove(int(no), spot.pos, spot.dir);
    }

    // An unknown number gives false, and so does any state other than Normal. The player's level
    // must also permit storing.
    bool CanStore(int64_t no) const override {
        auto facility = At(DataManager::Instance().Facilities, no);
        return facility && facility->FacilityState == Orvo::FacilityState::Normal &&
               BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::FacilityStorageTap);
    }
    // Returns a text key, or an empty string if nothing prevents storing. The attraction is
    // checked first, so its message wins when the storage is full too.
    std::string WhyNotStore(int64_t no) const override {
        if (HasOpenAttraction(no)) return "Facility_Alert_Quest";
        int32_t stored = 0;
        // Capacity is shared by all kinds of facility, so the counts are added up. With a capacity
        // of 10, stored counts of 3 and 6 make 9 and leave room for one more; 3 and 7 make 10,
        // which is full.
        for (auto& [refId, item] : Storage().Items) stored += item->Count;
        return stored < Storage().Capacity ? "" : "Facility_Alert_Full";
    }
    // The number must belong to an existing facility, because the result of the lookup is used
    // without a check. CanStore() returns false for numbers that don't exist.
    void SendStore(int64_t no) const override {
        NetworkHelper::SendFacilityInvenAdd(int(no), At(DataManager::Instance().Facilities, no)->FacilityRef->ID);
    }

private:
    static StorageFacilityData& Storage() { return *DataManager::Instance().MyAvatar->Facility; }

    // Doesn't ask whether the attraction's mark is shown, unlike
    // FacilityController::NeedsAttractionPlays(). The facility therefore stays in place until the
    // attraction expires or is closed, even if this player sees no mark.
    static bool HasOpenAttraction(int64_t no) {
        auto current = QuestManager::Instance().FacilityAttractionData;
        auto attraction = current ? current->FacilityAttraction : nullptr;
        return attraction && attraction->FacilityNo == no && attraction->ExpireAt > ServerClock->Now() &&
               attraction->State != Orvo::FacilityAttractionState::Closed;
    }

    // The state is Normal so that the preview isn't treated as a building site. ID 0 stands for no
    // facility in the town.
    Ref<FacilityData> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto facility = New<FacilityData>();
        facility->Set(/*facilityID=*/0, refId, townRefID);
        facility->SetState(Orvo::FacilityState::Normal, DateTime());
        return facility;
    }
};
}
PLACEABLE_KIND(FacilityPlacing)
