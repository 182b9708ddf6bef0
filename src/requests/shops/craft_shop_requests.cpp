/*
 * Sends the two purchases of the craft shop, both of which name a craft design by its ref. The
 * answer to a design purchase is shown as assets coming from a point on the screen, while an
 * item's gains are applied directly and its ack is passed on to the shop.
 */
#include "requests/shops/craft_shop_requests.h"
#include "jobs/shops/craft_shop_jobs.h"
#include "platform/eventlog/production_events.h"
#include "protocol/craft.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendCraftShopDesignBuy(int craftDesignRefID, Vec2 pos) {
    auto req = New<CraftShopDesignBuyReq>();
    req->CraftDesignRef = craftDesignRefID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(pos), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnCraftShopDesignBuy, craftDesignRefID);
    };
    return Send<CraftShopDesignBuyAck>(req, onSuccess);
}

Ref<NetMessageContext> SendCraftShopItemBuy(int craftDesignRefID) {
    auto req = New<CraftShopItemBuyReq>();
    req->CraftDesignRef = craftDesignRefID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->FurnitureChangeList, ack->ArtifactChangeList, ack->TicketChangeList,
            ack->ClothBagChangeList, ack->ClothCabinetChangeList);
        // The shop gets the whole ack in a job of its own. The gains above don't depend on that
        // job.
        Push(Jobs::ChangeStateCraftShop(ack));
        jobs.Log(Analytics::OnCraftShopItemBuy, craftDesignRefID);
    };
    return Send<CraftShopItemBuyAck>(req, onSuccess)
        .AlertProhibition(CraftShopResult::OverflowClothBag, "Alert_OverflowClothBag");
}
}
