// Checks during all other tests that a deed counts for everything that asks for it, whichever request causes it.
#include "protocol/achievement.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "services/rules/player.h"
#include "services/turn.h"
#include <gtest/gtest.h>

namespace Rules {
// A deed counts only if the response or a notification can report that with a `Change`.
template<class Change, class Row, class Action> static void ExpectToCount(const Deed& deed, Action Row::* asked) {
    if (CanTell<Change>()) return;
    auto response = Turn::Current().response;
    for (auto [id, row] : Table<Row>())
        EXPECT_FALSE(deed.Is((*row).*asked))
            << row->type().name << " " << id << " asks for " << deed.action << ", but "
            << (response ? response->type().name : "a notification") << " reports nothing";
}

ON(Deed) {
    const Turn& turn = Turn::Current();
    if (!turn.response && !turn.hasNoRequest) return; // arranged by a test
    ExpectToCount<AchievementChangeValue>(event, &Blueprint::Achievement::AchievementAction);
    ExpectToCount<BingoChangeBoxState>(event, &Blueprint::BingoMission::Action);
    ExpectToCount<DailyMissionChangeLineValue>(event, &Blueprint::DailyMissionLine::Action);
    ExpectToCount<GoalAchieveEventChangeAction>(event, &Blueprint::GoalAchieveEvent::Action);
    ExpectToCount<GoalItemEventChangeAction>(event, &Blueprint::GoalItemEvent::Action);
    ExpectToCount<WorldActionEventChangeScore>(event, &Blueprint::WorldActionEvent::Action);
}
}
