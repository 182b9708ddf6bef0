// Jobs that apply changes to the town's facility attraction. Until the town has one, only a change that adds an
// attraction has any effect.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFacilityAttractionChanges(List<Ref<Orvo::FacilityAttractionChangeBase>> changes);
// Does the same as the function above, but as a job.
Routine ApplyFacilityAttractionChangesNoti(List<Ref<Orvo::FacilityAttractionChangeBase>> changes);
}
