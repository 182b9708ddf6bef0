// Jobs about the fishing contests at the towns' ponds.
#pragma once
#include "engine/routine/routine.h"

namespace Jobs {
Routine ApplyPondFishingActionCue(); // the pond and the screen show what can be done there now
}
