// Describes an order of the race, and leads the player to where they can fulfil it.
#pragma once
#include "protocol/names.h"
#include <string>

std::string DescribeRaceOrder(const Blueprint::GuildRaceOrder& order);
void GoToRaceOrderTarget(const Blueprint::GuildRaceOrder& order);
