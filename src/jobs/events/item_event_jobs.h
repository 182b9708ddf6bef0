// Jobs that apply the player's progress in events, and purchases of their offers. Changes to events that aren't in the
// player's list are ignored, and some of them are logged for developers.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// These six also update IsNew for all events.
Routine ApplyMoneyAchieveEventChanges(List<Ref<Orvo::MoneyAchieveEventChangeBase>> changes);
Routine ApplyGoalAchieveEventChange(List<Ref<Orvo::GoalAchieveEventChangeBase>> changes);
Routine ApplyGoalItemEventChange(List<Ref<Orvo::GoalItemEventChangeBase>> changes);
Routine ApplyPeriodItemEventChange(List<Ref<Orvo::PeriodItemEventChangeBase>> changes);
Routine ApplySpecialItemEventChange(List<Ref<Orvo::SpecialItemEventChangeBase>> changes);
Routine ApplyPaymentFirstEventChanges(List<Ref<Orvo::PaymentFirstEventChangeBase>> changes);

Routine ApplyFlashItemEventChange(List<Ref<Orvo::FlashItemEventChangeBase>> changes);
Routine ApplyWorldActionEventChanges(List<Ref<Orvo::WorldActionEventChangeBase>> changes);
Routine ApplyLimitedItemEventChanges(List<Ref<Orvo::LimitedItemEventChangeBase>> changes);
}
