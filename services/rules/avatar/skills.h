// How the player's four skills affect production.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Returns how long a task takes with the player's skill, if it takes `time` without it.
TimeSpan TimeWithSkill(Blueprint::SkillType skill, TimeSpan time);

// Use this instead of AddExp when goods are collected. Adds the experience of all `pieces`, increased by the skill. If
// the town has a laboratory, the skill gains experience, too.
void AddProductionExp(Blueprint::SkillType skill, int stuffRef, int pieces = 1);
}
