// Applies changes to the player's skills.
#pragma once
#include "protocol/names.h"

namespace Jobs {
void ApplySkillChange(List<Ref<Orvo::SkillChangeBase>> changes); // immediately; null: does nothing
}
