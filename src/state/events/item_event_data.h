// Offers that cost real money. AvatarData is null until the player has bought.
#pragma once
#include "state/events/event_data.h"

// Bought once, it pays in each of a number of turns. Turn 1 begins with the purchase.
class PeriodItemEventData final : public EventData {
public:
    static Ref<PeriodItemEventData> Get(Ref<Orvo::PeriodItemEvent> data, Ref<Orvo::AvatarPeriodItemEvent> avatarData);
    PeriodItemEventData() : EventData(PayEventType::PeriodItemEvent) {}
    void UpdateData() override;
    bool IsActive() const override;

    Ref<Orvo::PeriodItemEvent> Data;
    Ref<Orvo::AvatarPeriodItemEvent> AvatarData;

    bool IsSalePeriodItem() const; // it is on sale
    bool CanBuyPeriodItem() const; // and the player has none that still pays
    bool CanCollect() const;       // nothing was collected in this turn; it may lie beyond the last

    // Without a purchase, and outside the event's time, these give the first of all times, and -1.
    DateTime GetPeriodItemExpireAt() const;  // the end of the last turn
    DateTime GetNextItemGetAt() const;       // the end of this turn
    int32_t GetPeriodItemRemainDays() const; // the turns after this one

private:
    bool IsRunning() const;
    bool IsRunningAndBought() const { return IsRunning() && AvatarData; }
    int32_t CurrentTurn() const;
    DateTime EndOfTurn(int32_t turn) const;
};

// Numbered packages, each of which can be bought a few times.
class SpecialItemEventData final : public EventData {
public:
    static Ref<SpecialItemEventData> Get( // also null without packages
        Ref<Orvo::SpecialItemEvent> data, Ref<Orvo::AvatarSpecialItemEvent> avatarData);
    using EventData::EventData;
    void UpdateData() override;
    bool IsActive() const override;
    bool IsComplete() const override; // all are sold out for the player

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
    bool IsComplete() const override; // paid, and the gift collected
    bool IsDailyNew() const override; // only until the player has looked once

    Ref<Orvo::PaymentFirstEvent> Data;
    Ref<Orvo::AvatarPaymentFirstEvent> AvatarData;

private:
    bool HasPaid() const;
};

// A stock that all players buy from. It is no entry of the list of events.
class LimitedItemEventData final : public Obj {
public:
    static Ref<LimitedItemEventData> Get(
        Ref<Orvo::LimitedItemEvent> data, Ref<Orvo::AvatarLimitedItemEvent> avatarData);
    bool IsActive() const;   // it runs, some are left, and the player's level is high enough
    bool IsComplete() const; // the player has bought as many as one may

    Ref<Orvo::LimitedItemEvent> Data;
    Ref<Orvo::AvatarLimitedItemEvent> AvatarData;
};
