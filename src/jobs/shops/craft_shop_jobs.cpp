/*
 * Applies craft shop changes in two passes, first to the shop's data and then to its building in
 * the town, and presents what has been crafted. The passes are separate functions, so a caller can
 * update the data without touching the scene, but the data must come first. A crafted item gets
 * the shop's screen if the player is inside, or else flies in as a reward.
 */
#include "jobs/shops/craft_shop_jobs.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/changes/asset_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/craft.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/shop_states.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/workshop_controllers.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/workshop_interiors.h"

namespace Jobs {
Routine ApplyCraftShopChange(List<Ref<Orvo::CraftShopChangeBase>> changes) {
    // The whole list is applied to the data before a building changes. With a state change
    // followed by a move, the rebuild already sees the new position.
    UpdateCraftShopData(changes);
    ApplyCraftShop(changes);
    co_return;
}
CHANGE_JOB(CraftShopChangeBase, ApplyCraftShopChange)
TOWN_NOTICE(CraftShopChangeNoti, CraftShopChangeList)

void UpdateCraftShopData(List<Ref<Orvo::CraftShopChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->CraftShopChangeAdd) SetCraftShopData(add->NewCraftShop);
        // Fetched anew for each change, after an addition has been stored. In a list of an
        // addition and then a state, the first lookup already finds the new shop.
        auto shop = DataManager::Instance().GetBuilding<CraftShopData>();
        if (!shop) continue;
        if (auto state = change->CraftShopChangeState) {
            shop->SetCraftShopRefID(state->CraftShopRef);
            shop->SetBuildingState(state->BuildAt, state->State);
        } else if (auto move = change->CraftShopChangeMove)
            MoveModel(shop, *move);
    }
}

void ApplyCraftShop(List<Ref<Orvo::CraftShopChangeBase>> changes) {
    auto shop = DataManager::Instance().GetBuilding<CraftShopData>();
    if (!shop) return;
    auto& buildings = BuildingManager::Instance();
    for (auto& change : changes) {
        if (change->CraftShopChangeAdd) {
            buildings.ShowConstructionStart(shop);
        } else if (auto state = change->CraftShopChangeState) {
            buildings.Rebuild(shop);
            // Checked after the rebuild: the tutorial starts if the shop is finished and its
            // building is really present in the scene.
            if (state->State == Orvo::CraftShopState::Normal && buildings.FindCraftShop())
                CutsceneManager::Instance().StartTriggerTutorial("CraftShop", shop->CraftShopRef->ID);
        } else if (change->CraftShopChangeMove)
            buildings.Move(shop);
    }
}

Routine ChangeStateCraftShop(Ref<Orvo::CraftShopItemBuyAck> response) {
    UIManager::Instance().OpenNowOrWhenFree([response] {
        // Checked when the callback runs, which may be later than the response, so a player who
        // has left the shop meanwhile gets the flying rewards. The captured Ref keeps the response
        // alive until then.
        if (InteriorManager::Instance().Find<CraftShopInteriorController>())
            UIManager::Instance().ChangeState(New<UIStateCraftShop>(response));
        else
            FlyCraftedThing({0, 0}, *response);
    });
    co_return;
}

// Gathers the four change lists of the response into one set of rewards that start from `from`.
void FlyCraftedThing(Vec2 from, const Orvo::CraftShopItemBuyAck& response) {
    FlyRareRewards(from, AssetArgs::New(response.FurnitureChangeList, response.ArtifactChangeList,
                             response.ClothBagChangeList, response.ClothCabinetChangeList));
}
}
