/*
 * Fills the tips about things that refill, and sells an early refill for crystals. OnSetupView
 * writes the texts that stay and starts a routine, which reads a new Refill each second and hands
 * it to the virtual ShowRefill. HudSkipTip extends that method with a price, and leaves the
 * price's calculation and the request to its subclasses.
 */
#include "features/main_hud/tips/hud_refill_tip.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/main_hud/shown_town.h"
#include "net/net_message_context.h"
#include "requests/avatar/helping_hand_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(HudRefillTip, HudTip, (kind, fullTextID, intervalTextID))
COMPONENT(HudSkipTip, HudRefillTip, (), (OnClickSkipCoolTime))
COMPONENT(HudtipSpecialty, HudSkipTip)

void HudRefillTip::OnSetupView() {
    HudTip::OnSetupView();
    description->Get<TextLabel>()->text =
        StringUtil::GetUIString(description->stringID, std::to_string(Refill::MaxUsesPerTown(kind)));
    interval->SetActive(!intervalTextID.empty());
    if (!intervalTextID.empty()) interval->text = IntervalText();
    // This text stays if the routine below ends before its first ShowRefill, which otherwise
    // replaces it with the countdown or the full text.
    timeLabel->text = StringUtil::GetUIString("Hudtip_OnVisits");
    StartRoutine(CountDownToRefill());
}

std::string HudRefillTip::IntervalText() const {
    Refill refill = Refill::Of(kind);
    // The specialty hand's wait is written as a full time span. For the other kinds only the
    // number of whole hours is passed, so their text has to supply the unit.
    std::string time = kind == RefillKind::SpecialtyHand ? StringUtil::GetFullTimeSpanString(refill.coolTime)
                                                         : std::to_string(int(refill.coolTime.Hours()));
    return StringUtil::GetUIString(intervalTextID, time, std::to_string(refill.max));
}

Routine HudRefillTip::CountDownToRefill() {
    while (GetShownTownKind() == ShownTown::Resident || GetShownTownKind() == ShownTown::Npc) {
        Refill refill = Refill::Of(kind);
        // ShowRefill reads `nextAt` without checking it, so the routine must end here when there
        // is no next refill.
        if (!refill.nextAt) break;
        ShowRefill(refill);
        YIELD(WaitForRealSeconds(1));
    }
}

void HudRefillTip::ShowRefill(const Refill& refill) {
    timeButton->spriteName = refill.IsFull() ? "Main_ContentBg_InBallo5Off" : "Main_ContentBg_InBallo5";
    timeLabel->text = refill.IsFull() ? StringUtil::GetUIString(fullTextID)
                                      : StringUtil::GetShortTimeSpanString(*refill.nextAt - ServerClock->Now());
}

// ---- skipping the wait

void HudSkipTip::ShowRefill(const Refill& refill) {
    HudRefillTip::ShowRefill(refill);
    // The price appears only when nothing is left and a wait is running. With one use left, the
    // player has no need to pay.
    crystal->SetActive(refill.count == 0 && !refill.IsFull());
    crystal->Set(TItem::Crystals(PriceOfSkip(*refill.nextAt)));
}

void HudSkipTip::OnClickSkipCoolTime() {
    Refill refill = Refill::Of(kind);
    if (refill.count > 0) return ShowRefill(refill); // bought in a tip that the player has closed since
    int cost = PriceOfSkip(*refill.nextAt);
    if (!TItem::Crystals(cost).PlayerHasEnough()) return Screens::ShowDiamondShopWidget();
    // The lock lives in LockStorage and not in the tip, so closing and reopening the tip doesn't
    // allow a second purchase while the first is under way.
    auto purchase = LockStorage->Refill;
    if (!purchase->TryLock()) return;
    SendSkip(cost)->Unlock(purchase)->Then(object, [SELF] {
        ShowRefill(Refill::Of(kind)); // immediately, because a second tap would buy another refill
    });
}

int HudtipSpecialty::PriceOfSkip(DateTime endAt) const { return DataHelper::CalcCrystalOnSkipSpecialtyHand(endAt); }

Ref<NetMessageContext> HudtipSpecialty::SendSkip(int crystals) {
    return NetworkHelper::SendAvatarSpecialtyMakerHandCoolTimeSkip(crystals);
}
