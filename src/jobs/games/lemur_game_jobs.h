// Applies the server's changes to the lemur game and switches its phases on time. See docs/lemur_game.md.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// ---- the game's data: lemur_game_jobs.cpp
void SetLemurGameData(Ref<Orvo::LemurSchedule> schedule, Ref<Orvo::LemurGame> lemurGame); // either can be null
Routine ApplyLemurGameChanges(List<Ref<Orvo::LemurGameChangeBase>> changes);
Routine ApplyLemurGameSchedule(Ref<Orvo::LemurSchedule> schedule);

// ---- the phases: lemur_game_phases.cpp
Routine PrepareLemurGame(); // does each phase's work when it begins, until LemurGameData::CancelSubscriptions is called
bool InstallLemurGame();    // sets the phase for the current time; true: the game now controls the UI
void ApplyLemurGameStateAfterLeavingBuilding();
}
