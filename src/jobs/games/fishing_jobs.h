// Jobs that apply the results of fishing to the player's own data.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyKeepnetChange(List<Ref<Orvo::FishKeepnetChangeBase>> changes);
Routine ApplyFishGuideBookChange(List<Ref<Orvo::FishBookChangeBase>> changes);
Routine ApplyPondFishingChanges(List<Ref<Orvo::PondFishingChangeBase>> changes); // updates the contest tokens
Routine ApplyFishingChanges(List<Ref<Orvo::AvatarFishingChangeBase>> changes);   // updates the angler's grade
}
