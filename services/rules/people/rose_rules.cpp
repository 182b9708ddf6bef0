// Roses. Guests leave them, which raises the fame of both players. Red buds open, and can be sold for crystals.
#include "protocol/achievement.h"
#include "protocol/farm.h"
#include "protocol/money.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/left_things.h"

namespace Rules {
constexpr Thanks ForRoses{Blueprint::SocialMailType::PosyThanks, Blueprint::ThanksRewardType::Posy};

// With rows for 1, 10 and 50 tickets, a count of 20 gets the row for 10. The result is null if
// even the smallest row needs more, and PosyAdd then refuses.
Ref<Blueprint::Posy> LargestPosyFor(int ticketRef, int count) {
    Ref<Blueprint::Posy> best;
    for (auto [id, row] : Table<Blueprint::Posy>())
        if (row->TicketID == ticketRef && row->Qty <= count && (!best || row->Qty > best->Qty)) best = row;
    return best;
}

// Searches only the player's own town, so nobody can read or collect the roses in another one by
// sending their number.
static Ref<Posy> MyPosy(int no) { return Need(Find(MyTown().PosyList, &Posy::PosyNo, no), PosyResult::BadPosyNo); }

// The posy in the town's list has only its look and place. The giver and the tickets are in a
// separate PosyDetail under the same PosyNo, where PosyRead and PosyItemCollect find them.
void LeaveRoses(int64_t from, LeftAt at, Ref<Blueprint::Posy> look, int count) {
    auto posy = Add(Town().PosyList, Make<Posy>(NewThingNo(), look->ID, at.townRef, at.pos));
    auto& detail = Sign<PosyDetail>(posy->PosyNo, from);
    detail.TicketRef = look->CollectTicketID;
    detail.TicketCount = count;
    TellTown(From<PosyChangeAdd>(posy));
}

static void TellEverybody(int ticketRef, int count) { // except those who have blocked the giver
    auto from = InfoOf(MyId())->Name, to = InfoOf(TownId())->Name;
    for (int64_t player : ConnectedPlayers())
        if (!HasBlocked(player, MyId())) Notify(player, Make<PosyChangeNotice>(from, to, ticketRef, count));
}

RULE(PosyAdd) {
    NeedToBeGuest(req.TownRef);
    Need(req.TicketCount > 0, PosyResult::BadTicketCount);
    // The row is chosen before the tickets are spent, because it also decides whether the gift is
    // possible at all.
    auto row = Need(LargestPosyFor(req.TicketRef, req.TicketCount), PosyResult::CannotAddPosyTicket);
    NeedBelowLimit(Town().PosyList, req.TownRef, &Blueprint::Town::PosyCountMax);
    Spend(Stock::Ticket, req.TicketRef, req.TicketCount);
    LeaveRoses(MyId(), {req.TownRef, req.Pos}, row, req.TicketCount);
    // The two announcements are independent: one depends on the number of tickets given, the other
    // on the row, so a gift can cause both.
    if (req.TicketCount >= row->InformQty) TellTown(Make<PosyChangeInform>(req.TicketRef, req.TicketCount));
    if (row->Notice) TellEverybody(req.TicketRef, req.TicketCount);
    AddFame(row->HelperFame);
    LetSimulatedOwnerThank(ForRoses);
    AnnounceDeed(Blueprint::DailyMissionAction::PosyAdd);
}

RULE(PosyRead) { ack.PosyDetail = FindStored<PosyDetail>(MyPosy(req.PosyNo)->PosyNo); }

RULE(PosyItemCollect) {
    auto posy = MyPosy(req.PosyNo);
    auto detail = FindStored<PosyDetail>(posy->PosyNo);
    // Returns what the giver spent, not the quantity in the row. If 20 tickets were left with the
    // look for 10, the owner gets 20.
    Gain(Stock::Ticket, detail->TicketRef, detail->TicketCount);
    AddFame(Row<Blueprint::Posy>(posy->PosyRef)->OwnerFame);
    Remove(MyTown().PosyList, posy);
    // Both the entry in the town and the stored detail have to go. The sender is still read below,
    // through the Ref that was taken before.
    DeleteStored<PosyDetail>(posy->PosyNo);
    TellTown(From<PosyChangeRemove>(posy));
    // The thanks contain no coins, because two players could give each other the same pink roses again and again.
    if (!HasBlocked(MyId(), detail->SenderId)) SendMail(detail->SenderId, ForRoses.mail, Make<SocialMail>());
    AnnounceDeed(Blueprint::DailyMissionAction::PosyItemCollect);
}

RULE(RoseTicketSell) {
    auto offer = RowWith(&Blueprint::RoseShop::Exchange, Blueprint::RoseShopExchangeType::TicketToCrystal);
    Need(req.TicketRef == offer->TicketID, PosyResult::BadTicketRef);
    // Only whole lots are sold, so the division below has no remainder. If a lot is 10 tickets for
    // 3 crystals, 20 tickets bring 6 crystals, and 25 are refused.
    Need(req.TicketCount > 0 && req.TicketCount % offer->TicketAmount == 0, PosyResult::BadTicketCount);
    Spend(Stock::Ticket, req.TicketRef, req.TicketCount);
    Earn(Crystal, req.TicketCount / offer->TicketAmount * offer->Crystal);
}

ON(Renewal) {
    // The predicate accepts every posy, whatever its age or giver.
    ClearAway<PosyDetail>(Town().PosyList, &Posy::PosyNo, [](auto&) { return true; });
}
}
