// Requests that buy the levels of skills, and the tickets that those take. The callbacks run whatever the result.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendSkillLevelUpgrade(Blueprint::SkillType skillType, Ref<GOAction<Orvo::SkillResult>> ackHandler);
void SendSkillTicketBuy(int itemRef, int count, Ref<GOAction<>> ackHandler); // for so many of these goods
}
