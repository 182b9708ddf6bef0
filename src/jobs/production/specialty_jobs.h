// Jobs that keep the specialty makers in sync with the server. Changes to unknown makers are ignored.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplySpecialtyMaker(); // shows the makers in the area on screen

Routine ApplySpecialtyMakerChange(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes); // calls the next two functions
void UpdateSpecialtyMakerData(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes);     // updates the data of all areas
void ApplySpecialtyMaker(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes);          // updates the area on screen

Routine ApplySpecialtyHandInfo(Ref<Orvo::AvatarSpecialtyMakerHandInfo> handInfo); // null: does nothing
}
