// Applies changes to the fishing contest at the town's pond. See docs/pond_contest.md.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// `notify`: false if the changes are in the response to the player's own request. If that request opened a contest, the
// player has also joined it.
Routine ApplyPondFishingContestChange(List<Ref<Orvo::PondFishingContestChangeBase>> changes, bool notify);
Routine ApplyPondFishingActionCue();   // updates the HUD and the pond to show what can be done there now
Routine TrackPondFishingContest();     // sets the timer that ends the contest
void PondFishingClosedAtCurrentTown(); // called by that timer: ends the cast and requests the reward
}
