// Describes an order of the race and shows the player where they can fulfil it.
#pragma once
#include "protocol/names.h"
#include <string>

std::string DescribeRaceOrder(const Blueprint::GuildRaceOrder& order);
void GoToRaceOrderTarget(const Blueprint::GuildRaceOrder& order);
