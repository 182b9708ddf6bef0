// The season's tent, a shop whose offers change with the season.
#include "protocol/mail.h"
#include "protocol/shop.h"
#include "services/rules/events/event_records.h"

namespace Rules {
// Copies one season and its offers into the player's list, with the dates of its current or next
// round. Slots whose ticket the player can't use are left out.
static void AddSeason(const Blueprint::SeasonShopEvent& row) {
    const Round round = CurrentOrNextRound(row);
    auto season = Add(Me().SeasonShopEventList, Make<SeasonShopEvent>(row.ID, round.startAt, round.endAt));
    for (auto [id, slot] : Table<Blueprint::SeasonShopEventSlot>()) {
        if (slot->Event != row.ID || !CanUse(slot->Ticket)) continue;
        auto offer = Add(season->SlotList, RecordFromRow<SeasonShopEventSlot>(*slot));
        // A purchase names its offer by this row ID, and the search for it goes through all listed
        // seasons.
        offer->SeasonShopEventSlotRef = id;
        if (slot->CostTicket) offer->CostTicket = Make<RewardItem>(slot->CostTicket, slot->CostTicketQty);
    }
}

ON(Arrival) {
    // The list is built anew at each arrival, so seasons never pile up in it. The running one
    // comes first.
    Me().SeasonShopEventList.clear();
    const auto running = RunningRowOrThrow<Blueprint::SeasonShopEvent>().row;
    AddSeason(*running);
    for (auto [id, row] : Table<Blueprint::SeasonShopEvent>())
        if (row != running) AddSeason(*row); // the season may begin before the player next arrives
}

RULE(SeasonShopEventBuy) {
    using enum SeasonShopEventResult;
    // Filled by the search below, which stops at the first season that has the offer, so season
    // and offer belong together.
    Ref<SeasonShopEventSlot> offer;
    auto sells = [&](auto& season) {
        offer = Find(season.SlotList, &SeasonShopEventSlot::SeasonShopEventSlotRef, req.SeasonShopEventSlotRef);
        return bool(offer);
    };
    auto season = Need(FindFirst(Me().SeasonShopEventList, sells), BadSlotId);
    // Seasons that haven't begun are listed, too, so finding the offer isn't enough.
    Need(season->StartAt <= Now() && Now() < season->EndAt, BadEventPeriod);
    // A crystal price takes precedence. Tickets are considered only without one, and an offer with
    // neither price is refused.
    if (offer->CostCrystal > 0)
        Pay(Crystal, offer->CostCrystal);
    else {
        auto cost = Need(offer->CostTicket, BadSlotId);
        Need(OwnedCount(Stock::Ticket, cost->ItemRef) >= cost->Count, BadCostTicket);
        Spend(Stock::Ticket, cost->ItemRef, cost->Count);
    }
    GainRewards(*offer);
}
}
