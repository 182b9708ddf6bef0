/*
 * Counts town visits and remembers the last level and tutorial. Each session is identified by the
 * time when it started.
 */
#include "state/session/app_statistics.h"
#include "engine/time/local_clock.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/achievement.h"

AppStatistics::AppStatistics() : AppSessionID(LocalClock::Now().ticks) {}

void AppStatistics::StartGameSession() {
    GameSessionID = LocalClock::Now().ticks;
    // Only this counter starts again; the one for the whole program run goes on.
    NumOfEnterTownPerGameSession = 0;
}

void AppStatistics::VisitTown() {
    ++NumOfEnterTownPerAppSession;
    ++NumOfEnterTownPerGameSession;
}

void AppStatistics::SetLevel(int32_t level) {
    LastLevel = level;
    // The event log gets its own copy of the level as text.
    EventLogManager::Instance().SetSceneData(EventKeys::Level, std::to_string(level));
}

void AppStatistics::SetTutorial(Ref<Orvo::Tutorial> tutorial) {
    if (!tutorial) return;
    LastTutorialRef = tutorial->TutorialRef;
    LastTutorialState = tutorial->State;
}
