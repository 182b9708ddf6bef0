// What guests leave in a town for its owner: letters, parcels, roses and gifts. The thing lies in the town's bag; what it
// holds is kept under its number, and told only to the owner.
#pragma once
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
int NextLeftNo(); // of all four kinds, in all towns; never given twice

AvatarBag& Owner();          // of Town()
void NeedGuest(int townRef); // Me() is in the town of another player, who has that area and hasn't blocked him
// The owner's parents may have forbidden them, and the guest may be barred from sending them.
void NeedLettersAllowed(Blueprint::PenaltyLimitActionType action);
void NeedText(const std::string& text, int longest);

// Of the things in that area, `isThere` tells which count.
template<class Thing>
void NeedRoom(
    List<Ref<Thing>> things, int townRef, int16_t Blueprint::Town::* limit, bool (*isThere)(const Thing&) = nullptr) {
    auto counts = [&](auto& thing) { return thing->TownRef == townRef && (!isThere || isThere(*thing)); };
    if (std::ranges::count_if(things, counts) >= (*Row<Blueprint::Town>(townRef)).*limit)
        throw Refusal{{"OverflowTownLetter", "OverflowTownPackage", "OverflowTownFriendGift", "OverflowPosyCountMax"}};
}

// Lays a thing into Town(), and shows it to all who are there. What it costs its giver is the caller's affair.
struct LeftAt {
    int townRef;
    Ref<GrPos> pos;
};
void LeaveLetter(int64_t from, LeftAt at, const std::string& text);
void LeaveParcel(int64_t from, LeftAt at, int goods, int count, const std::string& text);
void LeaveRoses(int64_t from, LeftAt at, Ref<Blueprint::Posy> look, int count);
void LeaveGift(int64_t from, LeftAt at);               // some coins
bool HasLeftGift(int64_t from);                        // within the last day; also when it has been collected
Ref<Blueprint::Posy> PosyOf(int ticketRef, int count); // the largest that so many make; null: none

// What the new thing holds, with its giver's name and picture.
template<class Detail> Detail& Sign(int no, int64_t from) {
    auto& detail = Keep<Detail>(no);
    auto giver = InfoOf(from);
    if constexpr (requires { detail.SenderId; }) detail.SenderId = from;
    detail.Nickname = giver->Name;
    detail.SenderHead = giver->Head;
    return detail;
}

template<class Detail, class Thing> void ClearAway(List<Ref<Thing>> things, int32_t Thing::* no, auto isOver) {
    erase_if(things, [&](auto& thing) {
        if (!isOver(*thing)) return false;
        Forget<Detail>((*thing).*no);
        return true;
    });
}
// The clients let them fade by themselves.
template<class Detail, class Thing> void ClearExpired(List<Ref<Thing>> things, int32_t Thing::* no) {
    ClearAway<Detail>(things, no, [](auto& thing) { return thing.WillRemoveAt <= Now(); });
}

// By friends' mail, with a few coins. The cast thanks at once, others when they have seen what it is.
struct Thanks {
    Blueprint::SocialMailType mail;
    Blueprint::ThanksRewardType reward;
};
void ThankAtOnce(Thanks thanks);
void Thank(int64_t guest, Thanks thanks);
}
