// An order of the race in words, and where it is fulfilled.
#pragma once
#include "protocol/names.h"
#include <string>

std::string DescribeRaceOrder(const Blueprint::GuildRaceOrder& order);
void ShowWayToRaceOrder(const Blueprint::GuildRaceOrder& order);
