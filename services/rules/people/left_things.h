// What guests leave in a town for its owner: letters, parcels, roses and gifts. The object is in the town's bag. Its
// content is stored under its number, and only the owner gets it.
#pragma once
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
int NewThingNo(); // the number for a letter, a parcel, roses or a gift; never used twice, in any town

AvatarBag& Owner();              // the owner of Town()
void NeedToBeGuest(int townRef); // refuses unless Me() is in another's town with that area, and isn't blocked
// Refuses if the owner's parents have forbidden letters and parcels, or if the guest has too many penalty points.
void NeedLettersAllowed(Blueprint::PenaltyLimitActionType action);
void NeedAcceptableText(const std::string& text, int maxLength);

// Refuses if the area already has as many things as `limit` allows. Only those for which `filter` returns true count.
template<class Thing>
void NeedBelowLimit(
    List<Ref<Thing>> things, int townRef, int16_t Blueprint::Town::* limit, bool (*filter)(const Thing&) = nullptr) {
    auto counts = [&](auto& thing) { return thing->TownRef == townRef && (!filter || filter(*thing)); };
    if (std::ranges::count_if(things, counts) >= (*Row<Blueprint::Town>(townRef)).*limit)
        throw Refusal{{"OverflowTownLetter", "OverflowTownPackage", "OverflowTownFriendGift", "OverflowPosyCountMax"}};
}

// The Leave functions put a thing into Town(), and show it to everybody there. The caller takes the payment.
struct LeftAt {
    int townRef;
    Ref<GrPos> pos;
};
void LeaveLetter(int64_t from, LeftAt at, const std::string& text);
void LeaveParcel(int64_t from, LeftAt at, int goods, int count, const std::string& text);
void LeaveRoses(int64_t from, LeftAt at, Ref<Blueprint::Posy> look, int count);
void LeaveGift(int64_t from, LeftAt at);                       // leaves some coins
bool HasRecentGiftFrom(int64_t from);                          // counts the last day's gifts, even collected ones
Ref<Blueprint::Posy> LargestPosyFor(int ticketRef, int count); // the largest bouquet for that many roses; null: none

// Returns a neighbour's words in the language of MyId(), which may have changed since they were written. Returns all other
// words as they are.
std::string InReadersLanguage(const std::string& words);

// The owner has read a letter for the first time.
struct LetterOpened {
    int64_t from;
};

// Returns the record for the content of the new thing, already with the giver's name and picture.
template<class Detail> Detail& Sign(int no, int64_t from) {
    auto& detail = StoredOrNew<Detail>(no);
    auto giver = InfoOf(from);
    if constexpr (requires { detail.SenderId; }) detail.SenderId = from;
    detail.Nickname = giver->Name;
    detail.SenderHead = giver->Head;
    return detail;
}

template<class Detail, class Thing> void ClearAway(List<Ref<Thing>> things, int32_t Thing::* no, auto isOver) {
    erase_if(things, [&](auto& thing) {
        if (!isOver(*thing)) return false;
        DeleteStored<Detail>((*thing).*no);
        return true;
    });
}
// Doesn't notify clients, because they remove expired things on their own.
template<class Detail, class Thing> void ClearExpired(List<Ref<Thing>> things, int32_t Thing::* no) {
    ClearAway<Detail>(things, no, [](auto& thing) { return thing.WillRemoveAt <= Now(); });
}

// Mail that thanks a guest, with a few coins. Simulated owners send it immediately, with LetSimulatedOwnerThank.
// Players send it once they have read or collected what was left, with Thank, unless they have blocked the guest.
struct Thanks {
    Blueprint::SocialMailType mail;
    Blueprint::ThanksRewardType reward;
};
void LetSimulatedOwnerThank(Thanks thanks);
void Thank(int64_t guest, Thanks thanks);
}
