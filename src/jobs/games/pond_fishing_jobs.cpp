#include "jobs/games/pond_fishing_jobs.h"
#include "foundation/log/not_built.h"

namespace Jobs { // TODO the pond and its screens
Routine ApplyPondFishingActionCue() { return NotBuiltJob("ApplyPondFishingActionCue"); }
}
