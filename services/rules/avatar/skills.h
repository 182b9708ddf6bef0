// What the player's four skills do for the kinds of production.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// How long this player takes for what takes `time` without the skill.
TimeSpan WithSkill(Blueprint::SkillType skill, TimeSpan time);

// In place of AddExp, for goods that have been collected: the experience of so many pieces, raised by the skill.
// Once the town has a laboratory, the skill gains as much.
void Practise(Blueprint::SkillType skill, int stuffRef, int pieces = 1);
}
