/*
 * Shows the monthly attendance calendar and sells missed days. UpdateView stores the event first,
 * because the other methods read it, then sets the timer, fills the day slots and updates the
 * offer. A tap on a ready day sends the normal attend request, while the supply button sends the
 * extra one for the day after the last collected. Both requests share the lock of the enclosing
 * widget.
 */
#include "features/events/attendance/attendance_basic_view.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/events/attendance/login_event_slot.h"
#include "foundation/time/local_day.h"
#include "net/net_message_context.h"
#include "protocol/attendance.h"
#include "protocol/constant.h"
#include "protocol/lookup.h"
#include "requests/events/attendance_requests.h"
#include "requests/warning_jobs.h"
#include "state/events/attendance_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_base.h"

COMPONENT(AttendanceBasicView, Component, (), (OnClickSupply))

void AttendanceBasicView::UpdateView(Ref<EventData> event) {
    eventData = As<AttendanceBasicData>(event);
    const DateTime midnight = EndOfLocalDay(ServerClock->Now());
    // The timer runs to the end of the local day in both cases; only the caption changes. If the
    // event expires at that midnight or earlier, it announces the end instead of a refresh.
    CountDown(refreshTimer, midnight, midnight < eventData->ExpireAt ? "Event_Refresh_In" : "Event_End_In");
    ShowDays();
    UpdateMissedDaysOffer();
}

static bool IsBonusEventActive(int periodItemEvent) {
    // A reference of 0 means that the day has no bonus event, so the search is skipped.
    auto offer = periodItemEvent ? AvatarEventData::FindActiveEvent<PeriodItemEventData>(periodItemEvent) : nullptr;
    return offer && offer->GetPeriodItemExpireAt() > ServerClock->Now();
}

void AttendanceBasicView::ShowDays() {
    // A player without a record gets a new one here, so the code below needs no null checks.
    auto mine = OrNew(eventData->AvatarData);
    auto days = OrEmpty(eventData->Data->DayList);
    count->text = std::to_string(mine->LastAttendDayNo) + "/" + std::to_string(days.size());
    bool isOpen = mine->LastAttendDayNo != mine->CanAttendDayNo;
    auto requests = WidgetBase::RequestLockOf(object);
    slots->Fill(days, [=, month = eventData->Data->Month](Ptr<SceneObject> cell, auto& day) {
        // The tap comes after this function has returned, so the lock, month and day number are
        // captured by value.
        auto collect = [requests, month, dayNo = day->DayNo](Vec2 from) {
            if (requests->TryLock()) NetworkHelper::SendAttendanceBasicAttend(month, dayNo, from)->Unlock(requests);
        };
        auto slot = cell->Get<LoginEventSlot>();
        slot->UpdateSlot(*day, StringUtil::GetUIString("Time_Day_Des", std::to_string(day->DayNo)),
            LoginEventSlot::StateOf(day->DayNo, mine->LastAttendDayNo, isOpen), collect);
        slot->SetDoubled(IsBonusEventActive(day->BonusPeriodItemEventRef));
    });
    // Day numbers start at 1 and cells at 0, so day 12 scrolls to cell 11. A number outside the
    // calendar leaves the list where it is.
    if (mine->CanAttendDayNo > 0 && mine->CanAttendDayNo <= int(days.size()))
        slots->ScrollToCell(size_t(mine->CanAttendDayNo - 1));
}

// ---- days that were missed

// Three missed days can be bought each month. Each costs more than the one before.
int AttendanceBasicView::CostOfMissedDay() const {
    using enum Blueprint::ConstantType;
    // The count runs down as days are bought: 3 left means the first purchase at Cost1, and 1 left
    // means the last at Cost3.
    switch (eventData->AvatarData->RemainExtraCount) {
    case 3: return BlueprintStorage::GetConstantInt(AttendanceBasicExtraAttendCost1);
    case 2: return BlueprintStorage::GetConstantInt(AttendanceBasicExtraAttendCost2);
    case 1: return BlueprintStorage::GetConstantInt(AttendanceBasicExtraAttendCost3);
    default: return 0;
    }
}

// Offers missed days for sale once today's reward has been collected.
void AttendanceBasicView::UpdateMissedDaysOffer() {
    auto mine = eventData->AvatarData;
    int missedDays = eventData->BuyableMissedDays();
    // The last condition needs a day still to collect: with 30 of 30 collected, the offer is
    // hidden even if days were missed.
    bool isOffered = missedDays > 0 && mine->LastAttendDayNo >= mine->CanAttendDayNo &&
                     mine->LastAttendDayNo < int(Count(eventData->Data->DayList));
    supplyView->SetActive(isOffered);
    if (!isOffered) return;
    missed->text = StringUtil::GetUIString("Event_Missed", std::to_string(missedDays));
    suppliesLeft->text = StringUtil::GetUIString("Event_SupplyLeft", std::to_string(mine->RemainExtraCount));
    if (mine->RemainExtraCount > 0)
        supplyPrice->Set(TItem::Crystals(CostOfMissedDay()));
    else
        supplyPrice->SetText("0"); // no more missed days can be bought; a price of 0 would be shown as "Free"
    // The count is tested as well as the price, so the placeholder "0" can't enable the button.
    supplyEnabler->enableButton = mine->RemainExtraCount > 0 && supplyPrice->CanPay();
}

void AttendanceBasicView::OnClickSupply() {
    auto mine = eventData->AvatarData;
    // The player can't choose the day: after day 11 it is day 12. Past the calendar's end nothing
    // is found and the tap does nothing.
    auto next = FindBy(eventData->Data->DayList, &Orvo::AttendanceBasicDay::DayNo, int16_t(mine->LastAttendDayNo + 1));
    if (!next) return;
    // Checked before the lock is taken, so this early return leaves no lock held.
    if (!supplyPrice->CanPay()) return JobHelper::Push(Jobs::WarningMessage("UnderflowCrystal", nullptr));
    auto requests = WidgetBase::RequestLockOf(object);
    if (!requests->TryLock()) return;
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(supplyPrice->object->WorldPosition());
    NetworkHelper::SendAttendanceBasicExtraAttend(eventData->Data->Month, next->DayNo, from)->Unlock(requests);
}
