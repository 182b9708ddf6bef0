// Finds out which fields of the game's tables refer to rows of other tables.
#pragma once
#include "protocol/record.h"

// Returns the table that the field's numbers, or the ItemRef of its items, refer to: "Stuff" for WareHouse.Material1.
// Returns "" if there is none, or if the table depends on another field.
std::string TableReferredTo(const std::string& table, const Field& field);
