// The theme store: drawing from its sets, exchanging the pieces, and theme coins for what players return.
#include "foundation/math/random.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "services/rules/events/event_records.h"
#include "services/rules/town/invitations.h"

namespace Rules {
using enum ThemeShopEventResult;
using Blueprint::ThemeShopItemType;

// Draws prizes from weighted sets, and swaps pieces for others or for tickets. On arrival, the
// player's list of events is rebuilt from the table, and ThemeShopEventBuy takes the shop, the
// period and the price from that list, so it must be filled before a draw. Both rules that draw
// take the price first and then leave the prizes to GainPrizes. Items go to or come from one of
// three stocks depending on their type, with tickets as the default.
static Stock StockOf(ThemeShopItemType type) {
    switch (type) {
    case ThemeShopItemType::Artifact: return Stock::Artifact;
    case ThemeShopItemType::Specialty: return Stock::Specialty;
    default: return Stock::Ticket;
    }
}

// ---- draws

static Ref<Blueprint::ThemeShopPickSet> RandomSetOf(int group) {
    std::vector<Ref<Blueprint::ThemeShopPickSet>> sets;
    std::vector<int> ratios;
    for (auto [id, set] : Table<Blueprint::ThemeShopPickSet>()) {
        bool isTicket = set->RewardType == ThemeShopItemType::Ticket;
        // The weights are relative, so leaving out a set raises the chance of the others: of 50,
        // 30 and 20 without the last, the first gets 50 of 80.
        if (set->Group != group || (isTicket && IsUselessInvitation(set->RewardID))) continue;
        sets.push_back(set);
        ratios.push_back(set->Ratio);
    }
    // The two lists share their index. If no set is left, the distribution returns 0 and at()
    // throws instead of reading past the end.
    return sets.at(std::discrete_distribution<size_t>(ratios.begin(), ratios.end())(Random::generator->bits));
}

static void GainPrizes(const Blueprint::ThemeShopPick& pick, List<int32_t> drawn) {
    for (int i = 0; i < pick.RewardQty; ++i) {
        // The fixed prizes come first: with a RewardQty of 10 and a FixedPickCount of 1, one is
        // fixed and nine are random.
        bool isFixed = i < pick.FixedPickCount;
        auto set = isFixed ? Row<Blueprint::ThemeShopPickSet>(pick.FixedPickSetID) : RandomSetOf(pick.Group);
        Gain(StockOf(set->RewardType), set->RewardID, Random::Range(set->RewardQtyMin, set->RewardQtyMax + 1));
        drawn.push_back(set->ID);
    }
}

static bool IsPickOf(const Blueprint::ThemeShop& shop, int pickRef) {
    return pickRef == shop.Pick1 || pickRef == shop.Pick2;
}

RULE(ThemeShopEventBuy) {
    auto event =
        Need(Find(Me().ThemeShopEventList, &ThemeShopEvent::ThemeShopEventRef, req.ThemeShopEventRef), BadEventId);
    Need(event->StartAt <= Now() && Now() < event->EndAt, BadEventPeriod);
    auto shop = Need(Row<Blueprint::ThemeShop>(event->ThemeShopRef), BadThemeShopRef);
    Need(IsPickOf(*shop, req.ThemeShopPickRef), BadThemeShopPickMatch);
    NeedLevel(shop->LevLimit);
    auto pick = Need(Row<Blueprint::ThemeShopPick>(req.ThemeShopPickRef), BadThemeShopPickRef);
    bool isFirst = pick->ID == shop->Pick1;
    // The first pick's ticket price decides the currency for both: if it is 0, the second is paid
    // in crystals too, whatever its ticket price.
    if (event->CostTicketQtyPick1 > 0) {
        int tickets = isFirst ? event->CostTicketQtyPick1 : event->CostTicketQtyPick2;
        Spend(Stock::Ticket, pick->CostTicketID, tickets);
        AnnounceDeed(Blueprint::GoalAchieveEventAction::ThemeShopBuyTicket, shop->ID, tickets);
    } else {
        Pay(Crystal, isFirst ? event->CostCrystalPick1 : event->CostCrystalPick2);
    }
    GainPrizes(*pick, ack.PickedSetItemRefList);
}

RULE(ThemeShopTutorialBuy) {
    auto shop = Need(Row<Blueprint::ThemeShop>(req.ThemeShopRef), BadThemeShopRef);
    Need(shop->Tutorial, BadThemeShopTutorial);
    Need(IsPickOf(*shop, req.ThemeShopPickRef), BadThemeShopPickMatch);
    auto pick = Need(Row<Blueprint::ThemeShopPick>(req.ThemeShopPickRef), BadThemeShopPickRef);
    Spend(Stock::Ticket, pick->CostTicketID, Constant(Blueprint::ConstantType::ThemeShopTutorialTicketCount));
    GainPrizes(*pick, ack.PickedSetItemRefList);
}

// ---- exchanging and returning pieces

RULE(ThemeShopExchange) {
    auto offer = Need(Row<Blueprint::ThemeShopExchange>(req.ThemeShopExchangeRef), BadExchangeRef);
    Need(offer->RewardItemID != 0, BadRewardRef);
    Stock stock = StockOf(offer->Type);
    Need(OwnedCount(stock, offer->ItemID) >= offer->ItemQty, UnderflowItem);
    Spend(stock, offer->ItemID, offer->ItemQty);
    Gain(stock, offer->RewardItemID, 1);
}

RULE(ThemeCoinTicketBuy) {
    auto row = Need(Row<Blueprint::Artifact>(req.ArtifactRef), BadArtifactRef);
    auto coins = Need(row->TicketExchange, BadTicketExchange);
    // A negative count would make both amounts below negative.
    Need(req.ItemCount > 0, BadItemCount);
    Spend(Stock::Artifact, row->ID, req.ItemCount);
    Gain(Stock::Ticket, coins->ItemRef, coins->Count * req.ItemCount);
}

// ---- the sets on offer
// For a set that is always on offer, reports the end of its next round, otherwise it would disappear while a player
// stays online.
ON(Arrival) {
    const int cycleInDays = CycleInDays<Blueprint::ThemeShopEvent>();
    // Otherwise each arrival would add the same events again.
    Me().ThemeShopEventList.clear();
    for (auto [id, row] : Table<Blueprint::ThemeShopEvent>()) {
        // The round can lie in the future, which is why buying also tests StartAt.
        auto round = CurrentOrNextRound(*row, cycleInDays);
        auto event = Add(Me().ThemeShopEventList, RecordFromRow<ThemeShopEvent>(*row));
        event->ThemeShopEventRef = id;
        event->ThemeShopRef = row->ThemeShopID;
        event->StartAt = round.startAt;
        // With a cycle of 28 days, a row that lasts 28 days or longer leaves no gap between its
        // rounds. A round ending on day 28 is then reported as ending on day 56.
        bool isAlwaysThere = row->EndAt - row->StartAt >= Days(cycleInDays);
        event->EndAt = isAlwaysThere ? round.endAt + Days(cycleInDays) : round.endAt;
    }
}
}
