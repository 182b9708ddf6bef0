// The bingo card: nine missions, and eight lines of three.
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/mail.h"
#include "protocol/ranch.h"
#include "protocol/town.h"
#include "services/rules/events/event_records.h"
#include <array>

namespace Rules {
namespace {
constexpr size_t BoxCount = 9;
constexpr std::array<std::array<int16_t, 3>, 8> BoxesOfLine{
    {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}, {1, 4, 7}, {2, 5, 8}, {3, 6, 9}, {1, 5, 9}, {3, 5, 7}}};

bool IsRunning(Ref<Bingo> card) { return card && Now() < card->ExpireAt; }

// ---- a new card

int CountOf(Blueprint::BingoActionBasis basis) {
    auto& home = *FindStored<TownBag>(MyId()); // the player may be in another town
    size_t animals = 0;
    // Adds up the animals of all ranches, because a goal based on livestock depends on the whole
    // town and not on one ranch.
    for (auto& ranch : home.RanchList) animals += ranch->LivestockList.size();
    switch (basis) {
    case Blueprint::BingoActionBasis::FarmCount: return int(home.FarmList.size());
    case Blueprint::BingoActionBasis::LivestockCount: return int(animals);
    case Blueprint::BingoActionBasis::FactoryCount: return int(home.FactoryList.size());
    default: return 1;
    }
}

Ref<BingoBox> BoxWith(const Blueprint::BingoMission& mission, size_t no) {
    // The upper bound of Range is exclusive, so 1 is added to let the reward reach Y.
    auto between = [](auto& range) { return Random::Range(int(range->X), int(range->Y) + 1); };
    // The goal grows with the player's town: an ActionCount of 3 with 4 farms gives 12. A player
    // with no farms gets 3, since a factor of 0 would make a goal of 0. The goal is set once and
    // doesn't change when the town grows.
    int goal = mission.ActionCount * std::max(CountOf(mission.ActionBasis), 1);
    return Make<BingoBox>(
        no, BingoBoxState::Opened, mission.Action, /*Value=*/0, goal, between(mission.Coin), between(mission.Exp));
}

// Draws nine different missions that the player's level allows, in random order.
std::vector<Ref<Blueprint::BingoMission>> RandomMissions() {
    std::vector<Ref<Blueprint::BingoMission>> missions;
    // Inserts each mission at a random place among those already chosen, including both ends. This
    // shuffles the list evenly, so the first nine are a fair draw.
    for (auto [no, row] : Table<Blueprint::BingoMission>())
        if (row->LevLimit <= MyLevel())
            missions.insert(missions.begin() + Random::Range(0, int(missions.size()) + 1), row);
    // The minimum matters when fewer than nine missions suit the level. A plain resize to nine
    // would fill the list with null missions.
    missions.resize(std::min(missions.size(), BoxCount));
    return missions;
}

Ref<Bingo> NewCard() {
    auto card = Make<Bingo>(Now() + Minutes(Constant(Blueprint::ConstantType::BingoPlayTimeMinute)));
    // The number is worked out before the box is added, so the boxes are numbered from 1 in the
    // order of the draw.
    for (auto& mission : RandomMissions()) Add(card->BoxList, BoxWith(*mission, card->BoxList.size() + 1));
    auto rewards =
        FindRow<Blueprint::BingoLine>([](auto& row) { return row.LevMin <= MyLevel() && MyLevel() <= row.LevMax; });
    for (auto& reward : {rewards->Line1, rewards->Line2, rewards->Line3, rewards->Line4, rewards->Line5, rewards->Line6,
             rewards->Line7, rewards->Line8})
        Add(card->LineList,
            Make<BingoLine>(card->LineList.size() + 1, BingoBoxState::Opened, reward->RewardType, reward->CountOrID));
    return card;
}

// A box counts as done when it is Closed or Rewarded. A missing box, which a card with fewer than
// nine missions has, keeps its lines from ever being full.
bool IsFull(const Bingo& card, const BingoLine& line) { // each of its missions has been done
    return std::ranges::none_of(BoxesOfLine[size_t(line.LineNo - 1)], [&](int16_t no) {
        auto box = Find(card.BoxList, &BingoBox::BoxNo, no);
        return !box || box->BoxState == BingoBoxState::Opened;
    });
}

// Mails what the player hadn't collected when the card expired, except experience. A line counts as complete even if
// its boxes weren't collected.
void SendUncollected(const Bingo& card) {
    auto gift = Make<Mail>();
    for (auto& box : card.BoxList)
        if (box->BoxState == BingoBoxState::Closed) gift->Coin += box->RewardCoin;
    for (auto& line : card.LineList) {
        // Asks IsFull instead of looking for Closed, because CompleteLinesOf closes a line only
        // after all its boxes are collected. RewardCountOrID is an amount for money and an item's
        // number for goods and tickets, of which the player gets one.
        if (line->LineState == BingoBoxState::Rewarded || !IsFull(card, *line)) continue;
        auto reward = Make<RewardItem>(line->RewardCountOrID, 1);
        switch (line->RewardType) {
        case Blueprint::BingoLineRewardType::Coin: gift->Coin += line->RewardCountOrID; break;
        case Blueprint::BingoLineRewardType::Crystal: gift->Crystal += line->RewardCountOrID; break;
        case Blueprint::BingoLineRewardType::Heart: gift->Heart += line->RewardCountOrID; break;
        case Blueprint::BingoLineRewardType::Stuff: Add(gift->Stuff, reward); break;
        case Blueprint::BingoLineRewardType::Ticket: Add(gift->Ticket, reward); break;
        default: break;
        }
    }
    // Prevents an empty mail. A full line that is still Opened has at least one box that is
    // Closed, so these two searches find every card with something to collect.
    bool hasWaited = FindBy(card.BoxList, &BingoBox::BoxState, BingoBoxState::Closed) ||
                     FindBy(card.LineList, &BingoLine::LineState, BingoBoxState::Closed);
    if (hasWaited) MailUncollected(gift);
}

void GiveNewCard() {
    // The old card must be mailed before it is replaced. A player's first card has none before it.
    if (Me().Bingo) SendUncollected(*Me().Bingo);
    Me().Bingo = NewCard();
}
}

