/*
 * Decides which badge an order's entry shows and what the order's next step is. AlarmTypeOf
 * reduces the order to one alarm type, UpdateView draws and remembers it, and Update compares it
 * with a fresh one, so the entry is redrawn only after a change. RunNextOrderStep picks one of the
 * caller's actions. Both decisions test for expiry before the step.
 */
#include "features/orders/order_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_slots.h"
#include "ui/states/manager/ui_manager.h"

std::string OrderSlot::TimeWarningKeyFor(TimeSpan left) {
    auto isWithin = [=](int fewestMinutes, int mostMinutes) {
        // Both bounds are excluded: 175 minutes left gives the 3-hour warning, but exactly 180 or
        // 174 gives none.
        return Minutes(fewestMinutes) < left && left < Minutes(mostMinutes);
    };
    if (isWithin(174, 180)) return "TimeOrder_Time3";
    if (isWithin(54, 60)) return "TimeOrder_Time1";
    return isWithin(9, 10) ? "TimeOrder_Time10" : "";
}

static TimeSpan TimeLeft(const OrderData::Status& order) { return order.expireAt - ServerClock->Now(); }

QuestSlotAlarmType OrderSlot::AlarmTypeOf(const OrderData& order) {
    using enum QuestSlotAlarmType;
    auto status = order.GetStatus();
    if (order.IsExpired()) return Expire;
    switch (status.step) {
    case OrderStep::Offered: return New;
    case OrderStep::Running:
        // Action outranks the time: with isAction set and 55 minutes left, the slot shows Action
        // and no warning.
        return order.isAction ? Action : TimeWarningKeyFor(TimeLeft(status)).empty() ? None : TimeAlarm;
    case OrderStep::Filled: return Complete;
    default: return None;
    }
}

void OrderSlot::UpdateView() {
    using enum QuestSlotAlarmType;
    auto order = UpdateOrder();
    auto status = order->GetStatus();
    shownLocked = order->IsLocked();
    alarmType = AlarmTypeOf(*order);
    QuestPanel::ShowFace(icon, status.npcID, shownLocked);
    newBadge->SetActive(alarmType == New);
    actionBadge->SetActive(alarmType == Action);
    completeBadge->SetActive(alarmType == Complete);
    expiredBadge->SetActive(alarmType == Expire);
    timeBadge->SetActive(alarmType == TimeAlarm);
    if (alarmType == TimeAlarm) timeLabel->text = StringUtil::GetUIString(TimeWarningKeyFor(TimeLeft(status)));
}

void OrderSlot::Update() {
    auto order = UpdateOrder();
    // The lock is compared separately, because it changes the face but not the alarm type.
    if (order && (alarmType != AlarmTypeOf(*order) || shownLocked != order->IsLocked())) UpdateView();
}

void RunNextOrderStep(const OrderData& order, const OrderStepActions& actions) {
    if (order.IsLocked()) return;
    auto status = order.GetStatus();
    if (order.IsExpired()) {
        UIManager::Instance().ChangeToBasicState();
        // Only a running order with an extension left can get more time. One that was filled but
        // has expired is given up.
        return status.step == OrderStep::Running && status.remainExtendCount >= 1 ? actions.extend() : actions.giveUp();
    }
    switch (status.step) {
    case OrderStep::Offered: return actions.meetNpc();
    case OrderStep::Running: return actions.supply();
    case OrderStep::Filled: return actions.collectReward();
    default: UIManager::Instance().ChangeToBasicState();
    }
}
