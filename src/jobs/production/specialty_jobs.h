// Jobs that keep the specialty makers in step with the server. A change of a maker that isn't known does nothing.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplySpecialtyMaker(); // shows all, when the town is set up

Routine ApplySpecialtyMakerChange(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes); // the next two
void UpdateSpecialtyMakerData(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes);     // the models, of all areas
void ApplySpecialtyMaker(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes);          // the area on screen

Routine ApplySpecialtyHandInfo(Ref<Orvo::AvatarSpecialtyMakerHandInfo> handInfo); // none: the player keeps his count
}
