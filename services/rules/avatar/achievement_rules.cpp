#include "protocol/achievement.h"
#include "services/rules/player.h"

namespace Rules {
static Ref<Blueprint::Achievement> StepOf(int group, int step) { // null: the group has no such step
    return FindRow<Blueprint::Achievement>([=](auto& row) { return row.GroupID == group && row.Step == step; });
}

static void AddMissingGroups() {
    for (auto [id, row] : Table<Blueprint::Achievement>())
        if (row->Step == 1 && !Find(Me().AchievementList, &Achievement::GroupRef, row->GroupID))
            Add(Me().AchievementList, Make<Achievement>(row->GroupID, id));
}
ON(NewPlayer) { AddMissingGroups(); }

// Returns the state of the current step: closed once its count is reached, so that the reward can be collected.
static AchievementState StateOf(const Achievement& achievement) {
    auto row = Row<Blueprint::Achievement>(achievement.AchivementRef); // null: an update has removed the step
    return row && achievement.Value >= row->TargetCount ? AchievementState::Closed : AchievementState::Opened;
}

ON(Arrival) { // an update may have added groups, or lowered the count of a step
    AddMissingGroups();
    for (auto& achievement : Me().AchievementList)
        if (achievement->State == AchievementState::Opened) achievement->State = StateOf(*achievement);
}

ON(Deed) {
    if (!CanTell<AchievementChangeValue>()) return;
    for (auto& achievement : Me().AchievementList) {
        auto row = Row<Blueprint::Achievement>(achievement->AchivementRef);
        if (!row || !event.Is(row->AchievementAction)) continue;
        Tell(Make<AchievementChangeValue>(row->GroupID, achievement->Value += event.count));
        if (achievement->State != AchievementState::Opened || StateOf(*achievement) == AchievementState::Opened)
            continue;
        achievement->State = AchievementState::Closed;
        Tell(From<AchievementChangeState>(achievement));
    }
}

// Gives the reward for a step, and begins the next one with the same count.
RULE(AchievementRewardCollect) {
    auto achievement = Need(
        Find(Me().AchievementList, &Achievement::GroupRef, req.GroupRef), AchievementResult::BadAchievementGroupRef);
    Need(achievement->AchivementRef == req.AchievementRef, AchievementResult::BadAchievementRefMatch);
    Need(achievement->State == AchievementState::Closed, AchievementResult::BadState);
    auto done = Row<Blueprint::Achievement>(req.AchievementRef);
    GainRewards(*done);
    AddExp(done->Exp);
    if (auto next = StepOf(done->GroupID, done->Step + 1)) {
        achievement->AchivementRef = next->ID;
        achievement->State = StateOf(*achievement);
    } else
        achievement->State = AchievementState::Complete;
    Tell(From<AchievementChangeStep>(achievement));
}
}
