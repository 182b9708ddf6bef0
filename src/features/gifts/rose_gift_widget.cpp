/*
 * Lets a guest give roses and the owner of the town receive them, on one screen whose mode depends
 * on whether detail is set. When giving, the chosen kind and the spinner's count feed ShowCounts,
 * which refreshes the remaining numbers and buttons, and OnClickGiftRose sends both. When
 * receiving, the view is filled from detail, and collecting closes the screen. While a request
 * holds the lock, the screen can't be closed and the choice can't be changed.
 */
#include "features/gifts/rose_gift_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/gifts/leaving.h"
#include "features/gifts/roses.h"
#include "features/gifts/sender.h"
#include "net/net_message_context.h"
#include "protocol/farm.h"
#include "requests/social/left_things_requests.h"
#include "state/town/visiting.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RoseGiftWidget, PopupBaseType1, (),
    (OnClickPinkRose, OnClickRedRose, OnChangeCount, OnClickPlus100, OnClickMinus100, OnClickGiftRose, OnClickRoseShop,
        OnClickReceive, OnClickInfo, OnClickVisit))

void RoseGiftWidget::SetReadMode(int posyNo, Ref<Orvo::PosyDetail> received) {
    no = posyNo;
    detail = received;
}

void RoseGiftWidget::OnUpdateView() {
    writeView->SetActive(!detail);
    readView->SetActive(bool(detail));
    if (detail)
        ShowReceivedRoses();
    else
        ResetCurTicketCount();
}

void RoseGiftWidget::OnClickClose() {
    // Callbacks that close the screen after a request depend on the lock being released first,
    // because this does nothing while it is held.
    if (!requests->IsLocked()) PopupBaseType1::OnClickClose();
}

// ---- giving

int RoseGiftWidget::OwnedCount() const { return OwnedRoses(isSelectRedRose ? RedRoseBud : PinkRose); }

void RoseGiftWidget::Choose(bool isRed) {
    // The exchange stores the new kind and returns the old one, so tapping the kind already chosen
    // keeps the count. The lock is tested first, so during a request nothing is stored.
    if (!requests->IsLocked() && std::exchange(isSelectRedRose, isRed) != isRed) ResetCurTicketCount();
}

void RoseGiftWidget::ResetCurTicketCount() {
    // With 7 roses the range is 1 to 7. With none it is 0 to 0, and the give button is then
    // disabled. The bounds are set before the value, so that they already fit the chosen kind.
    count->minValue = std::min(1, OwnedCount());
    count->maxValue = OwnedCount();
    count->SetValue(1);
    ShowCounts();
}

void RoseGiftWidget::ShowCounts() {
    const int chosen = count->value();
    auto show = [&](auto& slot, auto& left, auto& mark, Rose kindOfRose, bool isChosen) {
        slot->SetItem(TItemType::Ticket, kindOfRose, /*count=*/1);
        // Shows what would remain after the gift: of 30 roses with 12 chosen, 18. The kind that
        // isn't chosen shows its full number.
        left->text = ToNumberString(OwnedRoses(kindOfRose) - (isChosen ? chosen : 0));
        mark->SetActive(isChosen);
    };
    show(pink, pinkLeft, pinkMark, PinkRose, !isSelectRedRose);
    show(red, redLeft, redMark, RedRoseBud, isSelectRedRose);
    plus100->enableButton = chosen < OwnedCount();
    minus100->enableButton = chosen > 1;
    give->enableButton = chosen > 0;
    about->text = StringUtil::GetUIString(isSelectRedRose ? "RoseGift_AboutBuds" : "RoseGift_AboutPink");
    hint->text = StringUtil::GetUIString(OwnedCount() > 0 ? "RoseGift_Desc2" : "RoseGift_Desc3");
}

static constexpr int manyRoses = 100;

void RoseGiftWidget::OnClickPlus100() {
    // Stops at what the player owns: with 120 roses, 50 goes to 120, not 150.
    if (!requests->IsLocked()) count->UpdateValue(std::min(count->value() + manyRoses, OwnedCount()));
}

void RoseGiftWidget::OnClickMinus100() {
    // Stops at 1, so 60 goes to 1.
    if (!requests->IsLocked()) count->UpdateValue(std::max(count->value() - manyRoses, 1));
}

void RoseGiftWidget::OnClickGiftRose() {
    if (!IsExpanded() || requests->IsLocked() || count->value() < 1) return;
    // Tested before the lock is taken, so going to the guide leaves nothing locked.
    if (!Leaving::IsPlayersCellFree()) return Leaving::OpenPlaceGuide(UILetterType::Posy);
    // The result isn't needed, since the lock was found free at the top of this method.
    requests->TryLock();
    NetworkHelper::SendPosyAdd(isSelectRedRose ? RedRoseBud : PinkRose, count->value(), Leaving::PlayersGridPos())
        ->Unlock(requests)
        ->OnSuccess(object, [SELF] { OnClickClose(); });
}

void RoseGiftWidget::OnClickRoseShop() {
    // Purchases can raise the number owned, so the callback sets the spinner's range again. This
    // also puts the count back to 1.
    if (!requests->IsLocked())
        Screens::ShowRoseShopWidget(GOAction<>::New(object)->OnLive([SELF] { ResetCurTicketCount(); }));
}

// ---- receiving

void RoseGiftWidget::ShowReceivedRoses() {
    // Every reference other than PinkRose is shown as buds.
    Rose shown = detail->TicketRef == PinkRose ? PinkRose : RedRoseBud; // buds don't open until they are received
    from->text = StringUtil::GetUIString("From", detail->Nickname);
    kind->text = StringUtil::GetUIString(shown == PinkRose ? "Rose_Pink" : "Rose_Red_Bud");
    opens->SetActive(shown == RedRoseBud);
    roses->SetItem(TItemType::Ticket, shown, detail->TicketCount);
    profile->SetHead(detail->SenderId, detail->SenderHead);
    visit->SetActive(Visiting::MayTravel());
}

void RoseGiftWidget::OnClickReceive() {
    if (!IsExpanded() || !requests->TryLock()) return;
    NetworkHelper::SendPosyCollect(no, detail->SenderId)->Unlock(requests)->Then(object, [SELF] { OnClickClose(); });
}

// Needs detail, which is null in write mode, so this must be reached only from the read view. The
// same holds for OnClickReceive and OnClickVisit.
void RoseGiftWidget::OnClickInfo() { Sender::ShowProfile(detail->SenderId); }

void RoseGiftWidget::OnClickVisit() {
    if (requests->IsLocked()) return;
    Sender::Visit(detail->SenderId);
}
