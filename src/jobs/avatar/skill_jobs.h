// The changes of the player's skills.
#pragma once
#include "protocol/names.h"

namespace Jobs {
void ApplySkillChange(List<Ref<Orvo::SkillChangeBase>> changes); // at once; an absent list does nothing
}
