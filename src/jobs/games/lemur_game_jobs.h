// The lemur game: what the server tells of it, and the phases through which the client moves it by the clock.
// docs/lemur_game.md tells the whole.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// ---- the model: lemur_game_jobs.cpp
void SetLemurGameData(Ref<Orvo::LemurSchedule> schedule, Ref<Orvo::LemurGame> lemurGame); // either may be absent
Routine ApplyLemurGameChanges(List<Ref<Orvo::LemurGameChangeBase>> changes);
Routine ApplyLemurGameSchedule(Ref<Orvo::LemurSchedule> schedule);

// ---- the phases: lemur_game_phases.cpp
Routine PrepareLemurGame(); // from now on each phase does its work, until the model's subscriptions are cancelled
bool InstallLemurGame();    // takes the phase from the clock. True: the UI belongs to the game
void ApplyLemurGameStateAfterLeavingBuilding();
}
