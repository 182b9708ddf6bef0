/*
 * Checks whether a guest may leave something in another's town, and sends the mail that thanks
 * them. Each check throws a Refusal, so rules call them before they take payment or change the
 * town. Both ways of thanking end in SendThanks, with TownId() as a simulated owner and MyId() as
 * a real one.
 */
#include "services/rules/people/left_things.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/refused_words.h"

namespace Rules {
// The counter is the LetterNo of a LetterChangeRemove that is stored under 0.
int NewThingNo() { return ++StoredOrNew<LetterChangeRemove>(0).LetterNo; }

AvatarBag& Owner() { return *FindStored<AvatarBag>(TownId()); }

void NeedToBeGuest(int townRef) {
    bool isWelcome = TownId() != MyId() && TownId() != NpcTownId && !HasBlocked(TownId(), MyId());
    if (!isWelcome) throw Refusal{{"BadTownPermit"}};
    if (!std::ranges::count(Town().TownRefList, townRef)) throw Refusal{{"NotAddedTownRef"}};
}

void NeedLettersAllowed(Blueprint::PenaltyLimitActionType action) {
    // Reaching the limit is enough: with a limit of 3, the third point refuses.
    if (Me().PenaltyPoint >= RowWith(&Blueprint::PenaltyLimit::Action, action)->Limit)
        throw Refusal{{"BadPenaltyPoint"}};
    if (int(Owner().ParentControlMode) & int(ParentControlMode::ProtectLetterPackage))
        throw Refusal{{"BadParentControlMode"}};
}

void NeedAcceptableText(const std::string& text, int maxLength) {
    if (text.empty() || !IsDecent(text)) throw Refusal{{"BadText"}};
    if (CountTextCharacters(text) > maxLength) throw Refusal{{"OverflowText"}};
}

static void SendThanks(int64_t guest, int64_t owner, Thanks thanks) {
    auto mail = Make<SocialMail>();
    mail->Coin = RowWith(&Blueprint::ThanksReward::Type, thanks.reward)->Coin;
    SendMail(guest, thanks.mail, mail, owner);
}

void LetSimulatedOwnerThank(Thanks thanks) {
    if (IsSimulated(TownId())) SendThanks(MyId(), TownId(), thanks);
}

void Thank(int64_t guest, Thanks thanks) {
    if (!HasBlocked(MyId(), guest)) SendThanks(guest, MyId(), thanks);
}
}
