// Which fields of the game's tables refer to rows of which others.
#pragma once
#include "protocol/record.h"

// The table that the field's numbers, or the ItemRef of its items, belong to: "Stuff" for WareHouse.Material1.
// Empty when it refers to none, or when the table depends on another field.
std::string TableReferredTo(const std::string& table, const Field& field);
