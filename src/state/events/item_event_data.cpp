/*
 * Joins an offer's definition with the player's own record, and works out whether to show the
 * offer, sell it or mark it as new. The Get functions refuse a missing or ended definition, so the
 * other methods read Data without a check, but AvatarData is tested before use. For entries in the
 * list of events, Get sets both records and the common fields before it calls UpdateData, which
 * depends on them. Times are compared with the server's clock at each call, so an answer can
 * change although no record did.
 */
#include "state/events/item_event_data.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

Ref<PeriodItemEventData> PeriodItemEventData::Get(
    Ref<Orvo::PeriodItemEvent> data, Ref<Orvo::AvatarPeriodItemEvent> avatarData) {
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    auto event = New<PeriodItemEventData>();
    event->Data = data;
    event->AvatarData = avatarData;
    event->FillFrom(data->PeriodItemEventRef, *data);
    event->UpdateData();
    return event;
}

void PeriodItemEventData::UpdateData() {
    // During the sale the mark follows the daily look, even for a buyer with a reward waiting.
    // After the sale it shows only that a reward can be collected.
    isNew = IsSalePeriodItem() ? IsDailyNew() : CanCollect();
    ExpireAt = Data->EndAt;
}

// After the sale, only buyers still see the entry. With 7 turns, turn 7 leaves 0 and is shown, and
// turn 8 gives -1 and is hidden.
bool PeriodItemEventData::IsActive() const { return IsSalePeriodItem() || GetPeriodItemRemainDays() >= 0; }

bool PeriodItemEventData::IsRunning() const {
    DateTime now = ServerClock->Now();
    return Data->StartAt <= now && now <= Data->EndAt;
}

// Counts from 1, because one whole turn is added before the division: with a CoolTime of 1440,
// 1500 minutes after the start give 2940 / 1440 = 2. The result isn't capped at TurnQty, and
// AvatarData must not be null.
int32_t PeriodItemEventData::CurrentTurn() const {
    TimeSpan turn = Minutes(Data->CoolTime);
    // Guards the division below against a length of zero.
    if (turn.ticks <= 0) return 0;
    return int32_t((ServerClock->Now() - AvatarData->TurnStartAt + turn).ticks / turn.ticks);
}

// The end of turn n is also the moment at which CurrentTurn becomes n + 1.
DateTime PeriodItemEventData::EndOfTurn(int32_t turn) const {
    return AvatarData->TurnStartAt + Minutes(Data->CoolTime) * turn;
}

bool PeriodItemEventData::IsSalePeriodItem() const { return IsRunning() && ServerClock->Now() <= Data->SaleEndAt; }

bool PeriodItemEventData::CanBuyPeriodItem() const {
    if (!IsSalePeriodItem()) return false;
    // An earlier purchase is used up once its last reward was collected or its last turn is over,
    // even if some rewards were never collected.
    return !AvatarData || AvatarData->LastRewardTurn == Data->TurnQty || EndOfTurn(Data->TurnQty) <= ServerClock->Now();
}

bool PeriodItemEventData::CanCollect() const {
    return IsRunningAndBought() && AvatarData->LastRewardTurn < CurrentTurn();
}

DateTime PeriodItemEventData::GetPeriodItemExpireAt() const {
    return IsRunningAndBought() ? EndOfTurn(Data->TurnQty) : DateTime();
}

DateTime PeriodItemEventData::GetNextItemGetAt() const {
    return IsRunningAndBought() ? EndOfTurn(CurrentTurn()) : DateTime();
}

int32_t PeriodItemEventData::GetPeriodItemRemainDays() const {
    return IsRunningAndBought() ? Data->TurnQty - CurrentTurn() : -1;
}

