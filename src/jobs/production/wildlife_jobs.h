// Jobs for the wild animals that appear by themselves in the field.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyAnimal(); // as many as the map has slots for, when the town is set up, after its slots have been loaded
Routine ApplyAnimalChange(List<Ref<Orvo::AnimalChangeBase>> changes); // one that gets no slot is kept, but not shown
}
