// Gifts of a few coins. Each guest can leave one a day. A collected gift disappears, but stays in the bag until that
// day is over, so that the giver can't leave another.
#include "protocol/constant.h"
#include "services/rules/people/left_things.h"

namespace Rules {
using enum Blueprint::ConstantType;
constexpr Thanks ForGift{Blueprint::SocialMailType::FriendGiftThanks, Blueprint::ThanksRewardType::FriendGift};

static void ClearExpiredGifts() { ClearExpired<FriendGiftDetail>(Town().FriendGiftList, &FriendGift::FriendGiftNo); }

// Looks only in the caller's own town. An expired gift is refused even if it hasn't been cleared
// yet, and a collected one is still in the list, so its state must be checked too.
static Ref<FriendGift> MyGift(int no) {
    auto gift = Find(MyTown().FriendGiftList, &FriendGift::FriendGiftNo, no);
    Need(gift && gift->WillRemoveAt > Now(), FriendGiftResult::BadFriendGiftNo);
    Need(gift->State == FriendGiftState::Unread, FriendGiftResult::BadFriendGiftState);
    return gift;
}

// The state is deliberately not part of the test, because a collected gift counts as well until it
// expires.
bool HasRecentGiftFrom(int64_t from) {
    return std::ranges::any_of(
        Town().FriendGiftList, [&](auto& gift) { return gift->SenderId == from && gift->WillRemoveAt > Now(); });
}

void LeaveGift(int64_t from, LeftAt at) {
    auto gift = Make<FriendGift>(NewThingNo(), at.townRef, at.pos, FriendGiftState::Unread,
        Now() + Minutes(Constant(FriendGiftExpireTimeMinute)), from);
    // Both limits can occur: for 10 and 20, the remainder of a division by 11 is 0 to 10, which
    // gives 10 to 20 coins. `most` mustn't be below `least`. The amount goes into the separate
    // detail, so the gift announced to the town doesn't reveal it.
    const int least = Constant(FriendGiftObtainCoinMin), most = Constant(FriendGiftObtainCoinMax);
    Sign<FriendGiftDetail>(gift->FriendGiftNo, from).Coin =
        least + int(DiceOf(from, Now())() % unsigned(most - least + 1));
    TellTown(Make<FriendGiftChangeAdd>(Add(Town().FriendGiftList, gift)));
}

// Expired gifts are cleared first. The limit counts unread gifts only, so collected ones that are
// kept as a record of the giver take no place.
RULE(FriendGiftAdd) {
    NeedToBeGuest(req.TownRef);
    ClearExpiredGifts();
    Need(!HasRecentGiftFrom(MyId()), FriendGiftResult::AlreadyExist);
    NeedBelowLimit(
        Town().FriendGiftList, req.TownRef, &Blueprint::Town::FriendGiftCountMax,
        +[](const FriendGift& gift) { return gift.State == FriendGiftState::Unread; });
    LeaveGift(MyId(), {req.TownRef, req.Pos});
    LetSimulatedOwnerThank(ForGift);
}

// Reading leaves the state alone, so the owner can look at a gift again until they collect it.
RULE(FriendGiftRead) { ack.FriendGiftDetail = FindStored<FriendGiftDetail>(MyGift(req.FriendGiftNo)->FriendGiftNo); }

RULE(FriendGiftCollect) {
    auto gift = MyGift(req.FriendGiftNo);
    Earn(Coin, FindStored<FriendGiftDetail>(gift->FriendGiftNo)->Coin);
    // From now on MyGift refuses this gift, so its coins can't be collected twice.
    gift->State = FriendGiftState::Collected;
    TellTown(From<FriendGiftChangeState>(gift));
    Thank(gift->SenderId, ForGift);
}

ON(Arrival) { ClearExpiredGifts(); }
// A renewed town gets room for new gifts, but the old ones are only marked, not removed.
// HasRecentGiftFrom still finds them, so a guest can't give again on the same day.
ON(Renewal) {
    for (auto& gift : Town().FriendGiftList) gift->State = FriendGiftState::Collected;
}
}
