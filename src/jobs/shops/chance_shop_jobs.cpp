/*
 * Keeps the player's timed offers in line with the server's changes and opens or closes their
 * screens. Ordinary offers form a list with one entry per sale item, while the level offer is a
 * single slot that a new one overwrites. Additions store the data before they schedule the screen,
 * and the ends of offers close the screen and refresh the banners.
 */
#include "jobs/shops/chance_shop_jobs.h"
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "features/buildings/building_upgrade_widget.h"
#include "features/events/event_banner_widget.h"
#include "features/shops/offers/offer_widgets.h"
#include "features/storage/storage_widget.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Jobs {
using namespace Orvo;

// Not checked for null: the avatar and its event data must be loaded before changes are applied.
static AvatarEventData& Offers() { return *DataManager::Instance().MyAvatar->AvatarEventData; }

// Call this when the offer is bought or withdrawn.
template<class Screen> static void CloseOffer() {
    // Leaves the player alone if they are looking at something else. The banners are refreshed in
    // either case, provided their widget exists.
    if (WidgetManager::Instance().IsActive(Screen::Id)) UIManager::Instance().ChangeToBasicState();
    WidgetManager::Instance().TryWith<EventBannerWidget>([](auto banners) { banners->RefreshView(); });
}

static void AddChanceShop(const ChanceShopChangeAdd& add) {
    auto& offers = Offers().AvatarChanceShopList;
    // Replaces a null list in the avatar's own data, so the new offer is stored there and not in a
    // temporary list.
    offers = OrEmpty(offers);
    // An offer that is added again is renewed, not duplicated. If item 5 expires at 10:00 and
    // comes again with 12:00, one entry remains and expires at 12:00.
    auto offer = FindBy(offers, &AvatarChanceShop::SaleItemRef, add.SaleItemRef);
    if (!offer) offers.push_back(offer = New<AvatarChanceShop>());
    offer->SaleItemRef = add.SaleItemRef;
    offer->ExpireAt = add.ExpireAt;

    // Captures the reference number by value, because the screen may open long after `add` is
    // gone.
    Action<> open = [ref = add.SaleItemRef] {
        UIManager::Instance().ChangeToGUIView<ChanceShopWidget>(
            GUIViewOption::Default, [ref](auto screen) { screen->chanceShopRef = ref; });
    };
    auto& widgets = WidgetManager::Instance();
    bool hesitates = widgets.IsActive(StorageWidget::Id) || widgets.IsActive(BuildingUpgradeWidget::Id);
    hesitates ? open() : JobHelper::PushUI(/*viaJob=*/false, open);
}

static void CollectChanceShop(const ChanceShopChangeCollect& collect) {
    // Updated before the search, so the count is right even if the offer isn't in the list.
    Offers().ChanceShopBuyCount = collect.BuyCount;
    auto offer = FindBy(Offers().AvatarChanceShopList, &AvatarChanceShop::SaleItemRef, collect.SaleItemRef);
    if (!offer) return;
    // The entry stays in the list with the new time; a removal, by contrast, erases it.
    offer->ExpireAt = collect.ExpireAt;
    CloseOffer<ChanceShopWidget>();
}

Routine ApplyChanceShopChange(List<Ref<ChanceShopChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->ChanceShopChangeAdd) {
            AddChanceShop(*add);
        } else if (auto collect = change->ChanceShopChangeCollect) {
            CollectChanceShop(*collect);
        } else if (auto remove = change->ChanceShopChangeRemove) {
            if (auto offers = Offers().AvatarChanceShopList)
                erase_if(offers, [&](auto& offer) { return offer->SaleItemRef == remove->SaleItemRef; });
            // Closes the offer screen whichever offer it shows, even if the list held no matching
            // entry.
            CloseOffer<ChanceShopWidget>();
        }
    }
    co_return;
}
CHANGE_JOB(ChanceShopChangeBase, ApplyChanceShopChange)

// Opens the offer for a new level. If a tutorial about the level follows, the offer only appears as a banner.
static void OpenLevelOffer(int32_t offerRef) {
    auto& ui = UIManager::Instance();
    // These conditions are checked when the queued job runs, not when the offer arrives, so a
    // tutorial started in the meantime is noticed.
    if (!DataManager::Instance().IsInMyTown() || ui.IsTutorialMode() || ui.HasTutorial()) return;
    UIManager::Instance().ChangeToGUIView<LevelChanceShopWidget>(
        GUIViewOption::Default, [offerRef](auto screen) { screen->chanceShopRef = offerRef; });
}

Routine ApplyLevelChanceShopChange(List<Ref<LevelChanceShopChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->LevelChanceShopChangeAdd) {
            // Overwrites an earlier level offer, even one that hasn't expired.
            auto offer = Offers().AvatarLevelChanceShop = New<AvatarLevelChanceShop>();
            offer->SaleItemRef = add->SaleItemRef;
            offer->ExpireAt = add->ExpireAt;
            // Must run after the other jobs of the new level, because they find out whether a tutorial follows.
            JobHelper::PushUI(/*viaJob=*/true, Action<>([ref = add->SaleItemRef] { OpenLevelOffer(ref); }));
        } else if (auto collect = change->LevelChanceShopChangeCollect) {
            auto& offer = Offers().AvatarLevelChanceShop;
            // The comparison keeps a newer offer if the purchase of an older one is reported late.
            if (offer && offer->SaleItemRef == collect->SaleItemRef) offer = nullptr;
            CloseOffer<LevelChanceShopWidget>();
        }
    }
    co_return;
}
CHANGE_JOB(LevelChanceShopChangeBase, ApplyLevelChanceShopChange)
}
