// Jobs for the wild animals that appear by themselves in the field.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyAnimal(); // shows as many animals as the map has slots for; call this after the town's slots have been loaded
Routine ApplyAnimalChange(List<Ref<Orvo::AnimalChangeBase>> changes); // animals without a slot are kept, but not shown
}
