// The numbers of the calls between players. The receiver knows a route's type only from its number.
#pragma once
#include "protocol/record.h"
#include <optional>

std::optional<uint16_t> CallOfRoute(const RecordType& route); // nullopt: it isn't sent to other players
const RecordType* RouteOfCall(uint16_t number);               // null: there is no such call
