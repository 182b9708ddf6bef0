#pragma once
#include "protocol/names.h"
#include <nlohmann/json_fwd.hpp>

struct EventLogArgs;

// Money and items in the format of the publisher's statistics.
namespace TracedGoods {
nlohmann::ordered_json SuppliedToJson(List<Ref<Orvo::MaterialItem>> items); // the items supplied for an order
nlohmann::ordered_json ReceivedToJson(const EventLogArgs& changes); // a JSON object with the lists that aren't empty
}
