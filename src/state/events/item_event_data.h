// Special offers, for real or in-game money. AvatarData may be null until the player buys something.
#pragma once
#include "state/events/event_data.h"

// An offer that is bought once, and then gives a reward in each of several turns. Turn 1 starts with the purchase.
class PeriodItemEventData final : public EventData {
public:
    static Ref<PeriodItemEventData> Get(Ref<Orvo::PeriodItemEvent> data, Ref<Orvo::AvatarPeriodItemEvent> avatarData);
    PeriodItemEventData() : EventData(PayEventType::PeriodItemEvent) {}
    void UpdateData() override;
    bool IsActive() const override;

    Ref<Orvo::PeriodItemEvent> Data;
    Ref<Orvo::AvatarPeriodItemEvent> AvatarData;

    bool IsSalePeriodItem() const; // the offer is on sale
    bool CanBuyPeriodItem() const; // on sale, and the player has no rewards left from an earlier purchase
    bool CanCollect() const;       // nothing was collected in this turn; may also be true after the last turn

    // Without a purchase, or outside the event's time, these return DateTime() or -1.
    DateTime GetPeriodItemExpireAt() const;  // the end of the last turn
    DateTime GetNextItemGetAt() const;       // the end of this turn
    int32_t GetPeriodItemRemainDays() const; // how many turns follow this one

private:
    bool IsRunning() const;
    bool IsRunningAndBought() const { return IsRunning() && AvatarData; }
    int32_t CurrentTurn() const;
    DateTime EndOfTurn(int32_t turn) const;
};

// Numbered packages, each of which can be bought a few times.
class SpecialItemEventData final : public EventData {
public:
    // Returns null if there is no such event, if it has ended, or if it has no packages.
    static Ref<SpecialItemEventData> Get(
        Ref<Orvo::SpecialItemEvent> data, Ref<Orvo::AvatarSpecialItemEvent> avatarData);
    using EventData::EventData;
    void UpdateData() override;
    bool IsActive() const override;
    bool IsComplete() const override; // the player has bought all packages as often as allowed

    Ref<Orvo::SpecialItemEvent> Data;
    Ref<Orvo::AvatarSpecialItemEvent> AvatarData;

    bool IsLuxury() const;
    Ref<Orvo::AvatarSpecialItemEventSlot> GetPaidSlot(int32_t slot) const; // null: never bought
};

// A gift for the player's first payment.
class PaymentFirstEventData final : public EventData {
public:
    static Ref<PaymentFirstEventData> Get(
        Ref<Orvo::PaymentFirstEvent> data, Ref<Orvo::AvatarPaymentFirstEvent> avatarData);
    PaymentFirstEventData() : EventData(PayEventType::PaymentFirstEvent) {}
    void UpdateData() override;
    bool IsActive() const override;
    bool IsComplete() const override; // the player has paid, and has collected the gift
    bool IsDailyNew() const override; // true only until the player has looked at the event once

    Ref<Orvo::PaymentFirstEvent> Data;
    Ref<Orvo::AvatarPaymentFirstEvent> AvatarData;

private:
    bool HasPaid() const;
};

// An offer with a limited stock that all players share. It isn't in the list of events.
class LimitedItemEventData final : public Obj {
public:
    static Ref<LimitedItemEventData> Get(
        Ref<Orvo::LimitedItemEvent> data, Ref<Orvo::AvatarLimitedItemEvent> avatarData);
    bool IsActive() const;   // the event is running, some items are left, and the player's level is high enough
    bool IsComplete() const; // the player has bought as many as allowed

    Ref<Orvo::LimitedItemEvent> Data;
    Ref<Orvo::AvatarLimitedItemEvent> AvatarData;
};
