// Routes are the messages between players. Each type of route has a number, which tells the receiver the type.
#pragma once
#include "protocol/record.h"
#include <optional>

std::optional<uint16_t> NumberOfRoute(const RecordType& route); // nullopt: this type has no number
const RecordType* RouteWithNumber(uint16_t number);             // null: no route has this number
