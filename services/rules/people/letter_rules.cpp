// Letters that guests leave. Letter paper is refilled over time, or for crystals.
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "services/rules/people/left_things.h"

namespace Rules {
using enum Blueprint::ConstantType;
constexpr Thanks ForLetter{Blueprint::SocialMailType::LetterThanks, Blueprint::ThanksRewardType::Letter};

static void ClearExpiredLetters() { ClearExpired<LetterDetail>(Town().LetterList, &Letter::LetterNo); }

// Searches MyTown(), so only the owner can name a letter. One that has expired but is still in the
// list counts as missing.
static Ref<Letter> MyLetter(int no) {
    auto letter = Find(MyTown().LetterList, &Letter::LetterNo, no);
    return Need(letter && letter->WillRemoveAt > Now() ? letter : nullptr, LetterResult::BadLetterNo);
}

void LeaveLetter(int64_t from, LeftAt at, const std::string& text) {
    auto letter = Make<Letter>(
        NewThingNo(), at.townRef, at.pos, LetterState::Unread, Now() + Days(Constant(LetterExpireTimeDay)));
    auto& detail = Sign<LetterDetail>(letter->LetterNo, from);
    detail.SendAt = Now();
    detail.Text = text;
    TellTown(Make<LetterChangeAdd>(Add(Town().LetterList, letter)));
}

// The checks run before anything is added, and the sheet of paper is taken last, so a refused
// letter costs none.
RULE(LetterAdd) {
    NeedToBeGuest(req.TownRef);
    NeedLettersAllowed(Blueprint::PenaltyLimitActionType::LetterAdd);
    NeedAcceptableText(req.Text, Constant(LetterTextLengthMax));
    // Expired letters would otherwise still count against LetterCountMax.
    ClearExpiredLetters();
    NeedBelowLimit(Town().LetterList, req.TownRef, &Blueprint::Town::LetterCountMax);
    Need(LetterPapers().Take(), LetterResult::UnderflowLetterPaper);
    LeaveLetter(MyId(), {req.TownRef, req.Pos}, req.Text);
    ack.LetterPaperInfo = Me().LetterPaperInfo;
    LetSimulatedOwnerThank(ForLetter);
    AnnounceDeed(Blueprint::MainQuestActionType::LetterAdd);
}

RULE(LetterRead) {
    auto letter = MyLetter(req.LetterNo);
    ack.LetterDetail = FindStored<LetterDetail>(letter->LetterNo);
    ack.LetterDetail->Text = InReadersLanguage(ack.LetterDetail->Text);
    // Reading again returns the content, but neither thanks the sender nor announces the letter a
    // second time.
    if (letter->State == LetterState::Read) return;
    letter->State = LetterState::Read;
    // A letter with three days left now goes in one day. One with five hours left keeps its five
    // hours.
    letter->WillRemoveAt = std::min(letter->WillRemoveAt, Now() + Days(1));
    TellTown(From<LetterChangeState>(letter));
    Thank(ack.LetterDetail->SenderId, ForLetter);
    Announce(LetterOpened{ack.LetterDetail->SenderId});
}

RULE(LetterRemove) {
    auto letter = MyLetter(req.LetterNo);
    Remove(MyTown().LetterList, letter);
    // ClearExpired finds content only through letters in the list, so it couldn't delete this one
    // later.
    DeleteStored<LetterDetail>(letter->LetterNo);
    TellTown(From<LetterChangeRemove>(letter));
}

RULE(LetterPaperAddNow) {
    RefillingTokens papers = LetterPapers();
    // Adds the sheets that are already due, so that nobody pays for them.
    papers.Refill();
    Need(papers.count < papers.limit, LetterResult::BadLetterPaperCount);
    PayCrystals(PriceOfWait(papers.updatedAt + papers.period, &Blueprint::TimeCost::LetterTime), req.CostCrystal);
    ++papers.count;
    // The bought sheet replaces the one being waited for, so the next wait starts now.
    papers.updatedAt = Now();
    ack.LetterPaperInfo = Me().LetterPaperInfo;
}

ON(Arrival) { ClearExpiredLetters(); }
// Empties the town whatever the letters' age. Arrive announces this for a simulated town that
// nobody is in.
ON(Renewal) {
    ClearAway<LetterDetail>(Town().LetterList, &Letter::LetterNo, [](auto&) { return true; });
}
}
