// Applies changes to the player's skills.
#pragma once
#include "protocol/names.h"

namespace Jobs {
void ApplySkillChange(List<Ref<Orvo::SkillChangeBase>> changes); // takes effect immediately; null: does nothing
}
