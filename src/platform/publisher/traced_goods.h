#pragma once
#include "protocol/names.h"
#include <nlohmann/json_fwd.hpp>

struct EventLogArgs;

// Money and things as the publisher's statistics list them.
namespace TracedGoods {
nlohmann::ordered_json Supplied(List<Ref<Orvo::MaterialItem>> items); // for an order
nlohmann::ordered_json Received(const EventLogArgs& changes);         // an object of the lists that aren't empty
}
