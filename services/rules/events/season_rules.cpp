// The season's tent.
#include "protocol/mail.h"
#include "protocol/shop.h"
#include "services/rules/events/event_records.h"

namespace Rules {
ON(Arrival) {
    auto seasons = Me().SeasonShopEventList;
    auto [row, round] = AlwaysRunningOf<Blueprint::SeasonShopEvent>();
    seasons.clear();
    auto season = Add(seasons, Make<SeasonShopEvent>(row->ID, round.startAt, round.endAt));
    for (auto [id, slot] : Table<Blueprint::SeasonShopEventSlot>()) {
        if (slot->Event != row->ID || !CanUse(slot->Ticket)) continue;
        auto offer = Add(season->SlotList, RecordOf<SeasonShopEventSlot>(*slot));
        offer->SeasonShopEventSlotRef = id;
        if (slot->CostTicket) offer->CostTicket = Make<RewardItem>(slot->CostTicket, slot->CostTicketQty);
    }
}

RULE(SeasonShopEventBuy) {
    auto season = Need(Me().SeasonShopEventList.empty() ? nullptr : Me().SeasonShopEventList.front(),
        SeasonShopEventResult::BadEventId);
    Need(Now() < season->EndAt, SeasonShopEventResult::BadEventPeriod);
    auto offer = Need(Find(season->SlotList, &SeasonShopEventSlot::SeasonShopEventSlotRef, req.SeasonShopEventSlotRef),
        SeasonShopEventResult::BadSlotId);
    if (offer->CostCrystal > 0)
        Pay(Crystal, offer->CostCrystal);
    else {
        auto cost = Need(offer->CostTicket, SeasonShopEventResult::BadSlotId);
        Need(Held(Stock::Ticket, cost->ItemRef) >= cost->Count, SeasonShopEventResult::BadCostTicket);
        Spend(Stock::Ticket, cost->ItemRef, cost->Count);
    }
    GainRewards(*offer);
}
}