// Returns the current card if it hasn't expired, because a deed may have brought it just before this request.
RULE(BingoOpen) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::Bingo);
    if (!IsRunning(Me().Bingo)) GiveNewCard();
    Tell(Make<BingoChangeAdd>(Me().Bingo));
}

// A saved card may have a mission that the tables no longer contain. The client would show it without text, so another
// mission replaces it.
ON(Arrival) {
    if (TownId() != MyId() || !IsRunning(Me().Bingo)) return;
    auto boxes = Me().Bingo->BoxList;
    // Looks at the boxes as they are at that moment, so a mission put in by an earlier replacement
    // isn't chosen again for a later box.
    auto isNew = [&](auto& row) { return row.LevLimit <= MyLevel() && !Find(boxes, &BingoBox::Action, row.Action); };
    for (auto& box : boxes) {
        // Boxes that are done keep their mission, so their reward isn't lost. A replaced box keeps
        // its number, and therefore its lines, but starts again at 0. If no other mission suits
        // the player, the old one stays.
        if (box->BoxState != BingoBoxState::Opened || RowWith(&Blueprint::BingoMission::Action, box->Action)) continue;
        if (auto mission = FindRow<Blueprint::BingoMission>(isNew)) box = BoxWith(*mission, size_t(box->BoxNo));
    }
}

// ---- playing it

// Clients request a new card only where the board stands. What the player does elsewhere counts for the new card, too.
ON(Deed) {
    if (!Me().Bingo || !CanTell<BingoChangeBoxState>()) return;
    // An expired card is replaced before counting, so this deed already counts for the new one.
    if (!IsRunning(Me().Bingo)) {
        GiveNewCard();
        Tell(Make<BingoChangeAdd>(Me().Bingo));
    }
    for (auto& box : Me().Bingo->BoxList) {
        if (box->BoxState != BingoBoxState::Opened || !event.Is(box->Action)) continue;
        box->Value += event.count;
        // Closed means done but not yet collected, and Rewarded means collected. A deed may pass
        // the goal: from 2 of 3, a count of 5 gives 7 and closes the box, which then stops
        // counting.
        if (box->Value >= box->GoalValue) box->BoxState = BingoBoxState::Closed;
        Tell(From<BingoChangeBoxState>(box));
    }
}

// Closes each line whose three boxes are all collected, which lets the player collect the line.
// One box can complete several lines at once: box 5 is part of four.
static void CompleteLinesOf(const Bingo& card) {
    auto isCollected = [&](int16_t no) {
        auto box = Find(card.BoxList, &BingoBox::BoxNo, no);
        return box && box->BoxState == BingoBoxState::Rewarded;
    };
    for (auto& line : card.LineList) {
        if (line->LineState != BingoBoxState::Opened) continue;
        if (!std::ranges::all_of(BoxesOfLine[size_t(line->LineNo - 1)], isCollected)) continue;
        line->LineState = BingoBoxState::Closed;
        Tell(From<BingoChangeLineState>(line));
    }
}

RULE(BingoBoxCollect) {
    // The expiry isn't checked, so a player can still collect from an expired card until
    // GiveNewCard replaces it. What is collected here becomes Rewarded and is left out of the
    // mail.
    auto card = Need(Me().Bingo, BingoResult::BadBingoId);
    auto box = Need(Find(card->BoxList, &BingoBox::BoxNo, req.BoxNo), BingoResult::BadBoxNo);
    Need(box->BoxState == BingoBoxState::Closed, BingoResult::BadBoxState);
    box->BoxState = BingoBoxState::Rewarded;
    Earn(Coin, box->RewardCoin);
    AddExp(box->RewardExp);
    Tell(From<BingoChangeBoxState>(box));
    CompleteLinesOf(*card);
}

static void GainLineReward(const BingoLine& line) {
    switch (line.RewardType) {
    case Blueprint::BingoLineRewardType::Coin: return Earn(Coin, line.RewardCountOrID);
    case Blueprint::BingoLineRewardType::Crystal: return Earn(Crystal, line.RewardCountOrID);
    case Blueprint::BingoLineRewardType::Heart: return Earn(Heart, line.RewardCountOrID);
    case Blueprint::BingoLineRewardType::Stuff: return Gain(line.RewardCountOrID, 1);
    case Blueprint::BingoLineRewardType::Ticket: return Gain(Stock::Ticket, line.RewardCountOrID, 1);
    default: break;
    }
}

RULE(BingoLineCollect) {
    auto card = Need(Me().Bingo, BingoResult::BadBingoId);
    auto line = Need(Find(card->LineList, &BingoLine::LineNo, req.LineNo), BingoResult::BadLineNo);
    Need(line->LineState == BingoBoxState::Closed, BingoResult::BadLineState);
    line->LineState = BingoBoxState::Rewarded;
    GainLineReward(*line);
    Tell(From<BingoChangeLineState>(line));
    // Announced last, when the line is already paid and reported, because ON(Deed) can replace a
    // card that has expired.
    AnnounceDeed(Blueprint::DailyMissionAction::BingoLineCollect);
}
}
