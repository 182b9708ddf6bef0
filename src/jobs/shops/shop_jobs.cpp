/*
 * Applies shop changes in two passes: first the stored shop data, then the buildings and the room
 * that the player sees. The second pass is given the same changes but looks the shops up again, so
 * it depends on the first having run. Goods on display follow the same split and can also arrive
 * in a notice of their own. A shop can be visible in two places, as a building in the town and as
 * the room around the player, and each is updated only if it is found.
 */
#include "jobs/shops/shop_jobs.h"
#include "features/shops/try_on/display_widgets.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "protocol/avatar.h"
#include "protocol/shop.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "ui/framework/widget_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/shop_controller.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/shop_interior_controller.h"

namespace Jobs {
// Returns null if the town has no such shop. The key combines type and number, so a building of
// another type with the same number isn't found.
static Ref<ShopData> ShopOf(int32_t shopNo) {
    return As<ShopData>(At(DataManager::Instance().Buildings, InstanceID{IdentifierType::Shop, shopNo}));
}

static Ref<ShopController> ShopOnScreen(int32_t shopNo) {
    return BuildingManager::Instance().FindAs<ShopController>({IdentifierType::Shop, shopNo});
}

static Ref<ShopInteriorController> RoomOfShop(int32_t shopNo) { // null while the player is elsewhere
    auto room = InteriorManager::Instance().Find<ShopInteriorController>();
    // The room found may belong to a different shop: while the player is in shop 3, a change to
    // shop 5 must give null.
    return room && room->Data->BuildingId.No == shopNo ? room : nullptr;
}

Routine ApplyShopChange(List<Ref<Orvo::ShopChangeBase>> changes) {
    // The data pass runs over the whole list first. If one list changes a shop twice, the visible
    // pass therefore already sees the final data when it handles the first change.
    UpdateShopData(changes);
    ApplyShop(changes);
    co_return;
}
CHANGE_JOB(ShopChangeBase, ApplyShopChange)
TOWN_NOTICE(ShopChangeNoti, ShopChangeList)

static void AddShopData(const Orvo::ShopChangeAdd& add) {
    auto shop = DataManager::Instance().AddShop(add.ShopNo);
    shop->Set(add.ShopNo, add.ShopRef, add.TownRef, add.Pos, add.Direction);
    // The interior data must exist before the next line fills it in. Later state changes rely on
    // it too, as they call `InteriorData->Set` without creating it.
    shop->SetInteriorData(New<ShopInteriorData>());
    shop->InteriorData->Set(add.ShopNo, add.ShopRef);
}

void UpdateShopData(List<Ref<Orvo::ShopChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->ShopChangeAdd) {
            AddShopData(*add);
        } else if (auto move = change->ShopChangeMove) {
            MoveModel(ShopOf(move->ShopNo), *move);
        } else if (auto state = change->ShopChangeState) {
            auto shop = ShopOf(state->ShopNo);
            if (!shop) continue;
            shop->SetShopRefID(state->ShopRef);
            shop->InteriorData->Set(state->ShopNo, state->ShopRef);
        } else if (auto display = change->ShopChangeItemUpdate) {
            UpdateShopDisplayItemData(display->ShopNo, display->ItemList, display->ItemExpireAt);
        } else if (auto item = change->ShopChangeItemState) {
            if (auto shop = ShopOf(item->ShopNo)) shop->SetShopDpItemState(item->SlotNo, item->State, item->BuyerInfo);
        } else if (auto thanked = change->ShopChangeItemRewardCollect) {
            // A collected reward leaves the slot sold out, with an empty buyer in place of the
            // real one.
            if (auto shop = ShopOf(thanked->ShopNo))
                shop->SetShopDpItemState(thanked->SlotNo, Orvo::ShopItemState::SoldOut, New<Orvo::AvatarBaseInfo>());
        }
    }
}

// Both screens are handled through a shared base type, so a screen added here must derive from
// `DisplayPurchaseWidget`.
static constexpr auto ScreensOfGoods = {TryOnWidget::Id, DisplayFurnitureWidget::Id};

// The room and its screens are updated only if the player is inside, but the buyer is spawned at
// the building regardless of that.
static void ShowSoldItem(int32_t shopNo, int32_t slotNo) {
    if (auto room = RoomOfShop(shopNo)) {
        room->ChageDisplayItem(slotNo);
        for (auto* id : ScreensOfGoods)
            WidgetManager::Instance().TryWith<DisplayPurchaseWidget>(
                id, [=](auto screen) { screen->MarkSoldOut(slotNo); });
    }
    if (auto ctrl = ShopOnScreen(shopNo)) ctrl->SpawnBuyer();
}

void ApplyShop(List<Ref<Orvo::ShopChangeBase>> changes) {
    auto& buildings = BuildingManager::Instance();
    for (auto& change : changes) {
        if (auto add = change->ShopChangeAdd) {
            buildings.ShowConstructionStart(ShopOf(add->ShopNo));
        } else if (auto move = change->ShopChangeMove) {
            if (auto shop = ShopOf(move->ShopNo)) buildings.Move(shop);
        } else if (auto state = change->ShopChangeState) {
            if (auto shop = ShopOf(state->ShopNo)) buildings.Rebuild(shop);
        } else if (auto display = change->ShopChangeItemUpdate) {
            ApplyShopDisplayItem(display->ShopNo);
            // New goods end the previous sale, so the buyer spawned by `ShowSoldItem` has to go.
            if (auto ctrl = ShopOnScreen(display->ShopNo)) ctrl->DespawnBuyer();
        } else if (auto item = change->ShopChangeItemState) {
            ShowSoldItem(item->ShopNo, item->SlotNo);
        } else if (auto thanked = change->ShopChangeItemRewardCollect)
            ShowSoldItem(thanked->ShopNo, thanked->SlotNo);
    }
}

// ---- the display

Routine ApplyShopDisplayItems(int32_t shopNo, List<Ref<Orvo::ShopItem>> items, DateTime expireAt) {
    // The order matters: the second call gets only the shop's number and relies on the goods and
    // expiry time stored by the first.
    UpdateShopDisplayItemData(shopNo, items, expireAt);
    ApplyShopDisplayItem(shopNo);
    co_return;
}

NOTICE(ShopChangeItemUpdate) {
    JobHelper::PushTownIf(noti->ItemList, ApplyShopDisplayItems(noti->ShopNo, noti->ItemList, noti->ItemExpireAt));
}

void UpdateShopDisplayItemData(int32_t shopNo, List<Ref<Orvo::ShopItem>> items, DateTime expireAt) {
    if (auto shop = ShopOf(shopNo)) shop->SetShopDpItems(items, expireAt);
}

void ApplyShopDisplayItem(int32_t shopNo) {
    if (auto ctrl = ShopOnScreen(shopNo)) ctrl->AddExpiryTimer();
    auto room = RoomOfShop(shopNo);
    if (!room) return;
    // Asked before `LoadDisplayItems` updates the room, since the answer is about the goods that
    // were there until now.
    const bool hasNewGoods = room->HasNewGoods();
    room->LoadDisplayItems();
    if (!hasNewGoods) return; // only the time has changed
    room->PlayFxDP();
    for (auto* id : ScreensOfGoods)
        WidgetManager::Instance().TryWith<WidgetBaseEx>(id, [](auto screen) { screen->OnNavigateBack(); });
}
}
