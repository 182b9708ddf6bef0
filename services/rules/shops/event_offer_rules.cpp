// The events screen: packages for the game's own money, a card that pays each day, and the gift for a first payment.
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "services/rules/events/event_records.h"
#include "services/rules/shops/sales.h"

namespace Rules {
using Blueprint::SaleItemCategory;

// ---- the events that are running
// What a player has bought counts only for one round of an event. The gift for a first payment comes only once.

static void OfferPackages() {
    for (auto [id, row] : Table<Blueprint::SpecialItemEvent>()) {
        auto round = CurrentOrNextRound(*row);
        auto last = Find(Me().SpecialItemEventList, &SpecialItemEvent::SpecialItemEventRef, id);
        // The end date identifies the round. If it is the same as at the last arrival, the
        // purchases stay. If it differs, or there was no offer, they are removed, and the purchase
        // limits count from 0 again.
        if (!last || last->EndAt != round.endAt)
            Remove(Me().AvatarSpecialItemEventList,
                Find(Me().AvatarSpecialItemEventList, &AvatarSpecialItemEvent::SpecialItemEventRef, id));
        // The offer is rebuilt from its row at each arrival, so changes to the row and its slots
        // take effect even in the middle of a round.
        Remove(Me().SpecialItemEventList, last);
        auto event = Add(Me().SpecialItemEventList, RecordFromRow<SpecialItemEvent>(*row));
        event->SpecialItemEventRef = id;
        event->StartAt = round.startAt;
        event->EndAt = round.endAt;
        for (auto [slotID, slot] : Table<Blueprint::SpecialItemEventSlot>())
            if (slot->Event == id && std::ranges::all_of(OrEmpty(slot->Ticket), CanUse))
                Add(event->SlotList, RecordFromRow<SpecialItemEventSlot>(*slot))->SaleItemRef = slotID;
    }
}

// Keeps the last offer until it ends, even if an update has changed the event's dates, because its daily card may still
// pay.
static void OfferDailyCrystals() {
    for (auto [id, row] : Table<Blueprint::PeriodItemEvent>()) {
        auto round = CurrentOrNextRound(*row);
        auto last = Find(Me().PeriodItemEventList, &PeriodItemEvent::PeriodItemEventRef, id);
        if (last && Now() < last->EndAt) {
            RenewTexts(*row, *last);
            continue;
        }
        Remove(Me().PeriodItemEventList, last);
        // Reached only if there is no offer or the last one has ended, so a card bought under it
        // goes too.
        Remove(Me().AvatarPeriodItemEventList,
            Find(Me().AvatarPeriodItemEventList, &AvatarPeriodItemEvent::SaleItemRef, id));
        auto event = Add(Me().PeriodItemEventList, RecordFromRow<PeriodItemEvent>(*row));
        event->PeriodItemEventRef = id;
        event->StartAt = round.startAt;
        // The sale has its own end, which must move with the round. ON(SaleWanted) checks this
        // date, not EndAt.
        event->SaleEndAt = row->SaleEndAt + round.shift;
        event->EndAt = round.endAt;
    }
}

// Holds two marks: PaymentRef is 0 until a first payment, and PaymentFirstEventRef is 0 until the
// gift for it has been collected.
static AvatarPaymentFirstEvent& FirstPayment() {
    auto& first = Me().AvatarPaymentFirstEvent;
    if (!first) first = Make<AvatarPaymentFirstEvent>();
    return *first;
}

static void OfferGiftForPaying() {
    for (auto [id, row] : Table<Blueprint::PaymentFirstEvent>()) {
        auto round = CurrentOrNextRound(*row);
        // There is only one such field, so if the table has several rows, the last one counts.
        auto event = Me().PaymentFirstEvent = RecordFromRow<PaymentFirstEvent>(*row);
        event->PaymentFirstEventRef = id;
        event->StartAt = round.startAt;
        event->EndAt = round.endAt;
    }
}

ON(Arrival) {
    OfferPackages();
    OfferDailyCrystals();
    OfferGiftForPaying();
}

// ---- packages

static AvatarSpecialItemEventSlot& PurchasesOf(const Blueprint::SpecialItemEventSlot& slot) {
    auto event = Find(Me().AvatarSpecialItemEventList, &AvatarSpecialItemEvent::SpecialItemEventRef, slot.Event);
    if (!event) event = Add(Me().AvatarSpecialItemEventList, Make<AvatarSpecialItemEvent>(slot.Event));
    auto bought = Find(event->SlotList, &AvatarSpecialItemEventSlot::Slot, slot.Slot);
    if (!bought)
        bought = Add(event->SlotList, Make<AvatarSpecialItemEventSlot>(slot.SpecialItemEventSlotID, slot.Slot));
    return *bought;
}

RULE(SpecialItemEventBuy) { BuyForGameMoney(req.SaleItemRef, SaleItemCategory::SpecialItemEventSlot); }

// ---- buying

static Ref<AvatarPeriodItemEvent> DailyCard(int ref) { // null: not bought in this round
    return Find(Me().AvatarPeriodItemEventList, &AvatarPeriodItemEvent::SaleItemRef, ref);
}

static bool StillPays(const AvatarPeriodItemEvent& card) {
    auto row = Row<Blueprint::PeriodItemEvent>(card.SaleItemRef);
    // A card is used up when its last turn has been collected, or when the time for all its turns
    // has passed, even if some were missed.
    return card.LastRewardTurn < row->TurnQty && Now() < card.TurnStartAt + Minutes(row->CoolTime) * row->TurnQty;
}

template<class Event> static bool Runs(Ref<Event> event, DateTime endAt) {
    return event && event->StartAt <= Now() && Now() < endAt;
}

ON(SaleWanted) {
    int ref = event.item.ID;
    // Other categories keep this value, so this listener doesn't refuse them.
    bool isOffered = true;
    if (event.item.Category == SaleItemCategory::SpecialItemEventSlot) {
        auto slot = Row<Blueprint::SpecialItemEventSlot>(ref);
        auto running = Find(Me().SpecialItemEventList, &SpecialItemEvent::SpecialItemEventRef, slot->Event);
        isOffered = Runs(running, running->EndAt) && PurchasesOf(*slot).BuyCount < slot->PurchaseCount;
    } else if (event.item.Category == SaleItemCategory::PeriodItemEvent) {
        auto running = Find(Me().PeriodItemEventList, &PeriodItemEvent::PeriodItemEventRef, ref);
        auto card = DailyCard(ref);
        // A new card can't be bought while the current one still pays, because it would replace
        // that card and its remaining turns.
        isOffered = Runs(running, running->SaleEndAt) && !(card && StillPays(*card));
    }
    if (!isOffered) throw Refusal{{"BadEventPeriod"}};
}

ON(SaleMade) {
    int ref = event.item.ID;
    if (event.item.Category == SaleItemCategory::SpecialItemEventSlot) {
        auto slot = Row<Blueprint::SpecialItemEventSlot>(ref);
        GainRewards(*slot);
        // The increment comes first, so the change reports the count including this purchase.
        Tell(Make<SpecialItemEventChangeAdd>(slot->Event, ref, slot->Slot, ++PurchasesOf(*slot).BuyCount));
    } else if (event.item.Category == SaleItemCategory::PeriodItemEvent) {
        Earn(Crystal, Row<Blueprint::PeriodItemEvent>(ref)->ExtraCrystal);
        // DailyCard looks a card up by its SaleItemRef alone, so the used-up one must go before
        // the new one is added.
        Remove(Me().AvatarPeriodItemEventList, DailyCard(ref));
        // Starting slightly in the past lets the first turn be collected right after the purchase,
        // even if the client's clock lags.
        auto bought = Add(Me().AvatarPeriodItemEventList, Make<AvatarPeriodItemEvent>(ref, JustNow()));
        Tell(Make<PeriodItemEventChangeAdd>(bought));
    }
    auto& first = FirstPayment();
    // Only the first sale with a Payment other than 0 is recorded. Later ones leave it as it is.
    if (event.item.Payment == 0 || first.PaymentRef != 0) return;
    first.PaymentRef = event.item.Payment;
    Tell(Make<PaymentFirstEventChangeState>(first.PaymentRef, first.PaymentFirstEventRef));
}

// ---- rewards that are collected later

RULE(PeriodItemEventRewardCollect) {
    using enum PeriodItemEventResult;
    auto row = Need(Row<Blueprint::PeriodItemEvent>(req.SaleItemRef), BadPeriodItemEventRef);
    auto bought = Need(DailyCard(req.SaleItemRef), BadPeriodItemEvent);
    const TimeSpan day = Minutes(row->CoolTime);
    // The division drops the started turn, and the 1 adds it back. With a CoolTime of 1440
    // minutes, 5 hours after the start is turn 1, and 81 hours after it is 81 / 24 + 1 = 4. If
    // only turn 1 was collected before, turns 2 and 3 are lost.
    auto turn = int16_t((Now() - bought->TurnStartAt).ticks / day.ticks + 1);
    Need(turn <= row->TurnQty, BadPeriod);
    // Each turn pays once. Collecting stores its number, so a second request in the same turn is
    // refused.
    Need(turn > bought->LastRewardTurn, BadReward);
    bought->LastRewardTurn = turn;
    // The next turn begins at midnight, whatever the hour of the purchase. Otherwise a player who comes every day, but
    // not always at the same hour, would miss some turns.
    bought->TurnStartAt = StartOfDay(DayNo() + 1) - day * turn;
    Earn(Crystal, row->Crystal);
    Earn(Heart, row->Heart);
    Gain(row->Ticket, Stock::Ticket);
    Tell(Make<PeriodItemEventChangeAdd>(bought)); // PeriodItemEventChangeReward can't report a new TurnStartAt
}

RULE(PaymentFirstEventRewardCollect) {
    auto& first = FirstPayment();
    Need(first.PaymentRef != 0, PaymentFirstEventResult::BadPaymentFirstEventObj);
    Need(first.PaymentFirstEventRef == 0, PaymentFirstEventResult::AlreadyRewarded);
    auto event = Need(Me().PaymentFirstEvent, PaymentFirstEventResult::BadPaymentFirstEventData);
    // This marks the gift as collected, so that the check above refuses any further request.
    first.PaymentFirstEventRef = event->PaymentFirstEventRef;
    GainRewards(*event);
    Tell(Make<PaymentFirstEventChangeState>(first.PaymentRef, first.PaymentFirstEventRef));
}
}
