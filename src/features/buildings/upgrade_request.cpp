/*
 * Checks that the requested grade really is the next one, locks the building and sends the request
 * for its type, whose response releases the lock.
 */
#include "features/buildings/upgrade_request.h"
#include "features/shops/offers/chance_offer.h"
#include "net/net_message_context.h"
#include "requests/town/aquarium_requests.h"
#include "requests/town/building_requests.h"
#include "state/town/building_data.h"
#include "state/town/building_grade.h"

static bool IsNextGrade(const BuildingData& building, int32_t refID) {
    // The number in InteriorId serves as the present grade. If NextOf finds no further grade, no
    // ID matches and RequestUpgrade does nothing.
    auto next = BuildingGrade::NextOf(building.BuildingId.Type, int32_t(building.InteriorId.No));
    return next && next->id == refID;
}

void RequestUpgrade(Ref<BuildingData> building, int32_t nextRefId) {
    // The grade is checked before the lock is taken, so a refused call leaves nothing to release.
    if (!IsNextGrade(*building, nextRefId) || !building->TryLock()) return;
    switch (building->BuildingId.Type) {
    case IdentifierType::House:
        NetworkHelper::SendHouseUpgrade(nextRefId)->Unlock(building)->OnSuccess(
            Action<>([] { ChanceOffer::ResetHesitations(Blueprint::ChanceShopAction::HouseUpgrade); }));
        break;
    case IdentifierType::Shop: NetworkHelper::SendShopUpgrade(int(building->BuildingId.No))->Unlock(building); break;
    case IdentifierType::BeautyShop: NetworkHelper::SendBeautyShopUpgrade()->Unlock(building); break;
    case IdentifierType::Aquarium: NetworkHelper::SendAquariumUpgrade(nextRefId)->Unlock(building); break;
    // No request is sent for other types, so no response would release the lock.
    default: building->Unlock();
    }
}
