// Requests that buy skill levels, and the tickets that these require.
#pragma once
#include "protocol/names.h"

class NetMessageContext;
namespace NetworkHelper {
Ref<NetMessageContext> SendSkillLevelUpgrade(Blueprint::SkillType skillType);
Ref<NetMessageContext> SendSkillTicketBuy(int itemRef, int count); // pays with `count` items of `itemRef`
}
