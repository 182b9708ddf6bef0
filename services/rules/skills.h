// What the player's four skills do for the kinds of production.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// How long this player takes for what takes `time` without the skill.
TimeSpan WithSkill(Blueprint::SkillType skill, TimeSpan time);

// In place of AddExp, for one plot, product, animal or fruit that has been collected: its experience, raised by the
// skill. Once the town has a laboratory, the skill gains as much.
void Practise(Blueprint::SkillType skill, int stuffRef);
}
