#include "protocol/achievement.h"
#include "services/rules/player.h"

namespace Rules {
ON(NewPlayer) {
    for (auto [id, row] : Table<Blueprint::Achievement>())
        if (row->Step == 1) Add(Me().AchievementList, Make<Achievement>(row->GroupID, id));
}

ON(Deed) {
    if (!CanTell<AchievementChangeValue>()) return;
    for (auto& achievement : Me().AchievementList) {
        auto row = Row<Blueprint::Achievement>(achievement->AchivementRef);
        if (!event.Is(row->AchievementAction)) continue;
        Tell(Make<AchievementChangeValue>(row->GroupID, achievement->Value += event.count));
        if (achievement->State != AchievementState::Opened || achievement->Value < row->TargetCount) continue;
        achievement->State = AchievementState::Closed; // its reward waits
        Tell(From<AchievementChangeState>(achievement));
    }
}
}
