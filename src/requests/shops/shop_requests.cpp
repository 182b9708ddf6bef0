/*
 * Restocks the shops, buys and pays out their items, and changes crystals into coins, then queues
 * the stock and money changes that the answer lists. Most of this runs straight from request to
 * success handler. A purchase can also lose a race against another player: AlreadySoldOut then
 * queues HandleSoldOut, which compares the answer with the local shop data and, if that still
 * shows the item on offer, applies a change made by NewSoldOutChange.
 */
#include "requests/shops/shop_requests.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "jobs/changes/asset_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/shop_events.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/avatar.h"
#include "protocol/list_search.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/shop_data.h"

namespace NetworkHelper {
using namespace Orvo;

// Needs no handler of its own: the member pointer tells SendForChanges which list of the answer to
// apply.
void SendShopItemUpdate(int32_t shopNo) {
    auto req = New<ShopItemUpdateReq>();
    req->ShopNo = shopNo;
    SendForChanges(req, &ShopItemUpdateAck::ShopChangeList).Ignore(ShopResult::BadShopSchedule);
}

Ref<NetMessageContext> SendShopItemUpdateNow(int32_t shopNo, int32_t costCrystal) {
    auto req = New<ShopItemUpdateNowReq>();
    req->ShopNo = shopNo;
    req->CostCrystal = costCrystal;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->ShopChangeList);
        // The list itself is the condition for queuing the money job. ApplyAvatarMoneyChange is
        // called either way, because arguments are evaluated first; PushIf decides whether its
        // result is queued.
        PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange(ack->MoneyChangeList));
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnShopItemUpdateNow, shopNo, ack->MoneyChangeList);
    };
    return Send<ShopItemUpdateNowAck>(req, onSuccess);
}

// Called when the answer arrives, so the goods start where the character stands by then. Without a
// character they start from the centre.
static RewardOrigin FromPlayerCharacter() {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    return player ? FromField(player->object->WorldPosition(), /*height=*/0) : FromCentre();
}

// Creates the change for a sold item, in case the notification about the other player's purchase hasn't arrived yet.
static List<Ref<ShopChangeBase>> NewSoldOutChange(const ShopPurchase& wanted) {
    auto change = New<ShopChangeBase>();
    auto state = change->ShopChangeItemState = New<ShopChangeItemState>();
    state->ShopNo = wanted.shopNo;
    state->SlotNo = wanted.slotNo;
    state->State = ShopItemState::SoldOut;
    // The buyer isn't known here, so the item gets a blank AvatarBaseInfo.
    state->BuyerInfo = New<AvatarBaseInfo>();
    return {change};
}

// Marks the item as sold, and says that somebody else was faster. Does nothing if the player has bought it themselves:
// until the response to a purchase arrives, the item is still on offer, and they may buy it again.
static Routine HandleSoldOut(ShopPurchase wanted, Ref<ShopItemBuyAck> ack) {
    auto& data = DataManager::Instance();
    // If the building is missing or isn't a shop, item is null as well, and the branch for an
    // outdated item is taken.
    auto shop = As<ShopData>(At(data.Buildings, InstanceID{IdentifierType::Shop, wanted.shopNo}));
    auto item = shop ? FindBy(shop->DpItems, &ShopItem::SlotNo, wanted.slotNo) : nullptr;
    const int64_t me = data.IsInMyTown() ? 0 : data.MyAvatarID; // purchases in the player's own shop name no buyer
    // Suppose the player has ID 7 and visits another town. If the slot is still on offer, it is
    // marked as sold and the warning follows. If it was sold to 9, only the warning appears. If it
    // was sold to 7, the routine ends silently. In the player's own town, the buyer ID 0 takes the
    // place of 7.
    if (!item || item->State != ShopItemState::SoldOut)
        YIELD(Jobs::ApplyChanges(NewSoldOutChange(wanted)));
    else if (item->BuyerId() == me)
        co_return;
    YIELD(Jobs::WarningMessage(ResultName(*ack), ack));
}

Ref<NetMessageContext> SendShopItemBuy(ShopPurchase purchase) {
    auto req = New<ShopItemBuyReq>();
    req->ShopNo = purchase.shopNo;
    req->SlotNo = purchase.slotNo;
    req->ItemRef = purchase.itemRef;
    // Read before sending, because the player may be in another town when the answer arrives.
    int64_t residentID = DataManager::Instance().Resident->ID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->ShopChangeList);
        jobs.AcquireAssets(
            FromPlayerCharacter(), ack->MoneyChangeList, ack->FurnitureChangeList, ack->ClothBagChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnShopItemBuy, residentID);
        Push([purchase] {
            ZentroAdapter::TraceShopTrade(std::to_string(purchase.shopNo), purchase.itemType, purchase.itemRef,
                /*itemCount=*/1, purchase.currencyType, purchase.currencyCount);
        });
    };
    // HandleSoldOut is queued and not run at once, so that it sees the shop data after earlier
    // jobs, such as the changes from the player's previous purchase of the same item.
    return Send<ShopItemBuyAck>(req, onSuccess)
        .AlertProhibition(ShopResult::OverflowBagItem, "Alert_OverflowClothBag")
        .OnResult(ShopResult::AlreadySoldOut, [=](auto ack, auto&) { Push(HandleSoldOut(purchase, ack)); });
}

// The slot is identified by shopNo and slotNo; worldPoint isn't sent and serves only as the start
// of the money's flight.
void SendShopItemRewardCollect(int32_t shopNo, int32_t slotNo, Vec3 worldPoint) {
    auto req = New<ShopItemRewardCollectReq>();
    req->ShopNo = shopNo;
    req->SlotNo = slotNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromField(worldPoint, /*height=*/0), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->ShopChangeList);
        jobs.Log(Analytics::OnShopItemRewardCollect, shopNo, ack->MoneyChangeList);
    };
    Send<ShopItemRewardCollectAck>(req, onSuccess);
}

Ref<NetMessageContext> SendCoinBuy(int32_t coin, int32_t costCrystal) {
    auto req = New<CoinBuyNowReq>();
    req->Coin = coin;
    req->CostCrystal = costCrystal;
    auto onSuccess = [](auto ack, auto& jobs) {
        PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange(ack->MoneyChangeList));
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        // Reports the money change under the CoinBuyNow source. The job runs after this handler
        // has returned, so it holds ack itself to keep the list alive.
        Push([ack] { Analytics::OnMoneyChanged(EventSources::CoinBuyNow, ack->MoneyChangeList); });
    };
    return Send<CoinBuyNowAck>(req, onSuccess);
}
}
