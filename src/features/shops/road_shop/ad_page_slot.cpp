/*
 * Fills the sheets of the advert paper: works out what the front and back of a sheet carry and
 * shows adverts, a special offer or an empty page there. AdPageSlot::Init gives the two sides
 * their page numbers, and ShowPage hands the adverts out to the AdItemSlot cells. A tap on an
 * advert goes up to the enclosing AdPaperWidget, which decides whether the journey can start,
 * while SpecialAdView pays for its offer itself.
 */
#include "features/shops/road_shop/ad_page_slot.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/offer_payment.h"
#include "features/shops/road_shop/ad_paper_widget.h"
#include "foundation/flags.h"
#include "foundation/text/format.h"
#include "protocol/event.h"
#include "protocol/friend.h"
#include "protocol/money.h"
#include "protocol/road_shop.h"
#include "requests/shops/sale_item_requests.h"
#include "state/data_manager.h"
#include "state/events/item_event_data.h"
#include "state/lock_storage.h"
#include "state/session/game_session_data.h"
#include "ui/framework/lists/t_page_view.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(AdItemSlot, Component, (), (OnClickVisitTown, OnClickGoods))
COMPONENT(SpecialAdView, Component, (), (OnClickBuySpecialItem))
COMPONENT(AdPageSlot, Component)

// ---- an advert

void AdItemSlot::UpdateView(Ref<Orvo::RoadShopAdvertPaperItem> advert) {
    adProduct = advert;
    object->SetActive(bool(advert));
    if (!advert) return;
    goods->SetItem({TItemType::Stuff, advert->StuffRef, advert->Count});
    price->Set(TItem::Coins(advert->Price));
    seller->SetHead(advert->SellerId, advert->SelerHead);
    name->text = advert->Nickname;
    raft->SetActive(HasAny(advert->State, Orvo::FriendState::RaftHelp));
    maker->SetActive(HasAny(advert->State, Orvo::FriendState::SpecialtyMakerHand));
    auto& visited = DataManager::Instance().GameSession->RoadShopAdvertVisit->VisitedIDs;
    const bool isKnown = std::ranges::count(visited, advert->SellerId) > 0;
    back->color = isKnown ? Color::Of(0xB9B9B9) : Color::Of(0xFFFFFF);
    for (auto& picture : object->GetAllInChildren<TextureView>()) picture->gray = isKnown ? 1 : 0;
}

void AdItemSlot::OnClickVisitTown() { object->GetInParents<AdPaperWidget>()->VisitTown(adProduct); }

void AdItemSlot::OnClickGoods() {
    if (!goods->Get<TItemTooltip>()->HasShownTooltip()) OnClickVisitTown();
}

// ---- the special offer

void SpecialAdView::Show(Ref<SpecialItemEventData> event) {
    auto package = OfferPayment::ShowSinglePackage(*event, goods, bought, price);
    offer = package.offer;
    title->text = event->Data->Title;
    text->text = event->Data->Message;
    remainTime->SetActive(package.isAvailable);
    if (package.isAvailable) remainTime->StartTimer(event->ExpireAt);
}

void SpecialAdView::OnClickBuySpecialItem() {
    // The ID is copied into the callback, so that the purchase still names the offer that was paid
    // for if Show replaces `offer` in the meantime.
    OfferPayment::Pay(offer, price->object, [id = offer->ID] {
        if (NetworkHelper::SendSpecialItemEventBuy(id)) UIManager::Instance().ChangeToBasicState();
    });
}

// ---- a sheet

void AdPageSlot::Init(int sheet, const Paper& paper) {
    // Sheet 0 has the cover and page 1, sheet 1 has pages 2 and 3, and so on. With 12 adverts
    // there are 3 printed pages and 3 sheets; the last has page 4 in front, which is past the
    // printed pages and so takes the offer. With 8 adverts, page 3 on the back of sheet 1 takes
    // it.
    const int frontNo = 2 * sheet, backNo = frontNo + 1;
    const bool isFirst = sheet == 0, isLast = sheet == paper.Sheets() - 1;
    const bool offerIsInFront = !isFirst && frontNo > paper.Pages();
    front->Find("Cover")->SetActive(isFirst);
    front->Find("Page")->SetActive(!isFirst);
    if (!isFirst) ShowPage(front->Find("Page"), frontNo, paper, isLast && paper.special && offerIsInFront);
    ShowPage(back->Find("Page"), backNo, paper, isLast && paper.special && !offerIsInFront && backNo > paper.Pages());
    // Nothing is left to see behind the last sheet if the offer is in front or there is none, so
    // that sheet doesn't turn. A paper of one sheet must still turn, since page 1 is behind its
    // cover.
    if (isLast && !isFirst && (!paper.special || offerIsInFront)) Get<TPageView>()->DisablePageTurn();
}

void AdPageSlot::ShowPage(Ptr<SceneObject> side, int pageNo, const Paper& paper, bool offersSpecial) {
    const bool isPrinted = pageNo <= paper.Pages();
    for (size_t at = 0; auto& cell : side->Find("Adverts")->GetAllInChildren<AdItemSlot>()) {
        // Page 3 takes adverts 8 to 11. Cells past the last advert get null and hide.
        size_t number = size_t(pageNo - 1) * AdvertsOnPage + at++;
        cell->UpdateView(number < paper.adverts.size() ? paper.adverts[number] : nullptr);
    }
    side->Find("PageNo")->SetActive(isPrinted);
    side->Find("PageNo")->Get<TextLabel>()->text = Format("- {0} / {1} -", pageNo, paper.Pages());
    side->Find("SpecialAd")->SetActive(offersSpecial);
    side->Find("Empty")->SetActive(!isPrinted && !offersSpecial);
    if (!offersSpecial) return;
    // The player may have opened the paper again before the response to their purchase.
    auto ad = side->Find("SpecialAd")->Get<SpecialAdView>();
    LockStorage->Offer->Lock.Subscribe(ad.get(), [ad, special = paper.special](bool) { ad->Show(special); });
}
