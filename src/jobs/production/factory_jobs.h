// Keeps the factories, their queues, skins and skills in sync with the server. There is data for all areas of the town,
// but objects only in the area on screen. Changes to unknown factories, products and skins are ignored.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFactory(); // shows the factories in the area on screen

// Updates the factories' data first, then the scene. `skipProductID`: the product whose remaining time the player has
// skipped. It is finished immediately, and the others finish earlier.
Routine ApplyFactoryChange(List<Ref<Orvo::FactoryChangeBase>> changes, int64_t skipProductID);
Routine ApplyFactoryChange(List<Ref<Orvo::FactoryChangeBase>> changes);

Routine ApplyFactorySkinChange(List<Ref<Orvo::FactorySkinChangeBase>> changes);
Routine ApplyFactorySkillChange(List<Ref<Orvo::FactorySkillChangeBase>> changes);
}
