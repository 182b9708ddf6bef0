/*
 * Fills the tips for letters and gifts and leads from them to leaving a gift. The letter tip adds
 * the price and the request for skipping the wait to HudSkipTip, while the daily gift tip inherits
 * its write action from HudGiftTip and only computes its own waiting time.
 */
#include "features/main_hud/tips/hud_gift_tip.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/gifts/leaving.h"
#include "net/net_message_context.h"
#include "requests/social/letter_requests.h"
#include "state/data_manager.h"
#include "state/tables/skip_prices.h"
#include "state/town/field_object_data.h"

COMPONENT(HudtipLetter, HudSkipTip, (), (OnClickWrite))
COMPONENT(HudGiftTip, HudTip, (type), (OnClickWrite))
COMPONENT(HudtipDailyGift, HudGiftTip)

void HudtipLetter::ShowRefill(const Refill& refill) {
    HudSkipTip::ShowRefill(refill);
    // Writing takes at least one letter in stock, so the button is disabled at a count of 0.
    write->enableButton = refill.count > 0;
}

void HudtipLetter::OnClickWrite() {
    Hide();
    Leaving::TryToLeaveGift(UILetterType::Letter);
}

int HudtipLetter::PriceOfSkip(DateTime endAt) const { return DataHelper::CalcCrystalOnSkipLetterWaiting(endAt); }

Ref<NetMessageContext> HudtipLetter::SendSkip(int crystals) { return NetworkHelper::SendLetterPaperAddNow(crystals); }

void HudGiftTip::OnClickWrite() {
    Hide();
    Leaving::TryToLeaveGift(type);
}

static DateTime MyGiftRemovedAt() { // DateTime(): the player has left no gift in this town
    DateTime latest;
    // Of several gifts from the player, the one removed last determines the wait.
    for (auto& [no, gift] : DataManager::Instance().FriendGifts)
        if (IsMe(gift->SenderId)) latest = std::max(latest, gift->WillRemoveAt);
    return latest;
}

void HudtipDailyGift::OnUpdateState() {
    // Without a gift, DateTime() lies before now, so the difference is negative and the button is
    // enabled.
    auto left = MyGiftRemovedAt() - ServerClock->Now();
    give->enableButton = left.Seconds() <= 0;
    label->text =
        give->enableButton ? StringUtil::GetUIString("HudDailyGift_Present") : StringUtil::GetShortTimeSpanString(left);
}
