// Converts written rows to the game's tables.
#pragma once
#include "protocol/record.h"
#include "tools/rows/row_file.h"

// Returns the tables that have rows, by their file name ("Stuff.bytes", "en/Stuff.l10n.bytes"), each in the order of
// its keys. Throws a RowError for an unknown table, field or value, a key used twice, a row without the texts that its
// table has, and a reference to a missing row.
std::map<std::string, Ref<Record>> MakeTables(const std::vector<WrittenRow>& rows);
