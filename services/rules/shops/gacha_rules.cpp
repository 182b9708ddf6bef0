// The capsule machine: a board of twelve prizes, from which a player can draw up to five for tickets.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/gacha.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "services/rules/player.h"
#include "services/rules/town/invitations.h"

namespace Rules {
using enum GachaResult;
using Blueprint::ConstantType;
using Blueprint::GachaItemType;
using Blueprint::PermitActionType;

static constexpr int boxes = 12, elTicket = 2000;

// ---- the board

static int RandomGrade(std::mt19937& dice) {
    auto rates = Row<Blueprint::GachaGrade>(1);
    std::discrete_distribution<int> grades({double(rates->Grade1Rate), double(rates->Grade2Rate),
        double(rates->Grade3Rate), double(rates->Grade4Rate), double(rates->Grade5Rate), double(rates->Grade6Rate)});
    return 1 + grades(dice);
}

static void AddBox(Gacha& board, int grade, GachaItemType type, int item, int count) {
    auto list = board.BoxList;
    Add(list, Make<GachaBox>(int(list.size()) + 1, grade, GachaBoxState::Opened, type, item, count));
}

// Coins and goods with a LevLimit are no longer prizes ten levels later: players who bake cakes don't want bread.
// Invitations are no longer prizes once nobody needs them.
static bool IsOutgrown(const Blueprint::Gacha& prize) {
    if (prize.Type == GachaItemType::Ticket && IsUselessInvitation(prize.Stuff)) return true;
    constexpr int levelsFromFirst = 10;
    bool isSoonOutgrown = prize.Type == GachaItemType::Coin || prize.Type == GachaItemType::Stuff;
    return isSoonOutgrown && prize.LevLimit > 0 && MyLevel() >= prize.LevLimit + levelsFromFirst;
}

// Fills the board: one prize of each of the two highest grades, the others of lower grades. No prize appears twice.
static void FillBoard(Gacha& board, std::mt19937& dice) {
    constexpr int grades[boxes] = {1, 2, 6, 1, 3, 2, 5, 1, 4, 3, 2, 1};
    std::vector<Ref<Blueprint::Gacha>> prizes;
    for (auto [id, row] : Table<Blueprint::Gacha>())
        if (row->LevLimit <= MyLevel() && !IsOutgrown(*row)) prizes.push_back(row);
    std::ranges::shuffle(prizes, dice);
    for (int grade : grades) {
        auto prize = std::ranges::find(prizes, grade, [](auto& row) { return row->Grade; });
        int count = (*prize)->MinNum + int(dice() % unsigned((*prize)->MaxNum - (*prize)->MinNum + 1));
        AddBox(board, (*prize)->ShowGrade, (*prize)->Type, (*prize)->Stuff, count);
        prizes.erase(prize);
    }
}

// Returns true until the player can invite the dweller El. Until then, each board's first draws give tickets for her.
static bool NeedsTicketsForEl() {
    auto elsRow = RowWith(&Blueprint::Dweller::TicketID, elTicket);
    auto& info = FindStored<TownBag>(MyId())->DwellerInfo;
    bool isHere = info && Find(info->DwellerList, &Dweller::DwellerGroupRef, elsRow->GroupID);
    return !isHere && OwnedCount(Stock::Ticket, elTicket) < elsRow->TicketAmount;
}

static Ref<Gacha> NewBoard() {
    auto board = Make<Gacha>();
    board->ExpireAt = Now() + Minutes(Constant(ConstantType::GachaRenewCoolTimeMinute));
    board->NextFreeTicketAt = Me().Gacha ? Me().Gacha->NextFreeTicketAt : JustNow();
    if (NeedsTicketsForEl())
        for (auto [id, row] : Table<Blueprint::GachaTutorial>())
            AddBox(*board, row->ShowGrade, row->ItemType, row->ItemID, row->Amount);
    else {
        auto dice = DiceOf(MyId(), Now());
        FillBoard(*board, dice);
    }
    return board;
}

ON(Arrival) { // the board exists from the first day on, because it stores when the next free ticket is due
    if (TownId() == MyId() && !IsSimulated(MyId()) && !Me().Gacha) Me().Gacha = NewBoard();
}

RULE(GachaRenew) {
    NeedPermit(PermitActionType::Gacha);
    Me().Gacha = NewBoard();
    Tell(Make<GachaChangeRenew>(Me().Gacha));
}

// ---- drawing

static Ref<GachaBox> NextTutorialBox(const Gacha& board) {
    Ref<Blueprint::GachaTutorial> first;
    for (auto [id, row] : Table<Blueprint::GachaTutorial>()) {
        auto box = Find(board.BoxList, &GachaBox::BoxNo, int16_t(id));
        bool isHere = box->BoxState == GachaBoxState::Opened && box->ItemType == row->ItemType &&
                      box->ItemRef == row->ItemID && box->ItemCount == row->Amount;
        if (row->PickOrder > 0 && isHere && (!first || row->PickOrder < first->PickOrder)) first = row;
    }
    return first ? Find(board.BoxList, &GachaBox::BoxNo, int16_t(first->ID)) : nullptr;
}

static Ref<GachaBox> PickBox(const Gacha& board) {
    if (auto box = NeedsTicketsForEl() ? NextTutorialBox(board) : nullptr) return box;
    auto& dice = Random::generator->bits;
    std::vector<Ref<GachaBox>> left;
    for (auto& box : board.BoxList)
        if (box->BoxState == GachaBoxState::Opened) left.push_back(box);
    for (int grade = RandomGrade(dice); grade > 0; --grade) { // if a grade is gone, the next lower one is drawn
        std::vector<Ref<GachaBox>> ofGrade;
        std::ranges::copy_if(left, std::back_inserter(ofGrade), [&](auto& box) { return box->DisplayGrade == grade; });
        if (!ofGrade.empty()) return PickOne(ofGrade, dice);
    }
    return PickOne(left, dice);
}

static void GivePrize(const GachaBox& box) {
    switch (box.ItemType) {
    case GachaItemType::Coin: return Earn(Coin, box.ItemCount);
    case GachaItemType::Crystal: return Earn(Crystal, box.ItemCount);
    case GachaItemType::Heart: return Earn(Heart, box.ItemCount);
    case GachaItemType::Equipment: return Gain(Stock::Equipment, box.ItemRef, box.ItemCount);
    case GachaItemType::Furniture: return Gain(Stock::Furniture, box.ItemRef, box.ItemCount);
    case GachaItemType::Ticket: return Gain(Stock::Ticket, box.ItemRef, box.ItemCount);
    case GachaItemType::Artifact: return Gain(Stock::Artifact, box.ItemRef, box.ItemCount);
    default: return Gain(Stock::Stuff, box.ItemRef, box.ItemCount);
    }
}

static Ref<GachaChangePick> NewPickChange(int64_t player, const std::string& name, const GachaBox& box) {
    return Make<GachaChangePick>(player, name, box.DisplayGrade, box.ItemType, box.ItemRef, box.ItemCount);
}

RULE(GachaPick) {
    NeedPermit(PermitActionType::Gacha);
    auto board = Need(Me().Gacha, BadGacha);
    Need(Now() < board->ExpireAt, BadPickCountOrExpireDate);
    Need(board->PickCount < Constant(ConstantType::GachaPickCountMax), OverflowPickCount);
    auto cost = Need(Row<Blueprint::GachaCost>(board->PickCount + 1), BadGachaCostData);
    Spend(Stock::Ticket, RowWith(&Blueprint::Ticket::Type, Blueprint::TicketType::Gacha)->ID, cost->TicketCount);
    auto box = PickBox(*board);
    box->BoxState = GachaBoxState::Closed;
    GivePrize(*box);
    ack.PickCount = ++board->PickCount;
    ack.BoxNo = box->BoxNo;
    ack.BoxState = box->BoxState;
    Notify(MyId(), NewPickChange(MyId(), Me().Nickname, *box));
    AnnounceDeed(Blueprint::GoalItemEventAction::GachaPick);
    AnnounceDeed(Blueprint::AchievementAction::GachaPickCount);
}

RULE(GachaFreeTicketCollect) {
    NeedPermit(PermitActionType::Gacha);
    auto board = Need(Me().Gacha, BadGacha);
    Need(board->NextFreeTicketAt <= Now(), BadFreeTicketAt);
    auto ticket = Need(Row<Blueprint::GachaFreeTicket>(1), BadFreeTicketData);
    Gain(Stock::Ticket, ticket->TicketID, ticket->TicketCount);
    board->NextFreeTicketAt = Now() + Minutes(Constant(ConstantType::GachaFreeTicketCoolTimeMinute));
    Tell(Make<GachaChangeFreeTicket>(board->NextFreeTicketAt));
}

// ---- draws of simulated players, which are announced to everybody if the prize is a good one

ON(Meanwhile) {
    constexpr TimeSpan between = Seconds(90), sinceLastTime = Seconds(10);
    constexpr int goodGrade = 3;
    const int64_t turn = Now().ticks / between.ticks;
    if (turn == (Now() - sinceLastTime).ticks / between.ticks || MyLevel() < 8) return;
    auto dice = DiceOf(turn, {});
    const int grade = RandomGrade(dice); // as likely as for the player, who may judge the machine by these draws
    if (grade < goodGrade) return;
    auto person = PickOne(SimulatedPlayers(), dice);
    std::vector<Ref<Blueprint::Gacha>> prizes;
    for (auto [id, row] : Table<Blueprint::Gacha>())
        if (row->Grade == grade) prizes.push_back(row);
    auto prize = PickOne(prizes, dice);
    auto box = Make<GachaBox>(0, prize->ShowGrade, GachaBoxState::Closed, prize->Type, prize->Stuff, prize->MinNum);
    Notify(MyId(), NewPickChange(person.id, Translated(person.name), *box));
}
}
