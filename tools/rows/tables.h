// From written rows to the game's tables.
#pragma once
#include "protocol/record.h"
#include "tools/rows/row_file.h"

// The tables that have rows, by the name of their file ("Stuff.bytes", "en/Stuff.l10n.bytes"), each in the order of its
// keys. Throws a RowError for an unknown table, field or value, a key that stands twice, a row without the texts that
// its table has, and a reference to a row that isn't there.
std::map<std::string, Ref<Record>> MakeTables(const std::vector<WrittenRow>& rows);
