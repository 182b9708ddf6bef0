// Applies changes to the beauty shop's building.
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "protocol/outfit.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "world/buildings/building_manager.h"

namespace Jobs {
// Updates the shop's data first and then the building on screen, which is rebuilt or moved from
// that data. A change that carries both a state and a move is treated as a state.
static Routine ApplyBeautyShopChange(List<Ref<Orvo::BeautyShopChangeBase>> changes) {
    auto shop = DataManager::Instance().GetBuilding<BeautyShopData>();
    // Without a beauty shop in the loaded town, the changes are dropped.
    if (!shop) co_return;
    for (auto& change : changes) {
        if (auto state = change->BeautyShopChangeState) {
            shop->SetBeautyShopRefID(state->BeautyShopRef);
            shop->SetBuildingState(state->BuildAt, state->State);
            // The interior is keyed by the building's number and takes its look from
            // BeautyShopRef.
            if (state->State == Orvo::BeautyShopState::Normal) // until then its room stays as it was
                shop->InteriorData->Set(int32_t(shop->BuildingId.No), state->BeautyShopRef);
            BuildingManager::Instance().Rebuild(shop);
        } else if (auto move = change->BeautyShopChangeMove) {
            MoveModel(shop, *move);
            BuildingManager::Instance().Move(shop);
        }
    }
}
CHANGE_JOB(BeautyShopChangeBase, ApplyBeautyShopChange)
TOWN_NOTICE(BeautyShopChangeNoti, BeautyShopChangeList)
}
