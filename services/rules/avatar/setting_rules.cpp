// What players can set: the parental lock, notifications, and the codes that they redeem.
#include "engine/object/parse.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "services/rules/player.h"

namespace Rules {
// ---- the parental lock
// The service only gets and returns a hash of the PIN.
RULE(ParentControlModify) {
    Need(req.Mode != ParentControlMode::None && !req.Password.empty(), ParentControlResult::BadPreferenceList);
    Me().ParentControlMode = req.Mode;
    Me().ParentControlPassword = req.Password;
}

RULE(ParentControlRemove) {
    Me().ParentControlMode = ParentControlMode::None;
    Me().ParentControlPassword.clear();
}

// ---- notifications
RULE(AvatarPushEnable) { ack.Enable = StoredOrNew<AvatarPushEnableReq>(MyId()).Enable = req.Enable; }

bool WantsNotifications() {
    auto chosen = FindStored<AvatarPushEnableReq>(MyId());
    return !chosen || chosen->Enable;
}

// ---- coupon and gift codes
// Each player can redeem each code once.
namespace {
struct Code {
    const char* name;
    int coin, crystal, heart;
};
constexpr Code codes[] = {{"welcome", 400, 0, 0}, {"lantern", 0, 5, 0}, {"goodneighbour", 0, 0, 20}};
constexpr const char* expiredCodes[] = {"opening"};

enum class Redeemed { Now, Before, TooLate, Never };

Redeemed Redeem(const std::string& typed) {
    std::string name = LowerCase(std::string(Trimmed(typed)));
    if (std::ranges::count(expiredCodes, name)) return Redeemed::TooLate;
    auto code = std::ranges::find(codes, name, &Code::name);
    if (code == std::end(codes)) return Redeemed::Never;
    if (HasRedeemed(name)) return Redeemed::Before;
    StoredOrNew<CouponRewardCollectReq>(MyId()).Code += name + ";"; // all codes that the player has redeemed
    auto mail = Make<Mail>();
    mail->Coin = code->coin;
    mail->Crystal = code->crystal;
    mail->Heart = code->heart;
    SendMail(MyId(), Blueprint::MailType::Coupon, mail);
    return Redeemed::Now;
}
}

bool HasRedeemed(const std::string& code) {
    auto known = FindStored<CouponRewardCollectReq>(MyId());
    return known && known->Code.find(code + ";") != std::string::npos;
}

RULE(CouponRewardCollect) {
    auto outcome = Redeem(req.Code);
    Need(outcome != Redeemed::Never, CouponResult::BadCode);
    Need(outcome != Redeemed::TooLate, CouponResult::ExpiredCode);
    Need(outcome != Redeemed::Before, CouponResult::AlreadyRewardedPack);
}

RULE(NotificationGiftCollect) {
    auto outcome = Redeem(req.NotificationGiftId);
    Need(outcome != Redeemed::Never, NotificationGiftResult::BadNotificationGiftId);
    Need(outcome != Redeemed::TooLate, NotificationGiftResult::AlreadyExpired);
    Need(outcome != Redeemed::Before, NotificationGiftResult::AlreadyRewarded);
}

// Enables coupons in the settings of clients from this app store.
ON(Arrival) {
    constexpr auto store = MarketType::GooglePlayStore;
    auto options = Me().MarketOptionList;
    if (!Find(options, &MarketOption::OptionType, MarketOptionType::Coupon))
        Add(options, Make<MarketOption>(MarketOptionType::Coupon, store, /*active=*/true));
}
}
