// Keeps the factories, their queues, skins and skills in step with the server. The models are those of all areas of
// the town; only the area on screen has objects. A change of something that isn't known does nothing.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFactory(); // shows all, when the town is set up

// First the models, then the scene. A time skip finishes the product `skipProductID` at once, and shifts the others.
Routine ApplyFactoryChange(List<Ref<Orvo::FactoryChangeBase>> changes, int64_t skipProductID);
Routine ApplyFactoryChange(List<Ref<Orvo::FactoryChangeBase>> changes);

Routine ApplyFactorySkinChange(List<Ref<Orvo::FactorySkinChangeBase>> changes);
Routine ApplyFactorySkillChange(List<Ref<Orvo::FactorySkillChangeBase>> changes);
}