Ref<SpecialItemEventData> SpecialItemEventData::Get(
    Ref<Orvo::SpecialItemEvent> data, Ref<Orvo::AvatarSpecialItemEvent> avatarData) {
    // An event without packages must be refused here, since all_of is true for an empty list and
    // IsComplete would report it as bought out.
    if (!data || data->EndAt < ServerClock->Now() || !Count(data->SlotList)) return nullptr;
    auto event = New<SpecialItemEventData>(PayEventType::SpecialItemEvent);
    event->Data = data;
    event->AvatarData = avatarData;
    // The kind has to be settled before UpdateData, because its name is part of the keys under
    // which the device remembers what the player has seen.
    if (event->IsLuxury()) event->EventType = PayEventType::LuxuryItemEvent;
    event->FillFrom(data->SpecialItemEventRef, *data);
    event->UpdateData();
    return event;
}

void SpecialItemEventData::UpdateData() {
    isNew = IsDailyNew();
    ExpireAt = Data->EndAt;
}

bool SpecialItemEventData::IsActive() const { return ServerClock->Now() < Data->EndAt && !IsComplete(); }

// A package that was never bought has no paid slot, and keeps the event open just like one with
// purchases left.
bool SpecialItemEventData::IsComplete() const {
    return std::ranges::all_of(Data->SlotList, [&](auto& offered) {
        auto paid = GetPaidSlot(offered->Slot);
        return paid && paid->BuyCount >= offered->PurchaseCount;
    });
}

bool SpecialItemEventData::IsLuxury() const { return Data->EventType == Blueprint::SpecialItemEventType::Luxury; }

Ref<Orvo::AvatarSpecialItemEventSlot> SpecialItemEventData::GetPaidSlot(int32_t slot) const {
    return AvatarData ? FindFirst(AvatarData->SlotList, [slot](auto& paid) { return paid.Slot == slot; }) : nullptr;
}

Ref<PaymentFirstEventData> PaymentFirstEventData::Get(
    Ref<Orvo::PaymentFirstEvent> data, Ref<Orvo::AvatarPaymentFirstEvent> avatarData) {
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    auto event = New<PaymentFirstEventData>();
    event->Data = data;
    event->AvatarData = avatarData;
    event->FillFrom(data->PaymentFirstEventRef, *data);
    event->UpdateData();
    return event;
}

void PaymentFirstEventData::UpdateData() {
    // A payment without a collected gift keeps the mark on, even after the player has looked at
    // the event.
    bool giftWaits = HasPaid() && AvatarData->PaymentFirstEventRef == 0;
    isNew = giftWaits || IsDailyNew();
    ExpireAt = Data->EndAt;
}

bool PaymentFirstEventData::IsActive() const { return ServerClock->Now() < Data->EndAt && !IsComplete(); }

bool PaymentFirstEventData::IsComplete() const { return HasPaid() && AvatarData->PaymentFirstEventRef > 0; }

// Compares with the value for "never seen" instead of today's date, so the mark doesn't return on
// the next day.
bool PaymentFirstEventData::IsDailyNew() const { return LastSeenAt() == DateTime(); }

bool PaymentFirstEventData::HasPaid() const { return AvatarData && AvatarData->PaymentRef > 0; }

Ref<LimitedItemEventData> LimitedItemEventData::Get(
    Ref<Orvo::LimitedItemEvent> data, Ref<Orvo::AvatarLimitedItemEvent> avatarData) {
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    auto offer = New<LimitedItemEventData>();
    offer->Data = data;
    offer->AvatarData = avatarData;
    return offer;
}

// Both ends are exclusive, unlike in PeriodItemEventData::IsRunning. The shared stock is read from
// Data, so it is only as fresh as that record.
bool LimitedItemEventData::IsActive() const {
    DateTime now = ServerClock->Now();
    return Data->StartAt < now && now < Data->EndAt && Data->TotalBuyCount < Data->TotalSaleQty &&
           DataManager::Instance().MyAvatar->Level >= Data->LevLimit;
}

bool LimitedItemEventData::IsComplete() const { return (AvatarData ? AvatarData->BuyCount : 0) >= Data->SaleQty; }
