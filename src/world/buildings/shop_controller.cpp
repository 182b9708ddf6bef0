/*
 * Keeps a shop's two signs and its expiry timer in step with the goods on display. When the
 * building is shown, a buyer's portrait appears and the timer starts. When the timer ends, the
 * goods are flagged as changed, and then the bird and the portrait are updated. The bird depends
 * on that flag and is visible only in the player's own town.
 */
#include "world/buildings/shop_controller.h"
#include "core/game/server_clock.h"
#include "foundation/math/random.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "state/data_manager.h"
#include "world/buildings/building_object.h"
#include "world/effects/cue_bird_nest.h"
#include "world/objects/thing_marks.h"

BuildingRow ShopController::Row() const { return BuildingRow::Of(*Data->ShopRef); }

void ShopController::OnHolderCreated() { Object->GetOrAdd<CueBirdNest>(); }

void ShopController::OnBuildingShown() {
    SpawnBuyer();
    UpdateTimeCheck();
}

void ShopController::OnFree() {
    BuildingController::OnFree();
    DespawnBuyer();
}

void ShopController::OnPlace() {
    BuildingController::OnPlace();
    UpdateActionMark();
}

// Only grades 3 and 4 have special heights. At grade 4 the furniture shop gets 5 and any other
// type 6.5; the remaining grades all get 3.5.
static float HeightOfBuyerSign(const Blueprint::Shop& row) {
    if (row.Grade == 3) return 4.5f;
    if (row.Grade == 4) return row.ShopType == Blueprint::ShopType::FurnitureShop ? 5 : 6.5f;
    return 3.5f;
}

void ShopController::SpawnBuyer() {
    // Removes the old portrait even if no new one follows, so that a buyer of earlier goods
    // doesn't stay above the shop.
    DespawnBuyer();
    if (!Object || !Data->InteriorData) return;
    std::vector<Ref<Orvo::AvatarBaseInfo>> buyers;
    // A player is listed once for each item bought. If one player bought two items and another
    // bought one, the first has two of the three entries and is twice as likely to be shown.
    for (auto& item : OrEmpty(Data->DpItems))
        if (item->BuyerId() != 0) buyers.push_back(item->BuyerInfo);
    if (buyers.empty()) return;
    auto buyer = buyers[size_t(Random::Range(0, int(buyers.size())))];
    ShowProfileSign(buyerWidget, buyer, Object->object, {.height = HeightOfBuyerSign(*Data->ShopRef), .width = -1});
}

void ShopController::DespawnBuyer() { RemoveMark(buyerWidget); }

void ShopController::UpdateActionMark() {
    if (Object) Object->SetBirdVisible(DataManager::Instance().IsInMyTown() && Data->ShopChanged());
}

void ShopController::UpdateTimeCheck() {
    if (Object) Object->ClearTimeCheck();
    AddExpiryTimer();
}

void ShopController::AddExpiryTimer() {
    // Goods that have already expired get no timer, so UpdateExpireTime() isn't run again for
    // them.
    if (Object && Data->DpExpireAt >= ServerClock->Now())
        Object->RunAt(Data->DpExpireAt, [shop = Ptr<ShopController>(this)] { shop->UpdateExpireTime(); });
}

void ShopController::UpdateExpireTime() {
    // Must be set before UpdateActionMark(), which reads this flag to decide about the bird.
    Data->SetShopChanged(true);
    UpdateActionMark();
    SpawnBuyer();
}
