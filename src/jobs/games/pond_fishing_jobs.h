// The fishing contest at the town's pond, as the server tells of it. docs/pond_contest.md tells the whole.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// notify: false for the answer to a request of the player's own. A contest that he opens he has joined.
Routine ApplyPondFishingContestChange(List<Ref<Orvo::PondFishingContestChangeBase>> changes, bool notify);
Routine ApplyPondFishingActionCue();   // the HUD and the pond show what can be done there now
Routine TrackPondFishingContest();     // from now on the contest ends by the clock
void PondFishingClosedAtCurrentTown(); // for its clock: ends the cast, and asks for the reward
}
