/*
 * Applies server changes to the road shop of the current town, to the NPC shop and to the advert
 * paper. Jobs for the town's stall go through `ChangeStall`, which finds the stall, runs the given
 * change on it and then signals `RoadShopUpdatedAt`. The NPC shop has its own list of offers but
 * shares that signal. The advert paper is kept apart from the town and is shown by its own screen.
 */
#include "jobs/shops/road_shop_jobs.h"
#include "core/locale/string_util.h"
#include "engine/time/local_clock.h"
#include "features/shops/road_shop/ad_paper_widget.h"
#include "jobs/changes/town_notice.h"
#include "protocol/change_list.h"
#include "protocol/lookup.h"
#include "protocol/road_shop.h"
#include "state/data_manager.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

// Notifies the local player if the offer is reserved for them, because they may be anywhere in the town.
static void NotifyIfTradePartner(const RoadShopItem& offer) {
    auto& data = DataManager::Instance();
    if (offer.TraderId() == data.MyAvatarID && data.Resident)
        WidgetManager::Instance().AlertWithString(
            AlertMessageType::Info, StringUtil::GetUIString("Trade_Offered", data.Resident->Nickname));
}

static void ApplyToStall(RoadShop& stall, const RoadShopChangeBase& change) {
    auto items = stall.RoadShopItemList;
    auto offerIn = [&](int16_t slotNo) { return FindBy(items, &RoadShopItem::SlotNo, slotNo); };
    if (auto add = change.RoadShopChangeItemAdd) {
        // Leaving here also keeps the trade partner from being notified again when the same offer
        // arrives twice.
        if (offerIn(add->NewItem->SlotNo)) return;
        items.push_back(add->NewItem);
        NotifyIfTradePartner(*add->NewItem);
    } else if (auto state = change.RoadShopChangeItemSellingState) {
        auto offer = offerIn(state->SlotNo);
        if (!offer) return;
        // These three are replaced together, so the buyer and the name from an earlier state don't
        // linger.
        offer->SellingState = state->SellingState;
        offer->BuyerInfo = state->BuyerInfo;
        offer->Nickname = state->Nickname;
    } else if (auto remove = change.RoadShopChangeItemRemove) {
        // For an unknown slot, `offer` is null and equals no stored offer, so nothing is erased.
        auto offer = offerIn(remove->SlotNo);
        erase_if(items, [&](auto& item) { return item == offer; });
    } else if (auto capacity = change.RoadShopChangeCapacity) {
        stall.Capacity = capacity->Capacity;
    } else if (auto notice = change.RoadShopChangeNotice) {
        stall.Notice = notice->Notice;
    }
}

// Does nothing if the town has no road shop.
static void ChangeStall(auto change) {
    auto town = DataManager::Instance().Town;
    if (!town || !town->RoadShop) return;
    change(*town->RoadShop);
    // Comes after the whole change: a list of five changes gives one notification, and whoever
    // reacts to it finds all five applied.
    town->RoadShopUpdatedAt.SetAndNotify(LocalClock::Now());
}

Routine ApplyRoadShopChange(List<Ref<RoadShopChangeBase>> changes) {
    ChangeStall([&](RoadShop& stall) {
        for (auto& change : changes) ApplyToStall(stall, *change);
    });
    co_return;
}
CHANGE_JOB(RoadShopChangeBase, ApplyRoadShopChange)
TOWN_NOTICE(RoadShopChangeNoti, RoadShopChangeList)

Routine ApplyNpcRoadShopChange(List<Ref<NpcTownRoadShopChangeBase>> changes) {
    auto town = DataManager::Instance().Town;
    // Only the town is needed here, not its `RoadShop`. This `co_return` also makes the function a
    // coroutine, so its end needs none.
    if (!town) co_return;
    for (auto& change : ChangesOfKind(changes, &NpcTownRoadShopChangeBase::NpcTownRoadShopChangeItemSellingState))
        if (auto offer = FindBy(town->NpcRoadShopItems, &NpcTownRoadShopItem::SlotNo, change->SlotNo))
            offer->SellingState = change->SellingState;
    town->RoadShopUpdatedAt.SetAndNotify(LocalClock::Now());
}
CHANGE_JOB(NpcTownRoadShopChangeBase, ApplyNpcRoadShopChange)

Routine ApplyMyRoadShopCanAdAt(DateTime canAdvertAt) {
    ChangeStall([=](RoadShop& stall) { stall.CanAdvertAt = canAdvertAt; });
    co_return;
}

Routine ApplyMyRoadShopAdState(int slotNo, RoadShopItemAdvertState adState) {
    ChangeStall([=](RoadShop& stall) {
        // Offers hold their slot as a 16-bit number, so `slotNo` must fit: 65537 would be narrowed
        // to 1 and match a different offer.
        if (auto offer = FindBy(stall.RoadShopItemList, &RoadShopItem::SlotNo, int16_t(slotNo)))
            offer->AdvertState = adState;
    });
    co_return;
}

Routine ApplyRoadShopAdItems(Ref<RoadShopAdvertPaper> advertPaper) {
    // Stored before the screen starts, because `StartAdPaperWidget` isn't handed the paper.
    DataManager::Instance().RoadShopAdvert->PaperItems = advertPaper;
    WidgetManager::Instance().TryWith<AdPaperWidget>([](auto screen) { screen->StartAdPaperWidget(); });
    co_return;
}
}
