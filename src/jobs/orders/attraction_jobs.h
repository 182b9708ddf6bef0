// Jobs that apply changes of the town's facility attraction. Without one, only a change that adds one has an effect.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFacilityAttractionChanges(List<Ref<Orvo::FacilityAttractionChangeBase>> changes);
Routine ApplyFacilityAttractionChangesNoti(List<Ref<Orvo::FacilityAttractionChangeBase>> changes); // the same, as a job
}
