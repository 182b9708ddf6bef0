// The numbers of the calls between players. The number alone tells the receiver the type of the route.
#pragma once
#include "protocol/record.h"
#include <optional>

std::optional<uint16_t> CallOfRoute(const RecordType& route); // none: it doesn't go to other players
const RecordType* RouteOfCall(uint16_t number);               // null: there is no such call
