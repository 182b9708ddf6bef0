// Applies changes of the fishing contest at the town's pond. See docs/pond_contest.md.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// `notify` is false for the answer to a request of the player, who has then also joined a new contest.
Routine ApplyPondFishingContestChange(List<Ref<Orvo::PondFishingContestChangeBase>> changes, bool notify);
Routine ApplyPondFishingActionCue();   // lets the HUD and the pond show what can be done there now
Routine TrackPondFishingContest();     // sets the timer that ends the contest
void PondFishingClosedAtCurrentTown(); // called by that timer: ends the cast, and requests the reward
}
