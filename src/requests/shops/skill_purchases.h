// Requests that buy the levels of skills, and the tickets that those take.
#pragma once
#include "protocol/names.h"

class NetMessageContext;
namespace NetworkHelper {
Ref<NetMessageContext> SendSkillLevelUpgrade(Blueprint::SkillType skillType);
Ref<NetMessageContext> SendSkillTicketBuy(int itemRef, int count); // for so many of these goods
}
