/*
 * Runs the advert paper popup: gets a paper, lays it out as sheets, turns them and starts the
 * journey to a stall. OnUpdateView either shows the paper at hand or requests a new one, and
 * StartAdPaperWidget builds the sheets and opens the cover. The number of turned sheets serves as
 * the reader's position for the arrows and the opening. IsBusy, made up of the request lock and
 * isLeaving, keeps page turns, new papers and journeys from overlapping.
 */
#include "features/shops/road_shop/ad_paper_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "protocol/list_search.h"
#include "protocol/road_shop.h"
#include "requests/shops/road_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "state/session/game_session_data.h"
#include "state/session/warp_context.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/lists/t_page_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

// The paper has no page that offers a video with a reward, because this client can't show videos.
COMPONENT(AdPaperWidget, PopupBaseType1, (pageSlotTemplate),
    (OnClickArrowLeft, OnClickArrowRight, OnClickSkipCache, OnClickRefreshButton))

static RoadShopAdvertData& Adverts() { return *DataManager::Instance().RoadShopAdvert; }

static int MaxAdvertsInPaper() {
    return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::RoadShopAdvertPaperItemCount);
}

// ---- the paper

void AdPaperWidget::OnUpdateView() {
    isLeaving = false;
    cover->SetActive(true);
    refresh->SetActive(false);
    // Away from home, once RequestPaper has set the flag, the paper at hand is kept even after it
    // has expired. At home, an expired paper leads to a new request.
    const bool isKept = !DataManager::Instance().IsInMyTown() && Adverts().IsFirstPaperReq;
    if (!Adverts().IsCacheExpired() || (isKept && Adverts().PaperItems))
        StartAdPaperWidget();
    else
        RequestPaper();
    OnUpdateState(); // hides the arrows that lead nowhere, even while the screen is still opening
}

void AdPaperWidget::RequestPaper() {
    if (!requests->TryLock()) return;
    Adverts().IsFirstPaperReq = true;
    waitPanel->Play();
    NetworkHelper::SendRoadShopAdvertPaper()->Unlock(requests)->Then(object, [SELF] { waitPanel->Stop(); });
}

bool AdPaperWidget::IsBusy() const { return isLeaving || requests->IsLocked(); }

void AdPaperWidget::StartAdPaperWidget() {
    auto& data = DataManager::Instance();
    waitPanel->Stop();
    // This has to come before PrepagePages: the adverts read the visit history while they are laid
    // out, and those of the current stall should be grey.
    if (!data.IsInMyTown() && !data.Town->IsNpcTown())
        data.GameSession->RoadShopAdvertVisit->AddToHistory(data.Resident->ID);
    PrepagePages();
    cover->SetActive(false);
    refresh->SetActive(data.IsInMyTown());
    if (data.IsInMyTown()) UpdateRefreshTime();
    StartRoutine(OpenCover());
}

void AdPaperWidget::PrepagePages() {
    AdPageSlot::Paper paper{.adverts = {}, .special = AvatarEventData::GetSpecialAdItem()};
    for (auto& advert : OrEmpty(Adverts().PaperItems->ItemList))
        if (int(paper.adverts.size()) < MaxAdvertsInPaper()) paper.adverts.push_back(advert);
    pageOrganizer->Clear();
    pages.clear();
    for (int sheet = 0; sheet < paper.Sheets(); ++sheet) {
        auto made = Instantiate(pageSlotTemplate, pageOrganizer->object);
        made->name = Format("{0:00}", sheet);
        pages.push_back(made->Get<AdPageSlot>());
        pages.back()->Init(sheet, paper);
    }
    pageOrganizer->ResetPageDepth();
}

Routine AdPaperWidget::OpenCover() {
    constexpr float afterLook = 1;
    YIELD(WaitForSeconds(afterLook));
    // The player may have turned the cover during the pause, and a second turn would skip page 1.
    if (CountTurnedSheets() == 0 && !pageOrganizer->GetTurningPage()) pageOrganizer->TurnNextPage();
}

// ---- turning

int AdPaperWidget::CountTurnedSheets() const {
    return int(std::ranges::count_if(
        pages, [](auto& page) { return page->template Get<TPageView>()->pageSide == TPageView::PageSides::Back; }));
}

void AdPaperWidget::TurnPage(bool isNext) {
    if (IsBusy() || pageOrganizer->GetTurningPage()) return;
    // Sheets are turned in order, so with one of three turned, sheet 1 is next and sheet 0 is the
    // one to turn back. The range check stops a turn back from the cover, where the index is -1.
    const int sheet = isNext ? CountTurnedSheets() : CountTurnedSheets() - 1;
    if (sheet >= 0 && sheet < std::ssize(pages)) pages[size_t(sheet)]->Get<TPageView>()->TurnAutomatically();
}

void AdPaperWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    left->SetActive(!pages.empty() && CountTurnedSheets() > 0);
    right->SetActive(!pages.empty() && CountTurnedSheets() < std::ssize(pages) - 1);
    if (refreshNow->object->Active())
        if (int price = DataHelper::CalcCrystalOnSkipAdvertPaper(Adverts().PaperItems->ExpireAt);
            price != refreshNow->Price().count)
            refreshNow->Set(TItem::Crystals(price));
}

// ---- visiting a stall

void AdPaperWidget::VisitTown(Ref<Orvo::RoadShopAdvertPaperItem> advert) {
    auto& data = DataManager::Instance();
    if (advert->SellerId == data.Town->ID)
        return WidgetManager::Instance().AlertWithString(
            AlertMessageType::Info, StringUtil::GetUIString("Alert_Cannot_LeaveTown", data.Resident->Nickname));
    if (IsBusy() || !IsExpanded() || pageOrganizer->GetTurningPage()) return;
    isLeaving = true;
    data.GameSession->RoadShopAdvertVisit->AddToHistory(advert->SellerId);
    // The context is set before LeaveTown, so that it is there when the journey starts, and is
    // removed below if none did.
    data.MyAvatar->WarpCtx = SceneHelper::GetCurrentWarpContext<WarpToOpenRoadShop>();
    SceneHelper::LeaveTown(advert->SellerId, /*tryVisitHouse=*/false);
    if (UIManager::Instance().IsBasicState()) data.MyAvatar->WarpCtx = nullptr; // the journey hasn't started
}

// ---- a new paper

void AdPaperWidget::UpdateRefreshTime() {
    auto paper = Adverts().PaperItems;
    const bool isOld = Adverts().IsCacheExpired();
    refreshFree->SetActive(isOld);
    // The paid refresh needs an unexpired, full paper and the required level. The paper isn't read
    // here once it has expired.
    refreshNow->SetActive(!isOld && std::ssize(paper->ItemList) == MaxAdvertsInPaper() &&
                          BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::RoadShopAdvertRefresh));
    // An expired paper needs no timer. Otherwise the timer calls this method again at the expiry,
    // which swaps the paid button for the free one.
    if (isOld) return;
    time->onTimeOut = [SELF] { UpdateRefreshTime(); };
    time->StartTimer(paper->ExpireAt);
}

void AdPaperWidget::OnClickSkipCache() {
    if (IsBusy()) return;
    if (!refreshNow->CanPay()) return Screens::ShowDiamondShopWidget();
    // IsBusy has already ruled out a held lock, so the result needs no check.
    requests->TryLock();
    NetworkHelper::SendRoadShopAdvertPaperNow(refreshNow->Price().count)->Unlock(requests);
}

void AdPaperWidget::OnClickRefreshButton() {
    if (!IsBusy()) RequestPaper();
}
