/*
 * Each job here returns NotBuiltJob with its own name and changes no data itself. The lists are
 * unnamed parameters because nothing reads them. None of these jobs is registered here with
 * CHANGE_JOB.
 */
#include "jobs/changes/progress_jobs.h"
#include "foundation/log/not_built.h"

namespace Jobs { // TODO the models that these change
Routine ApplyAchievementChange(List<Ref<Orvo::AchievementChangeBase>>) { return NotBuiltJob("ApplyAchievementChange"); }

Routine ApplyBingoChange(List<Ref<Orvo::BingoChangeBase>>) { return NotBuiltJob("ApplyBingoChange"); }

Routine ApplyGoalItemEventChange(List<Ref<Orvo::GoalItemEventChangeBase>>) {
    return NotBuiltJob("ApplyGoalItemEventChange");
}

Routine ApplyGoalAchieveEventChange(List<Ref<Orvo::GoalAchieveEventChangeBase>>) {
    return NotBuiltJob("ApplyGoalAchieveEventChange");
}

// The additional bool keeps this function from matching ChangeJob, which takes a list alone, so
// CHANGE_JOB can't register it with this signature.
Routine ApplyGuildRaceOrderChanges(List<Ref<Orvo::GuildRaceOrderChangeBase>>, bool) {
    return NotBuiltJob("ApplyGuildRaceOrderChanges");
}

Routine ApplyMoneyAchieveEventChanges(List<Ref<Orvo::MoneyAchieveEventChangeBase>>) {
    return NotBuiltJob("ApplyMoneyAchieveEventChanges");
}

Routine ApplyPenaltyChange(List<Ref<Orvo::PenaltyChangeBase>>) { return NotBuiltJob("ApplyPenaltyChange"); }

Routine ApplyWorldActionEventChanges(List<Ref<Orvo::WorldActionEventChangeBase>>) {
    return NotBuiltJob("ApplyWorldActionEventChanges");
}
}
